#include "jivo/editors/charter/CharterNote.h"

#include <cmath>
#include <numbers>
#include <unordered_map>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::system::Conductor;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::tweens::FlxTween;
using ui::UISprite;
using ui::UIState;
using ui::UIText;

constexpr double kHoldWidth = 10;

Ref<FlxSprite> makeSharedSprite() {
  auto look = make<FlxSprite>();
  look->loadGraphic(Paths::image("editors/charter/note"), true, 157, 154);
  look->animation->add("note", CoolUtil::numberArray(look->numFrames), 0);
  look->animation->play("note");
  look->antialiasing = true;
  CoolUtil::setUnstretchedGraphicSize(look, kSquare, kSquare, false);
  return look;
}

// All notes of a type share one label: drawWith() sets its position and alpha before each use.
Ref<UIText> labelOf(int type) {
  static std::unordered_map<int, Ref<UIText>> labels;
  Ref<UIText>& label = labels[type];
  if (!label || (label->graphic && label->graphic->isDestroyed)) {
    label = make<UIText>(0, 0, 0, Value(type).toString());
    label->borderSize = 2;  // keeps it readable on the arrow's bright middle
    label->borderColor = 0xFF0B1B2B;
  }
  return label;
}

// Easing function that overshoots and swings back.
double swing(double t) { return t + std::sqrt(1 - t) * (std::sin(std::numbers::pi * t) * 0.35 * 3 * t); }

}  // namespace

void CharterNote::construct() {
  UISprite::construct();
  sustainSpr = make<UISprite>(10, 20);
  members.push(sustainSpr);
  initGraphics();
  showHold(0);
  cursor = sustainSpr->cursor = "button"_s;
  moves = false;
}

void CharterNote::initGraphics() {
  const Ref<Charter> editor = Charter::instance;
  if (editor && !editor->notesGroup->sharedSprite) editor->notesGroup->sharedSprite = makeSharedSprite();
  shareFrom(editor ? editor->notesGroup->sharedSprite : makeSharedSprite());
  width = height = kSquare;
  sustainSpr->frames = FlxG::bitmap->whitePixel->get_imageFrame();
}

void CharterNote::destroy() {
  endRotation();
  UISprite::destroy();
  sustainSpr = nullptr;
  typeText = nullptr;
  strumLine = nullptr;
}

double CharterNote::angleOf(int lane) {
  constexpr double kAngles[] = {-90, 180, 0, 90};
  const int look = lane % 4;
  return look < 0 ? 0 : kAngles[look];
}

void CharterNote::showLane(int lane) {
  const int look = lane % 4;
  if (const auto own = animation.value ? animation->curAnim.get() : nullptr)
    own->curFrame = look;
  else if (frames && frames->frames[look])
    frame = frames->frames[look];
  sustainSpr->color = colors[look];
}

// Sets the tail's length in pixels. A tail of length 0 isn't drawn, because it would interrupt the batch of note heads.
void CharterNote::showHold(double length) {
  sustainSpr->exists = sustainSpr->selectable = length != 0;
  if (sustainSpr->scale.peek().x == kHoldWidth && sustainSpr->scale.peek().y == length) return;
  sustainSpr->scale->set(kHoldWidth, length);
  sustainSpr->updateHitbox();
}

void CharterNote::updatePos(double newStep, int lane, double hold, int newType, const Ref<CharterStrumline>& line) {
  step = newStep;
  id = lane;
  susLength = hold;
  type = newType;
  if (line) strumLine = line;
  longestHold = std::max(longestHold, hold);
  typeText = type ? labelOf(type) : nullptr;
  y = step * kSquare;
  if (angleTween) angleTween->cancel();
  showLane(id);
  const double turned = angleOf(id);
  if (!__doAnim)
    angle = turned;
  else if (angle != turned)
    angleTween = FlxTween::tween(this, {{"angle", turned}}, 2.0 / 3 / __animSpeed, {{"ease", Function(&swing)}});
}

void CharterNote::endRotation() {
  if (!angleTween) return;
  std::exchange(angleTween, nullptr)->cancel();
  angle = angleOf(id);
  __doAnim = false;
}

void CharterNote::kill() {
  endRotation();
  UISprite::kill();
}

