/*
 * Covers or uncovers the screen with a fade, a wipe or a grid of animated tiles, and runs this
 * when a state begins or ends. Transition is a substate that creates one effect from its
 * TransitionData and forwards calls to it; when the effect is done, finish() runs finishCallback.
 * IN leads from EMPTY to FULL and OUT from FULL to EMPTY, so a state begins with OUT and ends with
 * IN. FlxTransitionableState sets the first status, opens the substate, sets the callback and then
 * calls start().
 */
#include "flixel/addons/transition/Transition.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/addons/transition/FlxTransitionableState.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/FlxColor.h"
#include "flixel/util/FlxGradient.h"

namespace flixel::addons::transition {

using Status = TransitionStatus;
using util::FlxColor;

// Draws 16 frames side by side, in which a white diamond grows from nothing to the full square.
// White lets the colour of the sprite tint it.
void GraphicTransTileDiamond::construct() {
  constexpr int size = 32, steps = 16;
  BitmapData::construct(size * steps, size, true, 0);
  for (int step = 0; step < steps; ++step)
    for (int y = 0; y < size; ++y)
      for (int x = 0; x < size; ++x) {
        // Sum of the horizontal and vertical distance from the centre, which gives the diamond
        // shape. It ranges from 1 to 31, so the limit of about 0.02 in the first frame excludes
        // every pixel and that of about 32 in the last includes all.
        double away = std::fabs(x - 15.5) + std::fabs(y - 15.5);
        if (away < size * (step + 0.01) / (steps - 1)) setPixel32(step * size + x, y, -1);
      }
}

static Ref<FlxRect> regionOf(const Ref<TransitionData>& data) {
  return data->region ? data->region : FlxRect::get(0, 0, FlxG::width, FlxG::height);
}

void TransitionEffect::construct(const Ref<TransitionData>& data) {
  data_ = data;
  FlxTypedSpriteGroup::construct(0, 0);
  // Zero scroll factors keep the effect in place on the screen while the camera moves.
  scrollFactor->set();
}

void TransitionEffect::start(int newStatus) {
  finished = false;
  // Jumps to the opposite end first, so that the motion to newStatus has a defined beginning.
  setStatus(newStatus == Status::IN ? Status::EMPTY : Status::FULL);
}

void TransitionEffect::finish() {
  finished = true;
  if (finishCallback) finishCallback();
}

void TransitionEffect::destroy() {
  finishCallback = nullptr;
  FlxTypedSpriteGroup::destroy();
}

// Rectangle of one colour that covers the region. With a direction, it moves across the screen (wipe) and is three
// times as long as the region: its first and last third fade to transparent.
void TransitionFade::construct(const Ref<TransitionData>& data) {
  TransitionEffect::construct(data);
  Ref<FlxRect> region = regionOf(data);
  bool across = data->direction->x != 0, down = data->direction->y != 0;
  homeX_ = region->x;
  homeY_ = region->y;
  back_ = make<FlxSprite>();
  int width = static_cast<int>(region->width), height = static_cast<int>(region->height);
  if (!across && !down) {
    back_->makeSolid(width, height, data->color);
  } else {
    int clear = FlxColor(data->color).rgb();
    // Four evenly spaced colours make three sections, of which the middle one is solid.
    Array<int> colors{clear, data->color, data->color, clear};
    // Perpendicular to the gradient, one pixel is enough, because the bitmap is stretched.
    back_->loadGraphic(Value(util::FlxGradient::createGradientBitmapData(across ? width : 1, across ? 1 : height,
                                                                         colors, 1, across ? 0 : 90)));
    back_->setGraphicSize(across ? width * 3 : width, across ? height : height * 3);
    // Makes back_->width and back_->height match the stretched size, which placeFor() relies on.
    back_->updateHitbox();
    // Puts the solid middle third over the region: for a width of 640 at x = 0, the bitmap is 1920
    // wide and starts at -640.
    homeX_ -= across ? width : 0;
    homeY_ -= across ? 0 : height;
  }
  back_->scrollFactor->set();
  add(back_);
}

// Position of the rectangle: over the region if the status is IN or FULL, else outside of it.
Ref<FlxBasePoint> TransitionFade::placeFor(int status) {
  bool covered = status == Status::FULL || status == Status::IN;
  // IN moves from -1 to 0 and OUT from 0 to 1, so both wipes travel in the same direction.
  double away = covered ? 0 : status == Status::EMPTY ? -1 : 1;
  auto sign = [](double d) { return d > 0 ? 1 : d < 0 ? -1 : 0; };
  double dx = sign(data_->direction->x), dy = dx != 0 ? 0 : sign(data_->direction->y);
  // Two thirds of the length are just enough to leave the region: with a width of 640, the 1920
  // pixels start at -1920 for EMPTY and at 640 after OUT. If both directions are set, only the
  // horizontal one counts, as in construct().
  return FlxPoint::get(homeX_ + dx * away * back_->width * 2 / 3, homeY_ + dy * away * back_->height * 2 / 3);
}

void TransitionFade::setStatus(int newStatus) {
  Ref<FlxBasePoint> place = placeFor(newStatus);
  back_->setPosition(place->x, place->y);
  if (data_->direction->isZero()) back_->alpha = newStatus == Status::FULL || newStatus == Status::IN ? 1 : 0;
}

void TransitionFade::start(int newStatus) {
  TransitionEffect::start(newStatus);
  // Works on a copy, because the callback set below must not end up in the shared TransitionData.
  // It replaces any onComplete given there.
  Record options = data_->tweenOptions ? data_->tweenOptions.copy() : Record::make();
  options.set("onComplete"_s, Value(Function(this, &TransitionFade::finish)));
  Ref<FlxBasePoint> place = placeFor(newStatus);
  // Without a direction the rectangle stays in place and only its alpha changes.
  Record way = data_->direction->isZero() ? Record{{"alpha", newStatus == Status::IN ? 1 : 0}}
                                          : Record{{"x", place->x.value}, {"y", place->y.value}};
  tweens::FlxTween::tween(Value(back_), way, data_->duration, options);
}

void FlxTransitionSprite::construct(double x, double y, double delay, const Value& graphic, int graphicWidth,
                                    int graphicHeight, int frameRate) {
  FlxSprite::construct(x, y);
  delay_ = delay;
  if (graphic.isNull())
    loadGraphic(Value(make<GraphicTransTileDiamond>()), true, graphicWidth, graphicHeight, false, "transition tile");
  else
    loadGraphic(graphic, true, graphicWidth, graphicHeight);
  // "in" plays the frames forwards and "out" backwards, so a custom graphic must be ordered from
  // empty to full.
  auto growing = Array<int>::make(), shrinking = Array<int>::make();
  for (int i = 0; i < numFrames; ++i) {
    growing.push(i);
    shrinking.push(numFrames - 1 - i);
  }
  animation->add("in", growing, frameRate, false);
  animation->add("out", shrinking, frameRate, false);
  animation->add("empty", {0}, 0, false);
  animation->add("full", {numFrames - 1}, 0, false);
  startStatus(Status::EMPTY);
}

// Only notes the status; the tile keeps its present look until update() has counted up to its
// delay.
void FlxTransitionSprite::start(int newStatus) {
  count_ = 0;
  next_ = newStatus;
}

void FlxTransitionSprite::startStatus(int newStatus) {
  // The order must match the numbers of the statuses, which serve as the index.
  static const char* const names[] = {"in", "out", "empty", "full"};
  status = newStatus;
  // Also cancels a start that is still waiting for its delay.
  next_ = Status::NULL_;
  if (newStatus >= 0 && newStatus < 4) animation->play(names[newStatus], true);
}

void FlxTransitionSprite::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (next_ != Status::NULL_ && (count_ += elapsed) >= delay_) startStatus(next_);
  // The end of the animation turns into a resting status, which TransitionTiles::update() waits
  // for.
  if ((status == Status::IN || status == Status::OUT) && animation->finished)
    status = status == Status::IN ? Status::FULL : Status::EMPTY;
}

