/*
 * Draws the stage, or a part of it, into a new bitmap and can offer it to the player as a PNG
 * file. update() watches the hot keys and calls grab(), which can also be called directly; grab()
 * keeps the result in the static screenshot, from which save() reads.
 */
#include "flixel/addons/plugin/screengrab/FlxScreenGrab.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "lime/graphics/Image.h"
#include "lime/ui/FileDialog.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Stage.h"
#include "openfl/geom/Matrix.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace flixel::addons::plugin::screengrab {

using openfl::display::Bitmap;
using openfl::display::BitmapData;

void FlxScreenGrab::defineHotKeys(const Array<int>& keys, bool saveToFile, bool hideMouse) {
  hotkeys_ = keys;
  saveToFile_ = saveToFile;
  hideMouse_ = hideMouse;
}

Ref<Bitmap> FlxScreenGrab::grab(const Ref<math::FlxRect>& captureRegion, bool saveToFile, bool hideMouse) {
  // The argument takes precedence over the region set with defineCaptureRegion(); without either,
  // the whole stage is taken.
  const Ref<math::FlxRect> part = captureRegion ? captureRegion : region;
  Ref<openfl::display::Stage> stage = FlxG::stage;
  if (!stage) return nullptr;
  const double wide = part ? part->width : stage->stageWidth, high = part ? part->height : stage->stageHeight;
  // The bitmap starts out in the stage's colour, or black if it has none, made opaque so that
  // areas where nothing is drawn don't end up transparent.
  const int behind = stage->color.get().value_or(0) | 0xff000000;
  auto picture = make<BitmapData>(std::clamp<int>(wide, 1, 8192), std::clamp<int>(high, 1, 8192), true, behind);
  const bool seen = FlxG::mouse->cursorContainer->visible;
  if (hideMouse) FlxG::mouse->cursorContainer->visible = false;
  // Moves the stage so that the region's corner lands on the bitmap's origin: with a region at
  // (100, 50), everything shifts by (-100, -50).
  picture->draw(stage.get(), make<openfl::geom::Matrix>(1, 0, 0, 1, part ? -part->x : 0, part ? -part->y : 0));
  // Restores the earlier state instead of showing the cursor, which the game may have hidden
  // itself.
  FlxG::mouse->cursorContainer->visible = seen;
  screenshot = make<Bitmap>(picture);
  if (saveToFile) save();
  return screenshot;
}

void FlxScreenGrab::save() {
  Ref<lime::graphics::Image> image = screenshot->bitmapData->getSurface();
  Ref<Bytes> file = image ? image->encode("png") : nullptr;
  if (!file) return;
  auto dialog = make<lime::ui::FileDialog>();
  // The handler holds the encoded bytes, so a screenshot taken while the dialog is open doesn't
  // change what is written.
  dialog->onSelect->add([file](String path) {
    if (!files::write(path.view(), file->view())) FlxG::log->error("Could not write \""_s + path + "\""_s);
  });
  dialog->browse(lime::ui::FileDialogType::SAVE, "png", "screenshot.png");
}

void FlxScreenGrab::update(double) {
  if (hotkeys_ && FlxG::keys->anyJustReleased(hotkeys_)) grab(nullptr, saveToFile_, hideMouse_);
}

}  // namespace flixel::addons::plugin::screengrab
