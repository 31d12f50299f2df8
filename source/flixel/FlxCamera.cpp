/*
 * Collects everything drawn on a camera in one list and places that list on the screen through
 * nested display objects. The outer sprite carries position, rotation, colour, opacity and
 * filters, its child clips to the viewport, and the innermost object scales the list around the
 * centre. Each update moves the scroll position, limits it, and advances the flash, fade and shake
 * effects before the placement is recomputed. The drawing methods work in view coordinates and
 * only append to the list, so the order of calls decides what covers what.
 */
#include "flixel/FlxCamera.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxObject.h"
#include "flixel/graphics/FlxGraphic.h"
#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/math/FlxMatrix.h"
#include "flixel/util/FlxAxes.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/DrawList.h"
#include "openfl/display/Shader.h"
#include "openfl/display/Sprite.h"
#include "openfl/filters/ShaderFilter.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Rectangle.h"
#include "runtime/Std.h"

namespace flixel {

using graphics::frames::FlxFrameType;
using math::FlxMatrix;
using openfl::display::BitmapData;
using openfl::display::DrawList;
using openfl::display::Shader;
using openfl::display::Sprite;
using openfl::filters::BitmapFilter;
using openfl::filters::ShaderFilter;
using openfl::geom::ColorTransform;
using openfl::geom::Rectangle;

// Display object that renders the camera's draw list.
class FlxCamera::View : public openfl::display::DisplayObject {
 public:
  // The drawing methods append to this list and destroy() empties it. Other code reaches it
  // through FlxCamera::list().
  DrawList list;
  double width = 0, height = 0;  // the camera's size, in pixels of the game

