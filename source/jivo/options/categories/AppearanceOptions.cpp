/*
 * Builds the screen of graphics and performance options and brings some changes into effect while
 * it is open. Each option is tied by name to a setting. The frame rate goes through a callback,
 * __changeFPS(), whereas update() compares two settings before and after the base class has run
 * and applies the settings if they differ.
 */
#include "jivo/options/categories/AppearanceOptions.h"

#include "flixel/FlxG.h"
#include "jivo/backend/system/Main.h"
#include "jivo/options/Options.h"
#include "jivo/options/type/Checkbox.h"
#include "jivo/options/type/NumOption.h"

namespace jivo::options::categories {

using flixel::FlxG;
using type::Checkbox;

void AppearanceOptions::construct() {
  OptionsScreen::construct("Appearance", "Change Appearance options such as Flashing menus...");
  // The bounds of 30 and 240 keep zero and negative rates away from __changeFPS(), which doesn't
  // check its value.
  add(make<type::NumOption>("Framerate", "Pretty self explanatory, isn't it?", 30, 240, 10, "framerate",
                            Function(this, &AppearanceOptions::__changeFPS)));
  add(make<Checkbox>("Antialiasing",
                     "If unchecked, will disable antialiasing on every sprite. Can boost performances at the cost of "
                     "sharper, more pixely sprites.",
                     "antialiasing"));
  add(make<Checkbox>("Colored Healthbar",
                     "If unchecked, the game will use the orginal red/green health bar from the week 6 jvo game.",
                     "colorHealthBar"));
  add(make<Checkbox>("Pixel Perfect Effect",
                     "If checked, Week 6 will have a pixel perfect effect to it enabled, aligning every pixel on the "
                     "screen.",
                     "week6PixelPerfect"));
  add(make<Checkbox>("Gameplay Shaders",
                     "If unchecked, gameplay shaders (visual effects like Gust's Chromatic Aberration) wont be loaded; "
                     "this may be helpful on weak devices.",
                     "gameplayShaders"));
  add(make<Checkbox>("Flashing Menu",
                     "If unchecked, will disable menu flashing when you select an option in the Main Menu, and other "
                     "flashes will be slower.",
                     "flashingMenu"));
  add(make<Checkbox>("Low Memory Mode",
                     "If checked, will disable certain background elements in stages to reduce memory usage.",
                     "lowMemoryMode"));
  // The option is offered only while Main doesn't force the feature off.
  if (!backend::system::Main::forceGPUOnlyBitmapsOff)
    add(make<Checkbox>("VRAM-Only Sprites",
                       "If checked, will only store the bitmaps in the GPU, freeing a LOT of memory (EXPERIMENTAL). "
                       "Turning this off will consume a lot of memory, especially on bigger sprites. If you aren't "
                       "sure, leave this on.",
                       "gpuOnlyBitmaps"));
  add(make<Checkbox>("Auto Pause", "If checked, switching windows will pause the game.", "autoPause"));
}

// Applies antialiasing and autoPause at once, so that the player sees their effect.
void AppearanceOptions::update(double elapsed) {
  // These copies are taken before the base update, which may change the settings. Taken
  // afterwards, they would equal the new values and no difference would be seen.
  const bool smooth = Options::antialiasing, pauses = Options::autoPause;
  OptionsScreen::update(elapsed);
  if (smooth != Options::antialiasing || pauses != Options::autoPause) Options::applySettings();
}

// Assigned in this order, so that drawFramerate is never higher than updateFramerate.
void AppearanceOptions::__changeFPS(double value) {
  const int rate = static_cast<int>(value);
  // From 60 to 120, the update rate rises first and the draw rate follows. From 120 to 60, this
  // line does nothing, the draw rate falls first and the last line lowers the update rate.
  if (FlxG::updateFramerate < rate) FlxG::updateFramerate = rate;
  FlxG::drawFramerate = rate;
  FlxG::updateFramerate = rate;
}

}  // namespace jivo::options::categories
