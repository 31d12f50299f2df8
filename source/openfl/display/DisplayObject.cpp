/*
 * Places, measures, hit-tests and draws a node of the display list, and delivers its events.
 * Nearly all geometry goes through transformIn(), which combines the object's position, scale,
 * rotation, colours and scrollRect with its parent's transform; transformOnStage() repeats this up
 * the chain of parents. Drawing, bounds and hit tests then pass the result to render(), measure()
 * and covers(), which do nothing here and are left to subclasses. Events either travel along the
 * parents in dispatchEvent() or go straight to registered listeners in broadcast(). Masks keep a
 * count of their users, which stops draw() from showing them.
 */
#include "openfl/display/DisplayObject.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "lime/utils/Contain.h"
#include "openfl/display/LoaderInfo.h"
#include "openfl/display/Stage.h"

namespace openfl::display {

using lime::utils::contain;

namespace {

constexpr double kRadians = std::numbers::pi / 180;

// Objects that have ever had a listener for broadcast events, so that broadcast() needn't search the whole display
// list. The list is never destroyed, because static objects still remove themselves from it at program exit.
std::vector<DisplayObject*>& broadcastListeners = *new std::vector<DisplayObject*>();

bool isBroadcast(const String& type) {
  using events::Event;
  return type == Event::ENTER_FRAME || type == Event::EXIT_FRAME || type == Event::FRAME_CONSTRUCTED ||
         type == Event::RENDER || type == Event::ACTIVATE || type == Event::DEACTIVATE;
}

// Recurses through transformOnStage() up to the topmost ancestor. An object without a parent gets
// the identity.
RenderTransform transformOfParent(const DisplayObject& object) {
  const DisplayObjectContainer* parent = object.parentObject();
  return parent ? parent->transformOnStage() : RenderTransform();
}

}  // namespace

DisplayObject::~DisplayObject() {
  // Calling finalize() again is harmless: it sets the mask to null, so the mask's count drops
  // once.
  DisplayObject::finalize();
  if (inBroadcastList_) std::erase(broadcastListeners, this);
}

void DisplayObject::finalize() noexcept {
  if (mask.value) --mask.value->maskedObjects_;
  mask.value = nullptr;
}

double DisplayObject::set_alpha(double value) {
  return alpha.value = value > 0 ? std::min(value, 1.0) : 0;  // 0 for NaN
}

// Both counts change before the assignment, which may release the old mask. Setting the same mask
// again adds and subtracts one, leaving its count as it was.
Ref<DisplayObject> DisplayObject::set_mask(const Ref<DisplayObject>& value) {
  if (value) ++value->maskedObjects_;
  if (mask.value) --mask.value->maskedObjects_;
  return mask.value = value;
}

Ref<geom::Transform> DisplayObject::get_transform() { return make<geom::Transform>(Ref<DisplayObject>(this)); }

Ref<geom::Transform> DisplayObject::set_transform(const Ref<geom::Transform>& value) {
  setMatrix(*value->get_matrix());
  setColors(*value->get_colorTransform());
  return value;
}

// Splits a matrix into the properties that transformIn() puts together again. A negative
// determinant means a mirrored object, which is expressed as a negative scaleY: a = 1, d = -1
// gives rotation 0 and scaleY -1.
void DisplayObject::setMatrix(const geom::Matrix& matrix) {
  const double across = std::atan2(matrix.b, matrix.a);
  const bool mirrored = matrix.a * matrix.d - matrix.b * matrix.c < 0;
  const double down = mirrored ? std::atan2(matrix.c, -matrix.d) : std::atan2(-matrix.c, matrix.d);
  x = matrix.tx;
  y = matrix.ty;
  scaleX = std::hypot(matrix.a, matrix.b);
  scaleY = std::hypot(matrix.c, matrix.d) * (mirrored ? -1 : 1);
  rotation = across / kRadians;
  // Keeps what rotation and scale can't express: a = c = d = 1, b = 0 gives -45 degrees, stored in
  // radians. Tiny differences are rounding errors, and an axis of length 0 has no direction, so
  // both count as no skew.
  skew_ = scaleX == 0 || scaleY == 0 || std::abs(down - across) < 1e-12 ? 0 : down - across;
}

void DisplayObject::setColors(const geom::ColorTransform& colors) {
  set_alpha(colors.alphaMultiplier);
  colors_ = colors.clone();
  // The alpha factor now lives in the alpha property, which transformIn() applies; the copy holds
  // 1 so that it isn't kept twice.
  colors_->alphaMultiplier = 1;
}

// ---- Size

namespace {

// Bounding box with the object's scale and rotation, but without its position, which doesn't change the size.
Box extent(DisplayObject& object) {
  RenderTransform at = object.transformIn({});
  at.tx = at.ty = 0;
  Box box;
  // Calls measure(), not measureIn(), so a scrollRect doesn't limit the reported width and height.
  object.measure(box, at);
  return box;
}

}  // namespace

double DisplayObject::get_width() { return extent(*this).width(); }
double DisplayObject::get_height() { return extent(*this).height(); }

// Divides by the unscaled content width: content 50 wide set to 100 gives scaleX = 2, whatever the
// scale was before. Empty content or a value that isn't finite leaves the scale alone.
double DisplayObject::set_width(double value) {
  Box box;
  measure(box, {});
  if (box.width() > 0 && std::isfinite(value)) scaleX = value / box.width();
  return value;
}

double DisplayObject::set_height(double value) {
  Box box;
  measure(box, {});
  if (box.height() > 0 && std::isfinite(value)) scaleY = value / box.height();
  return value;
}

void DisplayObject::measure(Box&, const RenderTransform&) {}
bool DisplayObject::covers(const RenderTransform&, double, double) { return false; }

void DisplayObject::measureIn(Box& box, const RenderTransform& parent) {
  const RenderTransform at = transformIn(parent);
  // A scrollRect counts with its full size, even if the content is smaller or larger.
  if (scrollRect)
    box.add(at, scrollRect->x, scrollRect->y, scrollRect->width, scrollRect->height);
  else
    measure(box, at);
}

bool DisplayObject::coversIn(const RenderTransform& parent, double px, double py) {
  const RenderTransform at = transformIn(parent);
  return shows(at, px, py) && covers(at, px, py);
}

bool DisplayObject::shows(const RenderTransform& at, double px, double py) {
  if (scrollRect) {
    double lx, ly;
    if (!at.local(px, py, lx, ly) || !scrollRect->contains(lx, ly)) return false;
  }
  // The mask is placed by its own parents, not by this object, so px and py must be stage
  // coordinates here. If masks refer to each other in a circle, onlyOnce() returns false and the
  // point counts as hidden.
  return !mask || mask->onlyOnce([&] { return mask->coversIn(transformOfParent(*mask.value), px, py); });
}

// ---- Transform and bounds

RenderTransform DisplayObject::transformIn(const RenderTransform& parent) const {
  double cos = 1, sin = 0;
  if (rotation != 0) {
    // Whole turns are removed first, so that an ever-growing rotation is reduced before the
    // conversion to radians.
    const double angle = std::fmod(rotation, 360) * kRadians;
    cos = std::cos(angle);
    sin = std::sin(angle);
  }
  double ia = cos * scaleX, ib = sin * scaleX, ic = -sin * scaleY, id = cos * scaleY;
  // Skew turns the y axis alone, so ia and ib stay as they are.
  if (skew_ != 0) {
    const double angle = std::fmod(rotation, 360) * kRadians + skew_;
    ic = -std::sin(angle) * scaleY;
    id = std::cos(angle) * scaleY;
  }
  double itx = x, ity = y;
  // Moves the origin so that the rectangle's corner lands on x, y: with x = 100, scaleX = 2 and
  // scrollRect->x = 30, itx is 40, and the point 30 is drawn at 40 + 60 = 100.
  if (scrollRect) {
    itx -= ia * scrollRect->x + ic * scrollRect->y;
    ity -= ib * scrollRect->x + id * scrollRect->y;
  }
  RenderTransform at = parent.at(ia, ib, ic, id, itx, ity);
  // Offsets come before the factors, because they need the parent's factor alone. Parent factor
  // 0.5 and offset 10 with child factor 0.5 and offset 100 give offset 60 and factor 0.25.
  if (colors_) {
    at.redOffset += at.red * colors_->redOffset;
    at.greenOffset += at.green * colors_->greenOffset;
    at.blueOffset += at.blue * colors_->blueOffset;
    at.alphaOffset += at.alpha * colors_->alphaOffset;
    at.red *= colors_->redMultiplier;
    at.green *= colors_->greenMultiplier;
    at.blue *= colors_->blueMultiplier;
  }
  at.alpha *= alpha.value;
  // Null and NORMAL both inherit the parent's blend mode, so a child can't switch back to NORMAL.
  if (blendMode && *blendMode != BlendMode::NORMAL) at.blend = *blendMode;
  if (shader) at.shader = shader;
  return at;
}

RenderTransform DisplayObject::transformOnStage() const { return transformIn(transformOfParent(*this)); }

Ref<DisplayObjectContainer> DisplayObject::get_parent() { return parent_; }
Ref<Stage> DisplayObject::get_stage() { return stage_; }

// Finds the ancestor directly below the stage. Null if the object isn't on a stage; the stage's
// own child returns itself.
Ref<DisplayObject> DisplayObject::get_root() {
  if (!stage_) return nullptr;
  DisplayObject* top = this;
  while (top->parent_ && top->parent_ != stage_) top = top->parent_;
  return top;
}

Ref<LoaderInfo> DisplayObject::get_loaderInfo() { return LoaderInfo::ofProgram(); }

Ref<geom::Rectangle> DisplayObject::getBounds(DisplayObject* target) {
  Box box;
  if (!target || target == this) {
    measure(box, {});
  } else {
    const RenderTransform on = transformOfParent(*this);
    // Goes from the parent's coordinates to the stage and back through the target's inverse;
    // measureIn() adds the object's own transform.
    measureIn(box, target->transformOnStage().inverse().at(on.a, on.b, on.c, on.d, on.tx, on.ty));
  }
  // Nothing was measured, so the edges still have their huge starting values. A box of zero size
  // passes this test and keeps its position.
  if (box.left > box.right) return make<geom::Rectangle>();
  return make<geom::Rectangle>(box.left, box.top, box.right - box.left, box.bottom - box.top);
}

Ref<geom::Point> DisplayObject::globalToLocal(geom::Point* point) {
  // These zeros are the result if a scale of 0 makes the matrix impossible to invert.
  double lx = 0, ly = 0;
  transformOnStage().local(point->x, point->y, lx, ly);
  return make<geom::Point>(lx, ly);
}

Ref<geom::Point> DisplayObject::localToGlobal(geom::Point* point) {
  const RenderTransform at = transformOnStage();
  return make<geom::Point>(at.x(point->x, point->y), at.y(point->x, point->y));
}

double DisplayObject::get_mouseX() {
  double lx = 0, ly = 0;
  if (stage_) transformOnStage().local(stage_->get_mouseX(), stage_->get_mouseY(), lx, ly);
  return lx;
}
double DisplayObject::get_mouseY() {
  double lx = 0, ly = 0;
  // Needs both mouse coordinates, because rotation mixes them. Off the stage the result is 0.
  if (stage_) transformOnStage().local(stage_->get_mouseX(), stage_->get_mouseY(), lx, ly);
  return ly;
}

bool DisplayObject::hitTestObject(DisplayObject* other) {
  Box mine, theirs;
  measureIn(mine, transformOfParent(*this));
  other->measureIn(theirs, transformOfParent(*other));
  // Compares bounding boxes, not shapes. Boxes that merely share an edge don't hit.
  return mine.left < theirs.right && theirs.left < mine.right && mine.top < theirs.bottom && theirs.top < mine.bottom;
}

bool DisplayObject::hitTestPoint(double px, double py, bool shapeFlag) {
  const RenderTransform parent = transformOfParent(*this);
  if (shapeFlag) return coversIn(parent, px, py);
  Box box;
  measureIn(box, parent);
  // The right and bottom edges are excluded, so a point on the border of two adjoining boxes hits
  // one of them.
  return px >= box.left && px < box.right && py >= box.top && py < box.bottom;
}

// ---- Events

void DisplayObject::addEventListener(const String& type, const Function& listener, bool useCapture, int priority,
                                     bool useWeakReference) {
  // The flag keeps the object in the list once, however many listeners it gets. It stays there
  // until the destructor removes it.
  if (!inBroadcastList_ && isBroadcast(type)) {
    broadcastListeners.push_back(this);
    inBroadcastList_ = true;
    skipIncremental();
  }
  EventDispatcher::addEventListener(type, listener, useCapture, priority, useWeakReference);
}

void DisplayObject::broadcast(events::Event* event) {
  static std::vector<Ref<DisplayObject>> spare;  // reused, so that no memory is allocated in every frame
  const Ref<events::Event> held(event);
  // Takes the buffer out of the static variable, so a listener that calls broadcast() again works
  // on a vector of its own.
  std::vector<Ref<DisplayObject>> listening = std::exchange(spare, {});
  // Collects the objects first, because a listener may add or remove listeners, or free objects.
  for (DisplayObject* object : broadcastListeners)
    if (object->hasEventListener(held->type)) listening.push_back(object);
  for (const Ref<DisplayObject>& object : listening) {
    held->reuse();
    held->target = object;
    held->eventPhase = events::EventPhase::AT_TARGET;
    object->callListeners(held);
  }
  held->target = held->currentTarget = nullptr;
  // Releases the objects but keeps the capacity for the next call.
  listening.clear();
  spare = std::move(listening);
}

bool DisplayObject::willTrigger(const String& type) {
  for (DisplayObject* object = this; object; object = object->parent_)
    if (object->hasEventListener(type)) return true;
  return false;
}

// Calls the listeners in three phases: capturing (from the topmost parent down), the object's own listeners, and
// bubbling (from the object's parent up).
bool DisplayObject::dispatchEvent(events::Event* event) {
  // These references keep the event and the object alive if a listener drops the last other one.
  const Ref<events::Event> held(event);
  const Ref<DisplayObject> self(this);
  held->target = self;
  std::vector<Ref<DisplayObject>> above;  // ancestors; collected first, because listeners may change the display list
  for (DisplayObject* object = parent_; object; object = object->parent_)
    if (object->hasEventListener(held->type)) above.push_back(object);
  held->eventPhase = events::EventPhase::CAPTURING_PHASE;
  // The parent is stored first, so reverse order starts at the topmost ancestor.
  for (auto object = above.rbegin(); object != above.rend() && !held->stopped(); ++object)
    (*object)->callListeners(held, true);
  if (!held->stopped()) {
    held->eventPhase = events::EventPhase::AT_TARGET;
    callListeners(held);
  }
  if (held->bubbles) {
    held->eventPhase = events::EventPhase::BUBBLING_PHASE;
    for (size_t i = 0; i < above.size() && !held->stopped(); ++i) above[i]->callListeners(held);
  }
  return !held->isDefaultPrevented();
}

void DisplayObject::setStage(Stage* stage) {
  // Must run before stage_ is overwritten, while the old stage can still be reached.
  if (stage_ && !stage) stage_->forget(this);
  stage_ = stage;
}

void DisplayObject::__enterFrame(int) {}

// ---- Drawing

void DisplayObject::render(Canvas&, const RenderTransform&) {}

bool DisplayObject::needsGpu() { return shader || mask || (filters && !filters.isEmpty()); }

void DisplayObject::draw(Canvas& canvas, const RenderTransform& parent) {
  if (!visible || maskedObjects_ > 0 || alpha.value <= 0) return;
  const RenderTransform at = transformIn(parent);
  // Holds the rectangle itself, so popClip() matches pushClip() even if render() replaces or
  // clears scrollRect.
  const Ref<geom::Rectangle> clip = scrollRect;
  if (clip) canvas.pushClip(at, clip->x, clip->y, clip->width, clip->height);
  const bool asOne =
      mask || cacheAsBitmap || (blendMode && *blendMode == BlendMode::LAYER) || (filters && !filters.isEmpty());
  // Errors are caught here, so the clip below is still popped and later objects aren't drawn with
  // it.
  contain(this, "draw", [&] {
    if (!asOne || !canvas.drawAsOne(*this, at)) render(canvas, at);
  });
  if (clip) canvas.popClip();
}

// Applies no transform, clip or mask: the caller has already dealt with those and passes the
// finished transform.
void DisplayObject::renderSafely(Canvas& canvas, const RenderTransform& at) {
  contain(this, "draw", [&] { render(canvas, at); });
}

}  // namespace openfl::display