  void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override {
    if (!list.isEmpty()) canvas.drawList(at, list);
  }
  // Reports the whole camera area instead of the extent of the drawn items, so the measured size
  // doesn't depend on the contents of the list.
  void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override {
    box.add(at, 0, 0, width, height);
  }
  bool needsGpu() override { return true; }
};

namespace {

// One shared matrix, created on first use, so fill() needs no new object for each call. It is
// const because every caller gets the same object.
const FlxMatrix& identity() {
  static const Ref<FlxMatrix> matrix = make<FlxMatrix>();
  return *matrix;
}

// Multiplies the colour's own alpha by the given opacity. The cast to unsigned comes before the
// shift, because shifting a negative int would copy the sign bit and spoil the alpha. For example,
// 0x80ff0000 at 0.5 has the alpha 128, which becomes 64, so the result is 0x40ff0000.
uint32_t withAlpha(int color, double alpha) {
  double own = static_cast<uint32_t>(color) >> 24;
  return static_cast<uint32_t>(own * std::clamp(alpha, 0.0, 1.0) + 0.5) << 24 | (color & 0xffffff);
}

}  // namespace

// The points and display objects are created first, because assigning the zoom at the end runs
// updateTransform(), which uses them.
void FlxCamera::construct(double x, double y, int width, int height, double zoom) {
  FlxBasic::construct();
  scroll = FlxPoint::get();
  targetOffset = FlxPoint::get();
  followLead = FlxPoint::get();
  _flashOffset = FlxPoint::get();
  lastTarget_ = FlxPoint::get();
  scrollTarget_ = FlxPoint::get();
  flashSprite = make<Sprite>();
  _scrollRect = make<Sprite>();
  _scrollRect->scrollRect = make<Rectangle>();
  view_ = make<View>();
  flashSprite->addChild(_scrollRect);
  _scrollRect->addChild(view_);

  // Writing to "value" bypasses the setters. They would recompute the transform several times, and
  // the size setters would also announce a resize, before the camera is complete.
  this->x.value = x;
  this->y.value = y;
  this->width.value = width > 0 ? width : FlxG::width;
  this->height.value = height > 0 ? height : FlxG::height;
  // Fixes the size of the viewport. Later changes of zoom only change how much of the world fits
  // into it: with a width of 640, an initial zoom of 1 and a zoom of 2, viewMarginX is 160 and
  // viewWidth is 320.
  initialZoom = zoom > 0 ? zoom : defaultZoom;
  bgColor = 0xff000000;
  this->zoom = initialZoom;
}

FlxCamera::~FlxCamera() = default;

void FlxCamera::destroy() {
  FlxBasic::destroy();
  // Must run while the display objects still exist, because stopShake() recomputes their
  // placement.
  stopFX();
  if (flashSprite && flashSprite->parent) flashSprite->parent->removeChild(flashSprite);
  if (view_) view_->list.clear();
  target = nullptr;
  // Drops the callbacks without calling them, which also releases whatever they hold.
  fxFlashComplete_ = fxFadeComplete_ = fxShakeComplete_ = nullptr;
  filters = nullptr;
}

DrawList& FlxCamera::list() { return view_->list; }

// ---- Update

void FlxCamera::update(double elapsed) {
  // Following may move the scroll position past the bounds, so updateScroll() has to come after
  // it. The shake comes last because it ends with updateTransform(), which applies the new
  // offsets.
  if (target) updateFollow(elapsed);
  updateScroll();
  updateFlash(elapsed);
  updateFade(elapsed);
  updateShake(elapsed);
}

void FlxCamera::updateScroll() {
  // The limits apply to the visible part of the world, not to the scroll value itself. With a
  // maximum of 1000, a width of 640 and a margin of 160, the largest scroll value is 1000 - 640 +
  // 160 = 520, and the right edge of the view is then 520 + 160 + 320 = 1000.
  auto keep = [](double value, Null<double> from, Null<double> to, double margin, double size) {
    if (to) value = std::min(value, *to - size + margin);
    // The lower limit is applied last, so it wins if the bounds are smaller than the view.
    return from ? std::max(value, *from - margin) : value;
  };
  double left = keep(scroll->x, minScrollX, maxScrollX, viewMarginX, width);
  double top = keep(scroll->y, minScrollY, maxScrollY, viewMarginY, height);
  if (left != scroll->x || top != scroll->y) scroll->set(left, top);
}

namespace {

// Returns how far the outer interval must move to contain the inner one.
double shortfall(double from, double size, double innerFrom, double innerSize) {
  // For an outer interval from 100 to 200, an inner one from 80 to 110 gives -20, one from 190 to
  // 230 gives 30, and one from 120 to 150 gives 0.
  if (innerFrom < from) return innerFrom - from;
  return std::max(innerFrom + innerSize - (from + size), 0.0);
}

}  // namespace

// Works out the wanted position first and then moves the scroll position part of the way there.
// The wanted position is kept in scrollTarget_, separate from scroll, which may lag behind it
// because of the smoothing.
void FlxCamera::updateFollow(double elapsed) {
  Ref<FlxObject> followed = target;
  double w = followed->width, h = followed->height;
  double atX = followed->x + targetOffset->x, atY = followed->y + targetOffset->y;
  double toX, toY;
  if (!deadzone) {
    // Centres the object: at x 1000 with a width of 20, a camera 640 wide gets 1000 + 10 - 320 =
    // 690.
    toX = atX + w * 0.5 - width * 0.5;
    toY = atY + h * 0.5 - height * 0.5;
  } else if (style == FlxCameraFollowStyle::SCREEN_BY_SCREEN) {
    // Moves by one visible page per axis and call, once the object has left the view completely.
    // An object that is still partly visible doesn't turn the page.
    toX = scrollTarget_->x;
    toY = scrollTarget_->y;
    if (atX >= viewRight)
      toX += viewWidth;
    else if (atX + w < viewLeft)
      toX -= viewWidth;
    if (atY >= viewBottom)
      toY += viewHeight;
    else if (atY + h < viewTop)
      toY -= viewHeight;
  } else {
    // Measures the dead zone from the wanted position, not from the smoothed one. Otherwise the
    // lag of the scroll position would count as movement of the object.
    toX = scrollTarget_->x + shortfall(scrollTarget_->x + deadzone->x, deadzone->width, atX, w);
    toY = scrollTarget_->y + shortfall(scrollTarget_->y + deadzone->y, deadzone->height, atY, h);
  }
  // Looks ahead in the direction of movement. If the object moved 4 pixels since the last call and
  // the lead is 10, the wanted position shifts by 40 pixels.
  if (followLead->x != 0 || followLead->y != 0) {
    toX += (followed->x - lastTarget_->x) * followLead->x;
    toY += (followed->y - lastTarget_->y) * followLead->y;
  }
  // Must come after the lead is computed, which needs the object's previous position.
  lastTarget_->set(followed->x, followed->y);
  scrollTarget_->set(toX, toY);
  // Exponential smoothing, independent of the frame rate.
  double share = followLerp >= 1 ? 1 : followLerp <= 0 ? 0 : 1 - std::pow(1 - followLerp, elapsed * 60);
  // With a followLerp of 0.1, a step of 1/60 s covers 0.1 of the distance, and a step of 1/30 s
  // covers 1 - 0.9 * 0.9 = 0.19, the same as two short steps. A value of 1 or more jumps to the
  // wanted position, and 0 or less leaves the scroll position alone.
  scroll->set(scroll->x + (toX - scroll->x) * share, scroll->y + (toY - scroll->y) * share);
}

void FlxCamera::updateFlash(double elapsed) {
  if (_fxFlashAlpha <= 0) return;
  // The opacity falls evenly from 1 to 0: with a duration of 0.5 s, a step of 0.1 s takes away
  // 0.2.
  _fxFlashAlpha -= elapsed / fxFlashDuration_;
  if (_fxFlashAlpha > 0) return;
  _fxFlashAlpha = 0;
  // Takes the callback out before calling it, so the callback can start another flash with its own
  // onComplete. The opacity is already 0 here, so that new flash doesn't need "force".
  if (Function done = std::exchange(fxFlashComplete_, nullptr)) done();
}

// Updates the opacity of a running fade. After a fade-out the view stays covered until _fxFadeAlpha is reset, for
// example by stopFade().
void FlxCamera::updateFade(double elapsed) {
  // Tests the flag and not the opacity, because a finished fade-out keeps the opacity at 1.
  if (!fxFading_) return;
  _fxFadeAlpha += (fxFadeIn_ ? -elapsed : elapsed) / fxFadeDuration_;
  if (fxFadeIn_ ? _fxFadeAlpha > 0 : _fxFadeAlpha < 1) return;
  // Removes the overshoot of the last step, so the opacity ends at exactly 0 or 1.
  _fxFadeAlpha = fxFadeIn_ ? 0 : 1;
  // Cleared before the callback runs, so the callback can start the next fade without "force".
  fxFading_ = false;
  if (Function done = std::exchange(fxFadeComplete_, nullptr)) done();
}

void FlxCamera::updateShake(double elapsed) {
  // The offsets start from 0 in each update, so the jolts don't add up and the camera returns to
  // its place when the shake ends.
  shakeX_ = shakeY_ = 0;
  if (fxShakeDuration_ > 0) {
    fxShakeDuration_ -= elapsed;
    if (fxShakeDuration_ <= 0) {
      // Marks the shake as finished before the callback runs, so a shake started there is accepted
      // even without "force".
      fxShakeDuration_ = 0;
      if (Function done = std::exchange(fxShakeComplete_, nullptr)) done();
    } else {
      // Turns a random number from 0 to 1 into one from -1 to 1. An intensity of 0.05 on a width
      // of 640 gives at most 32 pixels either way at zoom 1. The factor zoom keeps the jolt
      // equally large in pixels of the world when the camera zooms in.
      auto jolt = [&](double size) { return (Std::random() * 2 - 1) * fxShakeIntensity_ * size * zoom; };
      if (fxShakeAxes_ & util::FlxAxes::X) shakeX_ = jolt(width);
      if (fxShakeAxes_ & util::FlxAxes::Y) shakeY_ = jolt(height);
    }
  }
  // Runs without a shake too, so offsets that were just reset take effect.
  updateTransform();
}

void FlxCamera::render() {
  // The effects are appended to the draw list, so they cover only what was drawn on the camera
  // before this call.
  drawFX();
  // Assigned on every call because "filters" and "filtersEnabled" are plain fields: changing them
  // doesn't notify the sprite.
  flashSprite->filters = filtersEnabled ? filters : nullptr;
}

void FlxCamera::drawFX() {
  // The flash comes first, so a complete fade to an opaque colour hides it.
  if (_fxFlashAlpha > 0) fill(_fxFlashColor, true, _fxFlashAlpha);
  if (_fxFadeAlpha > 0) fill(_fxFadeColor, true, _fxFadeAlpha);
}

// ---- Following a target

void FlxCamera::follow(FlxObject* followed, FlxCameraFollowStyle newStyle, Null<double> lerp) {
  style = newStyle;
  target = followed;
  followLerp = lerp.value_or(1);
  deadzone = nullptr;
  // Without this, the first update with a lead would take the distance between the old and the new
  // target for movement.
  if (followed) lastTarget_->set(followed->x, followed->y);
  scrollTarget_->set(scroll->x, scroll->y);
  auto centred = [&](double w, double h, double up) {
    // With a camera of 640 by 480, PLATFORMER gives a zone of 80 by 160 at x 280 and y (480 - 160)
    // / 2 - 40 = 120, so it lies a little above the centre.
    deadzone = make<FlxRect>((width - w) / 2, (height - h) / 2 - up, w, h);
  };
  // Both top-down styles derive their zone from the longer side, which makes it square.
  double side = std::max<int>(width, height);
  switch (style) {
    case FlxCameraFollowStyle::PLATFORMER: centred(width / 8.0, height / 3.0, height / 12.0); break;
    case FlxCameraFollowStyle::TOPDOWN: centred(side / 4, side / 4, 0); break;
    case FlxCameraFollowStyle::TOPDOWN_TIGHT: centred(side / 8, side / 8, 0); break;
    // For this style updateFollow() only checks that a dead zone exists. It pages by the visible
    // area and doesn't read the zone's size.
    case FlxCameraFollowStyle::SCREEN_BY_SCREEN: centred(width, height, 0); break;
    case FlxCameraFollowStyle::LOCKON:
    // Leaves the dead zone null, which makes updateFollow() centre the object.
    case FlxCameraFollowStyle::NO_DEAD_ZONE: break;
  }
}

// Runs one follow step with the smoothing switched off and then restores it. The dead zone still
// applies, so the object isn't necessarily centred, and the scroll bounds take effect at the next
// updateScroll().
void FlxCamera::snapToTarget() {
  if (!target) return;
  double lerp = std::exchange(followLerp, 1);
  updateFollow(0);
  followLerp = lerp;
}

void FlxCamera::focusOn(const Ref<FlxBasePoint>& point) {
  scroll->set(point->x - width * 0.5, point->y - height * 0.5);
  // Keeps the wanted position in step, so following with a dead zone continues from here instead
  // of sliding back to the old place.
  scrollTarget_->set(scroll->x, scroll->y);
  // Comes last because the point may be reused after it has been put back.
  point->putWeak();
}

// A null limit leaves that side open. The new limits apply at once, not only at the next update.
void FlxCamera::setScrollBounds(Null<double> minX, Null<double> maxX, Null<double> minY, Null<double> maxY) {
  minScrollX = minX;
  maxScrollX = maxX;
  minScrollY = minY;
  maxScrollY = maxY;
  updateScroll();
}

void FlxCamera::setScrollBoundsRect(double x, double y, double width, double height, bool updateWorld) {
  if (updateWorld) FlxG::worldBounds->set(x, y, width, height);
  // The parameters hide the camera's own position and size here. The limits are edges of the
  // world: x 100 and width 500 give 100 and 600.
  setScrollBounds(x, x + width, y, y + height);
}

// ---- Effects

namespace {
// Replaces 0 with a very short duration: a shake of 0 seconds would count as stopped, and its onComplete would never be
// called.
double positiveDuration(double duration) { return duration > 0 ? duration : 1e-6; }
}  // namespace

void FlxCamera::flash(int color, double duration, const Function& onComplete, bool force) {
  if (!force && _fxFlashAlpha > 0) return;
  _fxFlashColor = color;
  // The replacement of 0 also prevents a division by zero in updateFlash(). Such a flash ends in
  // the first update with a normal time step.
  fxFlashDuration_ = positiveDuration(duration);
  fxFlashComplete_ = onComplete;
  // The opacity also marks the flash as running: updateFlash() and drawFX() test nothing else.
  _fxFlashAlpha = 1;
}

void FlxCamera::fade(int color, double duration, bool fadeIn, const Function& onComplete, bool force) {
  // After a completed fade-out the opacity is still 1 but the flag is false, so a fade-in can
  // follow without "force".
  if (!force && fxFading_) return;
  _fxFadeColor = color;
  fxFadeDuration_ = positiveDuration(duration);
  fxFadeIn_ = fadeIn;
  fxFadeComplete_ = onComplete;
  _fxFadeAlpha = fadeIn ? 1 : 0;
  fxFading_ = true;
}

void FlxCamera::shake(double intensity, double duration, const Function& onComplete, bool force, int axes) {
  if (!force && fxShakeDuration_ > 0) return;
  fxShakeIntensity_ = intensity;
  // Holds the time left and counts down to 0, unlike the durations of flash and fade, which stay
  // constant as divisors.
  fxShakeDuration_ = positiveDuration(duration);
  fxShakeComplete_ = onComplete;
  fxShakeAxes_ = axes;
}

void FlxCamera::stopFX() {
  stopFlash();
  stopFade();
  stopShake();
}

void FlxCamera::stopFlash() { _fxFlashAlpha = 0; }

// Both values are needed: the opacity uncovers the view, and the flag stops updateFade() from
// changing it again.
void FlxCamera::stopFade() {
  _fxFadeAlpha = 0;
  fxFading_ = false;
}

void FlxCamera::stopShake() {
  fxShakeDuration_ = shakeX_ = shakeY_ = 0;
  // Recomputes the placement so the last jolt doesn't remain visible. The check allows the call
  // when there are no display objects.
  if (flashSprite) updateTransform();
}

Ref<FlxCamera> FlxCamera::copyFrom(FlxCamera* camera) {
  setPosition(camera->x, camera->y);
  setSize(camera->width, camera->height);
  zoom = camera->zoom;
  scroll->set(camera->scroll->x, camera->scroll->y);
  bgColor = camera->bgColor;
  antialiasing = camera->antialiasing;
  alpha = camera->alpha;
  angle = camera->angle;
  color = camera->color;
  // Comes after size, zoom and scroll, because it limits the scroll position at once and needs the
  // copied view for that.
  setScrollBounds(camera->minScrollX, camera->maxScrollX, camera->minScrollY, camera->maxScrollY);
  target = camera->target;
  style = camera->style;
  followLerp = camera->followLerp;
  // Cloned so that changing one camera's dead zone doesn't affect the other. The followed object
  // itself is shared.
  deadzone = camera->deadzone ? camera->deadzone->clone() : nullptr;
  targetOffset->set(camera->targetOffset->x, camera->targetOffset->y);
  return this;
}

Ref<BitmapFilter> FlxCamera::addShader(const Ref<Shader>& shader) {
  // The array is created when first needed. The new filter reaches the display object at the next
  // render().
  if (!filters) filters = Array<Ref<BitmapFilter>>::make();
  Ref<BitmapFilter> filter = make<ShaderFilter>(shader);
  filters.push(filter);
  return filter;
}

bool FlxCamera::removeShader(const Ref<Shader>& shader) {
  if (!filters) return false;
  for (int i = 0; i < filters.length(); ++i) {
    Ref<ShaderFilter> filter = filters[i].as<ShaderFilter>();
    // Filters of other kinds give null and are skipped. Shaders are compared by identity, and only
    // the first match is removed.
    if (!filter || filter->shader.get() != shader.get()) continue;
    filters.removeAt(i);
    return true;
  }
  return false;
}

// ---- Position and size on the screen

void FlxCamera::updateTransform() {
  const Ref<FlxBasePoint> window = FlxG::scaleMode->scale;
  const double sx = window->x, sy = window->y;
  // The viewport's size in the window. It uses initialZoom, not the current zoom, so zooming never
  // resizes it: 640 at an initial zoom of 1 and a window scale of 1.5 gives 960.
  const double w = width * initialZoom * sx, h = height * initialZoom * sy;
  totalScaleX = scaleX * sx;
  totalScaleY = scaleY * sy;

  _flashOffset->set(w * 0.5, h * 0.5);
  // The sprite's origin is the centre of the viewport, and its child is shifted back by half the
  // size, so the rotation turns the camera around its centre.
  flashSprite->x = (x + shakeX_) * sx + w * 0.5;
  flashSprite->y = (y + shakeY_) * sy + h * 0.5;
  flashSprite->rotation = angle;
  _scrollRect->x = -0.5 * w;
  _scrollRect->y = -0.5 * h;
  _scrollRect->scrollRect->setTo(0, 0, w, h);
  // Scales and flips the view around its centre.
  view_->scaleX = flipX ? -totalScaleX : totalScaleX;
  view_->scaleY = flipY ? -totalScaleY : totalScaleY;
  // For a width of 640, a viewport of 960 and a total scale of 3, this gives 0.5 * (960 - 1920) =
  // -480, so 480 pixels are hidden on each side. Flipped at a scale of -1.5 it gives 960, and the
  // view extends from the right edge to the left.
  view_->x = 0.5 * (w - width * view_->scaleX);
  view_->y = 0.5 * (h - height * view_->scaleY);
  view_->width = width;
  view_->height = height;
}

void FlxCamera::onResize() { updateTransform(); }

void FlxCamera::setPosition(double newX, double newY) {
  x = newX;
  y = newY;
}

void FlxCamera::setSize(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
}

void FlxCamera::setScale(double newX, double newY) {
  scaleX = newX;
  scaleY = newY;
  updateTransform();
}

Ref<FlxBasePoint> FlxCamera::getScale() { return FlxPoint::get(scaleX, scaleY); }

double FlxCamera::set_x(double value) {
  // Writes to "value" because assigning to the property would call this setter again.
  x.value = value;
  updateTransform();
  return value;
}

double FlxCamera::set_y(double value) {
  y.value = value;
  updateTransform();
  return value;
}

int FlxCamera::set_width(int value) {
  // Sizes of 0 or less are ignored, and an unchanged size sends no signal. The result is the width
  // actually in use.
  if (value > 0 && value != width) {
    width.value = value;
    updateTransform();
    FlxG::cameras->cameraResized->dispatch(Ref<FlxCamera>(this));
  }
  return width;
}

int FlxCamera::set_height(int value) {
  if (value > 0 && value != height) {
    height.value = value;
    updateTransform();
    FlxG::cameras->cameraResized->dispatch(Ref<FlxCamera>(this));
  }
  return height;
}

double FlxCamera::set_zoom(double value) {
  // Zero selects the default, because the margins and the visible size are divided by the scale.
  zoom.value = value == 0 ? defaultZoom : value;
  setScale(zoom, zoom);
  return zoom;
}

double FlxCamera::set_angle(double value) {
  angle.value = value;
  // The rotation affects no other part of the placement, so updateTransform() isn't needed.
  flashSprite->rotation = value;
  return value;
}

// Applies the opacity to the rendered view as a whole (group opacity). If each object were drawn with this opacity,
// overlapping objects would shine through each other.
double FlxCamera::set_alpha(double value) {
  alpha.value = std::clamp(value, 0.0, 1.0);
  flashSprite->alpha = alpha;
  // An opaque camera doesn't need the intermediate bitmap.
  flashSprite->cacheAsBitmap = alpha < 1;
  return alpha;
}

int FlxCamera::set_color(int value) {
  color.value = value;
  // Turns each channel into a factor from 0 to 1: 0xff8000 gives 1, about 0.5, and 0. Bits above
  // the lowest 24 are ignored.
  flashSprite->setColors(
      *make<ColorTransform>((value >> 16 & 0xff) / 255.0, (value >> 8 & 0xff) / 255.0, (value & 0xff) / 255.0));
  return value;
}

bool FlxCamera::set_flipX(bool value) {
  flipX.value = value;
  updateTransform();
  return value;
}

bool FlxCamera::set_flipY(bool value) {
  flipY.value = value;
  updateTransform();
  return value;
}

// ---- Visibility and drawing

Ref<FlxBasePoint> FlxCamera::alterScreenPosition(FlxObject*, const Ref<FlxBasePoint>& position) { return position; }

// Expects view coordinates, with the scroll position already subtracted. With a width of 640 and a
// margin of 160, x from 160 to 480 is visible. The comparisons are strict, so merely touching an
// edge doesn't count.
bool FlxCamera::containsPoint(const Ref<FlxBasePoint>& point, double pointWidth, double pointHeight) {
  double px = point->x, py = point->y, left = viewMarginX, top = viewMarginY;
  point->putWeak();
  return px + pointWidth > left && px < width - left && py + pointHeight > top && py < height - top;
}

bool FlxCamera::containsRect(const Ref<FlxRect>& rect) {
  double left = viewMarginX, top = viewMarginY;
  bool inside =
      rect->x + rect->width > left && rect->x < width - left && rect->y + rect->height > top && rect->y < height - top;
  // The result is computed first, because the rectangle may be reused after this call.
  rect->putWeak();
  return inside;
}

void FlxCamera::drawPixels(graphics::frames::FlxFrame* frame, BitmapData*, FlxMatrix* matrix, ColorTransform* transform,
                           Null<int> blend, bool smoothing, Shader* shader) {
  if (!frame || frame->type == FlxFrameType::EMPTY || !frame->parent) return;
  BitmapData* bitmap = frame->parent->bitmap.value.get();
  if (!bitmap) return;
  const FlxRect& part = *frame->frame;
  if (shader) shader->setArea(part.x, part.y, part.width, part.height);
  // Smoothing needs a request from the caller or the camera, and also the global switch.
  view_->list.drawQuad({.bitmap = bitmap,
                        .shader = shader,
                        .blend = blend.value_or(10),
                        .smooth = (smoothing || antialiasing) && FlxG::enableAntialiasing},
                       *matrix, part.x, part.y, part.width, part.height, transform);
}

// Unlike drawPixels(), the area may be larger than the bitmap, because the texture repeats. The
// parameters width and height hide the camera's own size.
void FlxCamera::drawRepeated(graphics::FlxGraphic* graphic, const FlxMatrix& matrix, double fromX, double fromY,
                             double width, double height, ColorTransform* transform, Null<int> blend, bool smoothing,
                             Shader* shader) {
  BitmapData* bitmap = graphic ? graphic->bitmap.value.get() : nullptr;
  if (!bitmap) return;
  if (shader) shader->setArea(0, 0, bitmap->width, bitmap->height);
  view_->list.drawQuad({.bitmap = bitmap,
                        .shader = shader,
                        .blend = blend.value_or(10),
                        .smooth = (smoothing || antialiasing) && FlxG::enableAntialiasing,
                        .repeat = true},
                       matrix, fromX, fromY, width, height, transform);
}

void FlxCamera::drawTriangles(graphics::FlxGraphic* graphic, const Array<double>& vertices, const Array<int>& indices,
                              const Array<double>& uvtData, const Array<int>& colors, const Ref<FlxBasePoint>& position,
                              Null<int> blend, bool repeat, bool smoothing, ColorTransform* transform, Shader* shader) {
  BitmapData* bitmap = graphic ? graphic->bitmap.value.get() : nullptr;
  if (!bitmap || !vertices || !indices) return;
  // The buffers are static to keep their memory between calls. Each call overwrites their
  // contents, so two calls must not run at the same time.
  static std::vector<float> points, coordinates;
  static std::vector<int> corners;
  static std::vector<uint32_t> tints;
  auto read = [](auto& target, const auto& list) {
    // Clearing first means that a null list gives an empty buffer instead of the values of the
    // previous mesh.
    target.clear();
    for (int i = 0; list && i < list.length(); ++i) target.push_back(list[i]);
  };
  read(points, vertices);
  read(coordinates, uvtData);
  read(corners, indices);
  read(tints, colors);
  static const Ref<FlxMatrix> matrix = make<FlxMatrix>();
  // The matrix is shared by all calls, so both offsets are set even without a position. Otherwise
  // the previous mesh's offset would remain.
  matrix->tx = position ? position->x.value : 0;
  matrix->ty = position ? position->y.value : 0;
  view_->list.drawTriangles({.bitmap = bitmap,
                             .shader = shader,
                             .blend = blend.value_or(10),
                             .smooth = (smoothing || antialiasing) && FlxG::enableAntialiasing,
                             .repeat = repeat},
                            *matrix, points, coordinates, corners, tints, transform);
}

void FlxCamera::fill(int color, bool, double alpha) {
  uint32_t shade = withAlpha(color, alpha);
  // A very low opacity rounds to an alpha of 0: 255 * 0.001 + 0.5 is below 1. Such a fill would be
  // invisible, so it isn't added.
  if (shade >> 24 == 0) return;
  // Covers just the visible area, in view coordinates: with a width of 640 at zoom 2, it starts at
  // 160 and is 320 wide.
  view_->list.fillRect(identity(), viewMarginX, viewMarginY, viewWidth, viewHeight, shade);
}

String FlxCamera::toString() {
  auto number = [](double value) { return Value(value).toString(); };
  return "(x: "_s + number(x) + " | y: "_s + number(y) + " | w: "_s + number(width) + " | h: "_s + number(height) +
         " | zoom: "_s + number(zoom) + ")"_s;
}

}  // namespace flixel
