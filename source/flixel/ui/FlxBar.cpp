/*
 * Shows a number within a range as a partly filled bar made of two sprites: the bar itself is the
 * empty picture, and _front is the full picture cut by a clipRect. A new value, from a caller or
 * read from the parent in each update, goes through set_value(), which limits it, has updateBar()
 * compute the clipRect and then calls the callbacks. Changes of range, direction, divisions or
 * front picture also end in updateBar(). The range must be set before the value, because the value
 * is limited to it.
 */
#include "flixel/ui/FlxBar.h"

#include <array>
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/util/FlxGradient.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Rectangle.h"
#include "runtime/Reflect.h"
#include "runtime/Stack.h"

namespace flixel::ui {

using openfl::display::BitmapData;
using openfl::geom::Rectangle;
using Direction = FlxBarFillDirection;

void FlxBar::construct(double x, double y, Direction direction, int width, int height, const Value& parentRef,
                       const String& variable, double min, double max, bool showBorder) {
  FlxSprite::construct(x, y);
  positionOffset = FlxPoint::get();
  barWidth = std::max(width, 1);
  barHeight = std::max(height, 1);
  _front = make<FlxSprite>();
  // The fields are written through .value here, past their setters, because there are no pictures
  // to update yet.
  fillDirection.value = direction;
  if (!parentRef.isNull()) {
    parent = parentRef;
    parentVariable = variable;
  }
  this->min.value = min;
  this->max.value = max;
  value.value = min;
  createFilledBar(0xff005100, 0xff00f400, showBorder);
  // Comes last because it goes through set_value(), which needs the range and the front picture.
  valueFromParent();
}

void FlxBar::destroy() {
  // _front is emptied before the sprite is destroyed, so updateBar() returns early from then on.
  if (const auto front = std::exchange(_front, nullptr)) front->destroy();
  parent = {};
  emptyCallback = filledCallback = nullptr;
  FlxSprite::destroy();
}

void FlxBar::valueFromParent() {
  if (!parent.isNull() && !parentVariable.isEmpty()) value = Reflect::getProperty(parent, parentVariable).toFloat();
}

void FlxBar::update(double elapsed) {
  valueFromParent();
  if (!fixedPosition && !parent.isNull()) {
    // While the bar tracks its parent, this overwrites in each frame any position set from
    // outside.
    x = Reflect::getProperty(parent, "x"_s).toFloat() + positionOffset->x;
    y = Reflect::getProperty(parent, "y"_s).toFloat() + positionOffset->y;
  }
  FlxSprite::update(elapsed);
}

// Draws the empty bar, and over it the filled bar with the same transform, colours and shader.
void FlxBar::draw() {
  checkStack();
  FlxSprite::draw();
  if (alpha == 0 || get_percent() <= 0 || !_front->clipRect) return;
  FlxSprite& front = *_front;
  // _front isn't updated on its own, so it takes over the bar's current state at each drawing;
  // changes made directly to these fields of _front are lost.
  front.cameras = cameras;
  front.setPosition(x, y);
  front.scale->copyFrom(scale);
  front.offset->copyFrom(offset);
  front.origin->copyFrom(origin);
  front.scrollFactor->copyFrom(scrollFactor);
  front.colorTransform = colorTransform;
  front.alpha.value = alpha;
  front.angle = angle;
  front.antialiasing = antialiasing;
  front.blend = blend;
  front.shader = shader;
  front.flipX = flipX;
  front.flipY = flipY;
  front.draw();
  if (!fillsFromBothEnds()) return;
  // clipRect holds only the left or upper part. With a 100 by 10 bar and a part 15 wide, the
  // second drawing uses x = 100 - 15 = 85 and y = 10 - 10 = 0. The first rectangle is put back
  // afterwards, since the next drawing starts from it.
  Ref<FlxRect> near = front.clipRect;
  front.clipRect = FlxRect::get(barWidth - near->width, barHeight - near->height, near->width, near->height);
  front.draw();
  front.clipRect = near;
}

// ---- Value and fill

void FlxBar::setRange(double newMin, double newMax) {
  min.value = newMin;
  max.value = newMax;
  // Assigning the value to itself runs set_value(), which fits it into the new range and redraws.
  // With a value of 80, setRange(0, 50) gives 50 and calls filledCallback.
  value = value.value;
}

double FlxBar::set_min(double newMin) {
  setRange(newMin, max);
  return newMin;
}

double FlxBar::set_max(double newMax) {
  setRange(min, newMax);
  return newMax;
}

double FlxBar::set_value(double newValue) {
  double before = value;
  // If min is greater than max, min wins. A NaN becomes max, because std::fmin returns its other
  // operand.
  value.value = std::fmax(min, std::fmin(newValue, max));
  updateBar();
  // The callbacks run only when the limited value changes, so a bar that stays empty doesn't
  // report it in each frame. If min equals max, one change can call both.
  if (value == before) return value;
  if (value == min && emptyCallback) emptyCallback();
  if (value == min && killOnEmpty) kill();
  if (value == max && filledCallback) filledCallback();
  return value;
}

double FlxBar::get_percent() {
  // Tested first, so that a range of zero counts as full and is never a divisor.
  if (value >= max) return 100;
  return range > 0 ? (value - min) / range * 100 : 0;
}

double FlxBar::set_percent(double newPercent) {
  // With a range of 20 to 60, 25 percent gives 20 + 40 * 25 / 100 = 30. The value is limited, but
  // the caller gets back the number it passed.
  value = min + range * std::clamp(newPercent, 0.0, 100.0) / 100;
  return newPercent;
}

int FlxBar::set_numDivisions(int newDivisions) {
  // pixelsFilled() divides by this number, so zero and negative numbers are replaced by 100.
  numDivisions.value = newDivisions > 0 ? newDivisions : 100;
  updateBar();
  return numDivisions;
}

Direction FlxBar::set_fillDirection(Direction newDirection) {
  // numDivisions stays as it is, even if the bar turns from horizontal to vertical.
  fillDirection.value = newDirection;
  updateBar();
  return newDirection;
}

static bool isHorizontal(Direction direction) {
  return direction == Direction::LEFT_TO_RIGHT || direction == Direction::RIGHT_TO_LEFT ||
         direction == Direction::HORIZONTAL_INSIDE_OUT || direction == Direction::HORIZONTAL_OUTSIDE_IN;
}

bool FlxBar::fillsFromBothEnds() {
  return fillDirection == Direction::HORIZONTAL_OUTSIDE_IN || fillDirection == Direction::VERTICAL_OUTSIDE_IN;
}

double FlxBar::pixelsFilled() {
  double length = isHorizontal(fillDirection) ? barWidth : barHeight, share = get_percent() / 100;
  if (unbounded) return length * share;
  // The share is rounded down to whole divisions, then to whole pixels. With a length of 50, 10
  // divisions and 37 percent, 3.7 becomes 3 divisions, which is 15 pixels.
  return std::trunc(std::trunc(share * numDivisions) * length / numDivisions);
}

void FlxBar::updateBar() {
  // There is nothing to cut before the front has its picture, or after destroy().
  if (!_front || !_front->frames) return;
  double length = pixelsFilled(), width = barWidth, height = barHeight;
  double left = 0, top = 0;
  (isHorizontal(fillDirection) ? width : height) = length;
  // Moves the filled part to where the filling starts. With a width of 100 and a length of 30,
  // RIGHT_TO_LEFT starts at 70 and HORIZONTAL_INSIDE_OUT at 35, while HORIZONTAL_OUTSIDE_IN keeps
  // a width of 15.
  switch (fillDirection.value) {
    case Direction::LEFT_TO_RIGHT:
    case Direction::TOP_TO_BOTTOM: break;
    case Direction::RIGHT_TO_LEFT: left = barWidth - length; break;
    case Direction::BOTTOM_TO_TOP: top = barHeight - length; break;
    case Direction::HORIZONTAL_INSIDE_OUT: left = (barWidth - length) / 2; break;
    case Direction::VERTICAL_INSIDE_OUT: top = (barHeight - length) / 2; break;
    // Only the left or upper part; draw() adds the part at the opposite end.
    case Direction::HORIZONTAL_OUTSIDE_IN: width /= 2; break;
    case Direction::VERTICAL_OUTSIDE_IN: height /= 2; break;
  }
  if (!_front->clipRect) _front->clipRect = make<FlxRect>();
  _front->clipRect->set(left, top, width, height);
  if (!unbounded) _front->clipRect->round();
  // The rectangle was changed in place and not assigned, so the frame is reset explicitly.
  _front->resetFrame();
}

// ---- Callbacks and parent

void FlxBar::setCallbacks(const Function& onEmpty, const Function& onFilled, bool newKillOnEmpty) {
  emptyCallback = onEmpty;
  filledCallback = onFilled;
  killOnEmpty = newKillOnEmpty;
}

void FlxBar::setParent(const Value& parentRef, const String& variable, bool track, int offsetX, int offsetY) {
  parent = parentRef;
  parentVariable = variable;
  // Without "track", tracking that was started earlier goes on; stopTrackingParent() ends it.
  if (track) trackParent(offsetX, offsetY);
  valueFromParent();
}

void FlxBar::trackParent(int offsetX, int offsetY) {
  fixedPosition = false;
  positionOffset->set(offsetX, offsetY);
}

void FlxBar::stopTrackingParent(int posX, int posY) {
  fixedPosition = true;
  setPosition(posX, posY);
}

// ---- Bitmaps

void FlxBar::show(const Ref<FlxSprite>& part, const Ref<BitmapData>& picture) {
  // Not cached: bars of the same colour must not share a bitmap, because a script may change one of them.
  auto made = graphics::FlxGraphic::fromBitmapData(picture, false, "bar", false);
  part->frames = made->get_imageFrame();
  // The empty picture is shown whole; only a new front picture has to be cut to the current value.
  if (part == this) return;
  updateBar();
}

Ref<BitmapData> FlxBar::plain(int color, bool showBorder, int border) {
  auto picture = make<BitmapData>(barWidth, barHeight, true, showBorder ? border : color);
  // The border colour fills the whole picture first, and this leaves one pixel of it on each side:
  // a 100 by 10 bar has an inside of 98 by 8.
  if (showBorder) picture->fillRect(make<Rectangle>(1, 1, barWidth - 2.0, barHeight - 2.0), color);
  return picture;
}

Ref<FlxBar> FlxBar::createFilledBar(int empty, int fill, bool showBorder, int border) {
  createColoredEmptyBar(empty, showBorder, border);
  return createColoredFilledBar(fill, showBorder, border);
}

Ref<FlxBar> FlxBar::createColoredEmptyBar(int empty, bool showBorder, int border) {
  show(this, plain(empty, showBorder, border));
  return this;
}

Ref<FlxBar> FlxBar::createColoredFilledBar(int fill, bool showBorder, int border) {
  show(_front, plain(fill, showBorder, border));
  return this;
}

static Ref<BitmapData> gradient(int width, int height, const Array<int>& colors, int chunkSize, int rotation,
                                bool showBorder, int border) {
  Ref<BitmapData> picture = util::FlxGradient::createGradientBitmapData(width, height, colors, chunkSize, rotation);
  if (!showBorder) return picture;
  // The border is drawn over the gradient as four strips one pixel thick, so the gradient itself
  // spans the whole bar.
  for (auto [x, y, w, h] : {std::array{0.0, 0.0, 1.0 * width, 1.0},
                            {0, height - 1.0, 1.0 * width, 1},
                            {0, 0, 1, 1.0 * height},
                            {width - 1.0, 0, 1, 1.0 * height}})
    picture->fillRect(make<Rectangle>(x, y, w, h), border);
  return picture;
}

Ref<FlxBar> FlxBar::createGradientBar(const Array<int>& empty, const Array<int>& fill, int chunkSize, int rotation,
                                      bool showBorder, int border) {
  createGradientEmptyBar(empty, chunkSize, rotation, showBorder, border);
  return createGradientFilledBar(fill, chunkSize, rotation, showBorder, border);
}

Ref<FlxBar> FlxBar::createGradientEmptyBar(const Array<int>& empty, int chunkSize, int rotation, bool showBorder,
                                           int border) {
  show(this, gradient(barWidth, barHeight, empty, chunkSize, rotation, showBorder, border));
  return this;
}

Ref<FlxBar> FlxBar::createGradientFilledBar(const Array<int>& fill, int chunkSize, int rotation, bool showBorder,
                                            int border) {
  show(_front, gradient(barWidth, barHeight, fill, chunkSize, rotation, showBorder, border));
  return this;
}

Ref<FlxBar> FlxBar::createImageBar(const Value& empty, const Value& fill, int emptyBackground, int fillBackground) {
  // The empty bar comes first because its image sets the size that the filled bar uses, also when
  // the filled bar is a plain colour.
  createImageEmptyBar(empty, emptyBackground);
  return createImageFilledBar(fill, fillBackground);
}

Ref<FlxBar> FlxBar::createImageEmptyBar(const Value& empty, int emptyBackground) {
  Ref<graphics::FlxGraphic> picture = empty.isNull() ? nullptr : FlxG::bitmap->add(empty);
  if (!picture) return createColoredEmptyBar(emptyBackground);
  barWidth = picture->width;
  barHeight = picture->height;
  frames = picture->get_imageFrame();
  // One division for each pixel along the filling. The setter runs updateBar(), so both sizes must
  // be set before this.
  numDivisions = isHorizontal(fillDirection) ? barWidth : barHeight;
  return this;
}

Ref<FlxBar> FlxBar::createImageFilledBar(const Value& fill, int fillBackground) {
  Ref<graphics::FlxGraphic> picture = fill.isNull() ? nullptr : FlxG::bitmap->add(fill);
  if (!picture) return createColoredFilledBar(fillBackground);
  // barWidth and barHeight stay as they are, so the part to show is computed from the empty bar's
  // size and not from this image.
  _front->frames = picture->get_imageFrame();
  updateBar();
  return this;
}

void FlxBar::updateEmptyBar() { resetFrame(); }
void FlxBar::updateFilledBar() { updateBar(); }

}  // namespace flixel::ui