void TransitionTiles::construct(const Ref<TransitionData>& data) {
  TransitionEffect::construct(data);
  Ref<FlxRect> region = regionOf(data);
  int width = data->tileData ? data->tileData.get<int>("width", 32) : 32;
  int height = data->tileData ? data->tileData.get<int>("height", 32) : 32;
  int frameRate = data->tileData ? data->tileData.get<int>("frameRate", 40) : 40;
  // The size of the grid is limited, because a larger grid can only be an error in the data.
  int columns = std::clamp(static_cast<int>(std::ceil(region->width / std::max(width, 1))), 1, 200);
  // Rounded up, so that a partial tile still covers the edge: a height of 500 with tiles of 32
  // gives 16 rows.
  int rows = std::clamp(static_cast<int>(std::ceil(region->height / std::max(height, 1))), 1, 200);
  double dx = data->direction->x, dy = data->direction->y, longest = std::fabs(dx) * columns + std::fabs(dy) * rows;
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      // Distance of the tile from the side where the transition begins; a negative direction
      // counts from the opposite side. With direction (1, 0), 20 columns and a duration of 1,
      // column 19 starts after 0.95 seconds. The tile's own animation comes on top of that, so the
      // whole effect can outlast the duration. Without a direction, all tiles start together.
      double way =
          std::fabs(dx) * (dx < 0 ? columns - 1 - column : column) + std::fabs(dy) * (dy < 0 ? rows - 1 - row : row);
      Ref<FlxTransitionSprite> tile = make<FlxTransitionSprite>(
          region->x + column * width, region->y + row * height, longest > 0 ? data->duration * way / longest : 0,
          data->tileData ? data->tileData["asset"] : Value(), width, height, frameRate);
      tile->color = FlxColor(data->color).rgb();
      tile->scrollFactor->set();
      add(tile);
    }
}

