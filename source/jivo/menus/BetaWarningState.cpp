/*
 * Shows a heading and a notice, centred as one block, and waits for the accept key. The first
 * press starts a flash and then a fade that ends in goToTitle(); a second press cuts the effects
 * short and goes there directly. The flag transitioning tells the two presses apart, and
 * onSwitchVetoed() resets it if the change of screen is refused.
 */
#include "jivo/menus/BetaWarningState.h"

#include "flixel/FlxG.h"
#include "flixel/text/FlxTextFormatMarkerPair.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxAxes.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/menus/TitleState.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus {

using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;
using flixel::util::whileAlive;

void BetaWarningState::create() {
  MusicBeatState::create();
  add(titleAlphabet = make<ui::Alphabet>(0, 0, "WARNING", true));
  titleAlphabet->screenCenter(flixel::util::FlxAxes::X);

  // Leaves a margin of 16 pixels on both sides. The text comes later through applyMarkup(), which
  // colours the parts between asterisks.
  disclaimer = make<backend::JivoText>(16, titleAlphabet->y + titleAlphabet->height + 10, FlxG::width - 32, "", 32);
  disclaimer->alignment = "center";
  disclaimer->applyMarkup("This engine is still in a *"_s + backend::system::Main::releaseCycle +
                              "* state. That means *majority of the features* are either *buggy* or *non finished*. If "
                              "you find any bugs, please report them to the Vantor Engine GitHub.\n\nPress ENTER to "
                              "continue"_s,
                          {make<FlxTextFormatMarkerPair>(make<FlxTextFormat>(0xffff4444), "*")});
  add(disclaimer);

  // Half of the space left below the text. If the screen is 720 high and the text ends at 420,
  // both parts move down by 150, which keeps the gap between them. This works because the heading
  // starts at y = 0.
  const int off = static_cast<int>((FlxG::height - (disclaimer->y + disclaimer->height)) / 2);
  disclaimer->y += off;
  titleAlphabet->y += off;
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Beta Warning"});
}

void BetaWarningState::update(double elapsed) {
  MusicBeatState::update(elapsed);
  if (!controls->ACCEPT) return;
  if (transitioning) {
    FlxG::camera->stopFX();
    // Stopping the fade would bring the notice back at full brightness until the screen changes,
    // so the camera is hidden.
    FlxG::camera->visible = false;
    return goToTitle();
  }
  transitioning = true;
  CoolUtil::playMenuSFX(backend::utils::CoolSfx::CONFIRM);
  TitleState::flash(whileAlive(
      this, [this] { FlxG::camera->fade(0xff000000, 2.5, false, whileAlive(this, [this] { goToTitle(); })); }));
}

void BetaWarningState::onSwitchVetoed() {
  MusicBeatState::onSwitchVetoed();
  // Undoes what the accept key did. Otherwise the screen would stay dark, and the next press would
  // count as the second one.
  transitioning = false;
  FlxG::camera->stopFX();
  FlxG::camera->visible = true;
}

void BetaWarningState::goToTitle() {
  // The picture is already black or hidden here, so a transition would have nothing to show.
  skipTransIn = skipTransOut = true;
  FlxG::switchState(make<TitleState>());
}

}  // namespace jivo::menus