// Called when undo restores a deleted note. Resets the position, because the note may have been deleted during a drag.
// Loads the graphics again if they were destroyed with a previous editor screen.
void CharterNote::revive() {
  UISprite::revive();
  snappedToStrumline = true;
  tempSusLength = 0;
  y = step * kSquare;
  if (graphic && !graphic->isDestroyed) return;
  initGraphics();
  showLane(id);
  typeText = type ? labelOf(type) : nullptr;
}

void CharterNote::update(double elapsed) {
  UISprite::update(elapsed);

  const double length = lengthOf(susLength + tempSusLength), current = sustainSpr->scale.peek().y;
  const bool there = __susInstaLerp || std::abs(length - current) < 0.1;
  showHold(there ? length : CoolUtil::fpsLerp(current, length, 0.5));
  sustainDraggable = false;
  if (susLength != 0) {
    UIState::updateSpriteRect(sustainSpr);
    if (Ref<UIState> screen = UIState::state) sustainDraggable = screen->isOverlapping(sustainSpr, sustainSpr->__rect);
  }

  // Charter::skip() seeks slightly past a row. The notes of this row must not count as passed yet, or their hit sound
  // would be missing when playback starts.
  constexpr double kTolerance = 1e-3;  // in steps
  const bool was = std::exchange(__passed, Conductor::curStepFloat > step + kTolerance);
  if (__passed && !was && FlxG::sound->music && FlxG::sound->music->playing)
    if (Ref<Charter> editor = Charter::instance; editor && editor->hitsoundsEnabled(strumLineID))
      CoolUtil::replay(editor->hitsound);

  if (strumLine) {
    const bool seen = strumLine->strumLine.visible();
    const double shown = seen ? (__passed ? 0.6 : 1) : (__passed ? 0.2 : 0.4);
    alpha = shown;
    sustainSpr->alpha = shown;
    labelAlpha_ = seen ? (__passed ? 0.8 : 1) : (__passed ? 0.4 : 0.6);
  }
  tint(this, selected);
  __doAnim = true;
}

void CharterNote::draw() {
  if (snappedToStrumline) x = (strumLine ? strumLine->x.get() : 0) + id % 4 * kSquare;
  drawWith(typeText, labelAlpha_);
}

void CharterNote::drawWith(const Ref<UIText>& label, double labelAlpha) {
  sustainSpr->setPosition(x + (kSquare - kHoldWidth) / 2, y + kSquare / 2);
  drawMembers();
  drawSuper();
  if (!label) return;
  label->alpha = labelAlpha;
  flixel::DefaultCameras own(cameras.value);
  label->setPosition(x + (kSquare - label->width) / 2, y + (kSquare - label->height) / 2);
  label->draw();
}

void CharterNote::updateButtonHandler() {
  __rect->set(x, y, kSquare, kSquare);
  Ref<UIState> screen = UIState::state;
  // Most notes aren't under the mouse: this check avoids creating a callback for them.
  if (screen && screen->isOverlapping(this, __rect))
    screen->updateRectButtonHandler(this, __rect, Function(this, &CharterNote::onHovered));
}

int CharterNote::get_strumLineID() {
  // If the strum line was destroyed together with its screen, its last known index is used.
  if (Ref<Charter> editor = Charter::instance; editor && strumLine && !strumLine->destroyed)
    strumLineID_ = editor->strumLines->members.indexOf(strumLine);
  return strumLineID_;
}

int CharterNote::get_fullID() { return strumLineID * 4 + id; }

bool CharterNote::handleSelection(const Ref<ui::UISliceSprite>& box) {
  const int lane = fullID;
  const int left = static_cast<int>(box->x / kSquare);
  const int right = static_cast<int>(std::ceil((box->x + box->bWidth) / kSquare));
  return lane >= left && lane < right && step >= box->y / kSquare - 1 && step < (box->y + box->bHeight) / kSquare;
}

void CharterNote::handleDrag(const Ref<flixel::FlxBasePoint>& change) {
  Ref<Charter> editor = Charter::instance;
  const double newStep = change->x == 0 ? step : std::max(std::min(step + change->x, editor->__endStep - 1), 0.0);
  const int across = static_cast<int>(change->y);
  if (!across) return updatePos(newStep, id, susLength, type);  // charts may have ids above 3: keep them
  const int lane = std::max(std::min(fullID + across, 4 * editor->strumLines->length - 1), 0);
  updatePos(newStep, lane % 4, susLength, type, editor->strumLines->at(lane / 4));
}

}  // namespace jivo::editors::charter