void TransitionTiles::setStatus(int newStatus) {
  for (const Ref<FlxTransitionSprite>& tile : members.get().as<Ref<FlxTransitionSprite>>())
    tile->startStatus(newStatus);
}

void TransitionTiles::start(int newStatus) {
  // Must come before the loop: it resets the tiles through startStatus(), which would clear the
  // status that tile->start() leaves pending.
  TransitionEffect::start(newStatus);
  target_ = newStatus == Status::IN ? Status::FULL : Status::EMPTY;
  for (const Ref<FlxTransitionSprite>& tile : members.get().as<Ref<FlxTransitionSprite>>()) tile->start(newStatus);
}

void TransitionTiles::update(double elapsed) {
  // Updates the tiles first, so that the check below sees their new status.
  TransitionEffect::update(elapsed);
  if (target_ == Status::NULL_) return;
  for (const Ref<FlxTransitionSprite>& tile : members.get().as<Ref<FlxTransitionSprite>>())
    if (tile->status != target_) return;
  // Cleared before finish(), so that the callback runs once and may start the effect again.
  target_ = Status::NULL_;
  finish();
}

void Transition::construct(const Ref<TransitionData>& data) {
  FlxSubState::construct();
  Ref<TransitionData> used = data ? data : make<TransitionData>();
  // Any type other than TILES gets the fade.
  if (used->type == TransitionType::TILES)
    effect_ = make<TransitionTiles>(used);
  else
    effect_ = make<TransitionFade>(used);
  add(effect_);
}

void Transition::start(int newStatus) { effect_->start(newStatus); }
void Transition::setStatus(int newStatus) { effect_->setStatus(newStatus); }
Function Transition::get_finishCallback() { return effect_->finishCallback; }
// The callback is stored in the effect, since that is where finish() calls it.
Function Transition::set_finishCallback(const Function& value) { return effect_->finishCallback = value; }

void FlxTransitionableState::construct(const Ref<TransitionData>& newTransIn, const Ref<TransitionData>& newTransOut) {
  FlxState::construct();
  transIn = newTransIn ? newTransIn : defaultTransIn;
  transOut = newTransOut ? newTransOut : defaultTransOut;
}

void FlxTransitionableState::create() {
  FlxState::create();
  // A subclass that overrides create() has to call this version, otherwise no transition begins.
  transitionIn();
}

void FlxTransitionableState::destroy() {
  transIn = transOut = nullptr;
  onExit_ = nullptr;
  FlxState::destroy();
}

void FlxTransitionableState::transitionIn() {
  // The flag is tested second, so it is used up only by a state that has a transition.
  if (!hasTransIn || std::exchange(skipNextTransIn, false)) return finishTransIn();
  Ref<Transition> transition = make<Transition>(transIn);
  transition->setStatus(Status::FULL);
  // Lets the state keep updating beneath the substate while it is being uncovered.
  persistentUpdate = true;
  openSubState(transition);
  transition->finishCallback = Function(this, &FlxTransitionableState::finishTransIn);
  transition->start(Status::OUT);
}

void FlxTransitionableState::finishTransIn() { closeSubState(); }

void FlxTransitionableState::startOutro(const Function& onOutroComplete) {
  // In these cases there is nothing to wait for, so the callback runs immediately, even while an
  // earlier outro is still playing.
  if (!hasTransOut || exiting_ || transOutFinished)
    onOutroComplete();
  else
    transitionOut(onOutroComplete);
}

void FlxTransitionableState::transitionOut(const Function& onExit) {
  onExit_ = onExit;
  exiting_ = true;
  if (!hasTransOut || std::exchange(skipNextTransOut, false)) return finishTransOut();
  Ref<Transition> transition = make<Transition>(transOut);
  transition->setStatus(Status::EMPTY);
  openSubState(transition);
  transition->finishCallback = Function(this, &FlxTransitionableState::finishTransOut);
  transition->start(Status::IN);
}

// The transition stays open, and covers the screen while the next state is created.
void FlxTransitionableState::finishTransOut() {
  transOutFinished = true;
  // Empties onExit_ before the call, so the callback runs at most once, and the local copy stays
  // valid if the callback destroys this state.
  if (Function exit = std::exchange(onExit_, nullptr)) exit();
}

}  // namespace flixel::addons::transition
