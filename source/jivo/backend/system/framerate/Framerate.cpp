/*
 * Builds and animates the debug overlay. construct() stacks the background, the counters, the
 * build text and then the categories; the F3 key cycles the static debugMode, and __enterFrame()
 * fades towards the chosen mode, fits the overlay to the window and lays out the background and
 * categories again. The shared textFormat has to exist before the children are made, since the
 * build text reads it.
 */
#include "jivo/backend/system/framerate/Framerate.h"

#include "flixel/FlxG.h"
#include "flixel/system/scaleModes/BaseScaleMode.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/framerate/AssetTreeInfo.h"
#include "jivo/backend/system/framerate/ConductorInfo.h"
#include "jivo/backend/system/framerate/FlixelInfo.h"
#include "jivo/backend/system/framerate/FramerateCounter.h"
#include "jivo/backend/system/framerate/MemoryCounter.h"
#include "jivo/backend/system/framerate/SystemInfo.h"
#include "jivo/backend/system/framerate/VantorBuildField.h"
#include "jivo/backend/system/macros/GitCommitMacro.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "openfl/Lib.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Canvas.h"
#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"

namespace jivo::backend::system::framerate {
namespace {

using macros::GitCommitMacro;
using openfl::events::KeyboardEvent;

void onKeyUp(KeyboardEvent* event) {
  // Cycles 0, 1, 2, 0: hidden, counters only, counters with background and categories.
  if (event->keyCode == openfl::ui::Keyboard::F3) Framerate::debugMode = (Framerate::debugMode + 1) % 3;
}

}  // namespace

// One black pixel shared by the backgrounds. As it measures 1 by 1, a bitmap's scale equals its
// size in pixels.
Ref<BitmapData> Framerate::get___bitmap() {
  static Ref<BitmapData> pixel = make<BitmapData>(1, 1, true, 0xff000000);
  return pixel;
}

void Framerate::setCountersAlpha(double alpha) {
  // Before construct() has run, the counters are still null.
  if (isLoaded) fpsCounter->alpha = memoryCounter->alpha = vantorBuildField->alpha = alpha;
}

Ref<Bitmap> Framerate::makeBackground(double alpha) {
  Ref<Bitmap> background = make<Bitmap>(get___bitmap());
  background->alpha = alpha;
  return background;
}

Ref<TextField> Framerate::makeText(int size, bool multiline) {
  Ref<TextField> field = make<OverlayText>();
  field->autoSize = openfl::text::TextFieldAutoSize::LEFT;
  field->text = "FPS"_s;
  field->multiline = multiline;
  field->wordWrap = false;
  field->defaultTextFormat = make<TextFormat>(fontName, size, -1);
  field->selectable = false;
  return field;
}

void Framerate::construct() {
  Sprite::construct();
  if (instance) throwValue("Cannot create another instance"_s);
  instance = this;
  textFormat = make<TextFormat>(fontName, 12, -1);
  isLoaded = true;
  x = 10;
  y = 2;
  openfl::Lib::current->stage->addEventListener(KeyboardEvent::KEY_UP, onKeyUp);

  // Added first, so that it is drawn behind the texts.
  bgSprite = makeBackground(0);
  addChild(bgSprite);
  __addToList(fpsCounter = make<FramerateCounter>());
  __addToList(memoryCounter = make<MemoryCounter>());
  __addToList(vantorBuildField = make<VantorBuildField>());
  __addCategory(make<ConductorInfo>());
  __addCategory(make<FlixelInfo>());
  __addCategory(make<SystemInfo>());
  __addCategory(make<AssetTreeInfo>());
}

void Framerate::__addToList(const Ref<openfl::display::DisplayObject>& sprite) {
  sprite->x = 0;
  // Stacks each sprite under the previous one, so its predecessor needs its text, and thus its
  // height, by now. Categories are placed anew in every visible frame, but the counters keep this
  // position.
  sprite->y = __lastAddedSprite ? __lastAddedSprite->y + __lastAddedSprite->height : 4;
  __lastAddedSprite = sprite;
  addChild(sprite);
}

void Framerate::__addCategory(const Ref<FramerateCategory>& category) {
  categories.push(category);
  __addToList(category);
}

void Framerate::__enterFrame(int deltaTime) {
  // The condition serves as the target value, 1 or 0, so the overlay also fades out over menus.
  alpha = utils::CoolUtil::fpsLerp(alpha, debugMode >= 1 && !isOverMenu, 0.5);
  debugAlpha = utils::CoolUtil::fpsLerp(debugAlpha, debugMode >= 2, 0.5);
  if (alpha < kHidden) return;
  Sprite::__enterFrame(deltaTime);

  bgSprite->alpha = debugAlpha * 0.5;
  // Screens set "offset" in game coordinates. "view" converts it to window coordinates.
  const auto& view = flixel::FlxG::scaleMode;
  const auto& scale = view->scale;
  // The smaller scale wins, and 1 is the limit: scales of 0.5 and 0.75 give 0.5, while 2 and 2
  // give 1.
  const double size = std::min<double>({1, scale->x, scale->y});  // small windows have less room beside the notes
  scaleX = scaleY = size;
  x = 10 * size + offset->x * scale->x;
  y = 2 * size + offset->y * scale->y + (offset->y > 0 ? view->offset->y.get() : 0);
  double width = std::max<double>({fpsCounter->width, memoryCounter->width, vantorBuildField->width}) + margin() * 2;
  // The build text is the lowest of the three fixed entries, so its bottom edge is the height of
  // the background.
  double height = vantorBuildField->y + vantorBuildField->height;
  bgSprite->x = -margin();
  bgSprite->scaleX = width;
  bgSprite->scaleY = height;

  bool selectable = debugMode == 2;
  for (const Ref<TextField>& field : {memoryCounter->memoryText, memoryCounter->memoryPeakText, fpsCounter->fpsNum,
                                      fpsCounter->fpsLabel, Ref<TextField>(vantorBuildField)})
    field->selectable = selectable;

  double top = height + 4;
  for (const Ref<FramerateCategory>& category : categories) {
    category->title->selectable = category->text->selectable = selectable;
    category->alpha = debugAlpha;
    // With a width of 200, no offset and a debugAlpha of 0.75, x is -50; at 1 it is 0.
    category->x = (-category->width - offset->x) * (1 - debugAlpha);  // slides in from the left
    category->y = top;
    // Uses the current height, so a category whose text grows pushes down those below it.
    top += category->height + 4;
  }
}

void OverlayText::render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) {
  // Draws four black copies, each shifted by one pixel, then the text itself on top, which gives
  // it an outline that stays readable on bright scenes.
  for (auto [right, down] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
    openfl::display::RenderTransform edge = at.at(1, 0, 0, 1, right, down);
    edge.red = edge.green = edge.blue = 0;
    TextField::render(canvas, edge);
  }
  TextField::render(canvas, at);
}

void VantorBuildField::construct() {
  TextField::construct();
  defaultTextFormat = Framerate::textFormat;
  autoSize = openfl::text::TextFieldAutoSize::LEFT;
  multiline = wordWrap = false;
  text = "Vantor Engine "_s + Main::releaseCycle + "\nCommit "_s + Value(GitCommitMacro::commitNumber).toString() +
         " ("_s + GitCommitMacro::commitHash + ")"_s;
  selectable = false;
}

}  // namespace jivo::backend::system::framerate
