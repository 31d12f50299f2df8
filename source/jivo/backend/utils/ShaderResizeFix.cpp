/*
 * Drops cached bitmaps whenever the game is resized, so that nothing of the old size is drawn
 * again. The signal handler clears the shared canvas layers, then the main sprite and the game,
 * and last the cameras. Both static entry points can also be called directly.
 */
#include "jivo/backend/utils/ShaderResizeFix.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"
#include "flixel/system/frontEnds/SignalFrontEnd.h"
#include "jivo/backend/system/Main.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/display/Sprite.h"

namespace jivo::backend::utils {

using flixel::FlxG;

void ShaderResizeFix::init() {
  FlxG::signals->gameResized->add([](int, int) { fixSpritesShadersSizes(); });
}

void ShaderResizeFix::fixSpritesShadersSizes() {
  // Read at each resize, so the flag can be switched at any time after init.
  if (!doResizeFix) return;
  openfl::display::ScreenCanvas::dropLayers();
  fixSpriteShaderSize(system::Main::instance);
  fixSpriteShaderSize(FlxG::game);
  if (!FlxG::cameras || !FlxG::cameras->list) return;
  for (const Ref<flixel::FlxCamera>& camera : FlxG::cameras->list)
    if (camera && camera->filters && camera->filters.length() > 0) fixSpriteShaderSize(camera->flashSprite);
}

// Clears the bitmaps and the colour transform together, so that no part of the old cache outlives
// the rest.
void ShaderResizeFix::fixSpriteShaderSize(const Ref<openfl::display::DisplayObject>& sprite) {
  if (!sprite) return;
  sprite->__cacheBitmap = nullptr;
  sprite->__cacheBitmapData = nullptr;
  sprite->__cacheBitmapData2 = nullptr;
  sprite->__cacheBitmapData3 = nullptr;
  sprite->__cacheBitmapColorTransform = nullptr;
}

}  // namespace jivo::backend::utils
