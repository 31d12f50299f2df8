/*
 * Keeps an ordered list of child objects, and passes drawing, measuring, hit tests, frame updates
 * and stage changes on to them. The list owns the children by reference, while a child points back
 * with a raw parent_, so both must change together. addChildAt() and removeChild() do this and
 * send the events; the other methods that add or remove children go through them. Listeners may
 * change the tree during an event, so the code holds its own references and checks parent_ again
 * afterwards.
 */
#include "openfl/display/DisplayObjectContainer.h"

#include <algorithm>

#include "lime/utils/Contain.h"
#include "openfl/display/Stage.h"

namespace openfl::display {

using events::Event;

namespace {

constexpr int kMaxDepth = 1000;  // limits the recursion when the display list is drawn

// Sends an event to an object and all its descendants, except those that a listener has removed meanwhile.
void dispatchToTree(const Ref<DisplayObject>& object, const String& type) {
  object->dispatchEvent(make<Event>(type));
  if (auto* container = dynamic_cast<DisplayObjectContainer*>(object.get())) {
    // This is a copy, because a listener may change the container's list during the loop.
    const auto children = container->children();
    for (const auto& child : children)
      if (child->parentObject() == container) dispatchToTree(child, type);
  }
}

}  // namespace

DisplayObjectContainer::~DisplayObjectContainer() {
  // A child that is referenced elsewhere lives on, so it must not keep pointers to this container
  // or the stage. Entries may be null after the collector has cleared them through trace().
  for (const Ref<DisplayObject>& child : children_) {
    if (!child) continue;
    child->parent_ = nullptr;
    if (child->stage_) child->setStage(nullptr);
  }
}

// If the collector clears the reference to a child, the child may outlive this container. So the child's raw pointer to
// the container must be cleared, too.
void DisplayObjectContainer::trace(Tracer& tracer) {
  for (Ref<DisplayObject>& child : children_) {
    DisplayObject* before = child;
    tracer(child);
    if (before && !child) before->parent_ = nullptr;
  }
}

int DisplayObjectContainer::indexOf(DisplayObject* child) const {
  const auto at = std::find(children_.begin(), children_.end(), child);
  return at == children_.end() ? -1 : static_cast<int>(at - children_.begin());
}

Ref<DisplayObject> DisplayObjectContainer::addChild(const Ref<DisplayObject>& child) {
  return addChildAt(child, get_numChildren());
}

Ref<DisplayObject> DisplayObjectContainer::addChildAt(const Ref<DisplayObject>& added, int index) {
  // Holds the child for the whole call: the parameter may refer to an entry of a child list, which
  // the removal below erases.
  const Ref<DisplayObject> child(added);
  if (!child) throwError("Null Object Reference: there is no child to add");
  int depth = 0;
  // Walks from this container up to the root. Meeting the child on the way means that adding it
  // would close a loop.
  for (DisplayObject* above = this; above; above = above->parent_) {
    if (above == child.get()) throwError("An object can't be added to itself or to what it contains");
    if (++depth > kMaxDepth) throwError("Objects are nested too deeply");
  }
  // The object is already a child here, so it only changes its position and no events are sent.
  // With three children, index 3 becomes 2, the last place.
  if (child->parent_ == this) {
    setChildIndex(child, std::min(index, get_numChildren() - 1));
    return child;
  }
  if (child->parent_) {
    // The temporary Ref keeps the old parent alive while listeners run.
    Ref(child->parent_)->removeChild(child);
    // A listener that the removal has called may have moved the child elsewhere, or this container into the child. So
    // addChildAt() checks again.
    return child->parent_ ? child : addChildAt(child, index);
  }
  children_.insert(children_.begin() + std::clamp(index, 0, get_numChildren()), child);
  child->parent_ = this;
  const bool joined = stage_ && !child->stage_;
  // The stage is set before the events are sent, so that listeners can already use it.
  if (joined) child->setStage(stage_);
  child->dispatchEvent(make<Event>(Event::ADDED, true));
  if (joined) dispatchToTree(child, Event::ADDED_TO_STAGE);
  return child;
}

Ref<DisplayObject> DisplayObjectContainer::removeChild(const Ref<DisplayObject>& removed) {
  const Ref<DisplayObject> child(removed);
  if (!child || child->parent_ != this) return child;
  // Listeners run while the child still has its parent and stage; both are cleared afterwards.
  child->dispatchEvent(make<Event>(Event::REMOVED, true));
  if (stage_) dispatchToTree(child, Event::REMOVED_FROM_STAGE);
  if (child->parent_ != this) return child;  // a listener has already removed it
  children_.erase(children_.begin() + indexOf(child));
  child->parent_ = nullptr;
  if (stage_) child->setStage(nullptr);
  return child;
}

Ref<DisplayObject> DisplayObjectContainer::removeChildAt(int index) { return removeChild(getChildAt(index)); }

void DisplayObjectContainer::removeChildren(int beginIndex, int endIndex) {
  const auto children = children_;
  // endIndex is inclusive. The loop runs over a copy, so the indices mean the positions before the
  // call, although the list shrinks meanwhile.
  for (int i = std::max(beginIndex, 0); i < static_cast<int>(children.size()) && i <= endIndex; ++i)
    removeChild(children[i]);
}

bool DisplayObjectContainer::contains(DisplayObject* child) {
  for (; child; child = child->parentObject())
    if (child == this) return true;
  return false;
}

Ref<DisplayObject> DisplayObjectContainer::getChildAt(int index) {
  return index >= 0 && index < get_numChildren() ? children_[index] : nullptr;
}

Ref<DisplayObject> DisplayObjectContainer::getChildByName(const String& name) {
  for (const auto& child : children_)
    if (child->name == name) return child;
  return nullptr;
}

int DisplayObjectContainer::getChildIndex(DisplayObject* child) { return indexOf(child); }

void DisplayObjectContainer::setChildIndex(DisplayObject* child, int index) {
  const int now = indexOf(child);
  if (now < 0) return;
  const Ref<DisplayObject> held(child);
  children_.erase(children_.begin() + now);
  // The index counts in the list without the child. Moving A to 2 in A, B, C leaves B, C, and the
  // insertion gives B, C, A.
  children_.insert(children_.begin() + std::clamp(index, 0, get_numChildren()), held);
}

void DisplayObjectContainer::swapChildren(DisplayObject* child1, DisplayObject* child2) {
  swapChildrenAt(indexOf(child1), indexOf(child2));
}

void DisplayObjectContainer::swapChildrenAt(int index1, int index2) {
  // indexOf() gives -1 for an object that isn't a child, so swapChildren() changes nothing then.
  if (std::min(index1, index2) >= 0 && std::max(index1, index2) < get_numChildren())
    std::swap(children_[index1], children_[index2]);
}

void DisplayObjectContainer::__enterFrame(int deltaTime) {
  // By index, because a child may add or remove siblings.
  for (size_t i = 0; i < children_.size(); ++i) {
    // Keeps the child alive if it is removed during its own update.
    const Ref<DisplayObject> child = children_[i];
    lime::utils::contain(child, "__enterFrame", [&] { child->__enterFrame(deltaTime); });
  }
}

void DisplayObjectContainer::setStage(Stage* stage) {
  InteractiveObject::setStage(stage);
  for (const auto& child : children_)
    if (child) child->setStage(stage);  // null while the collector frees the stage, because it clears references first
}

void DisplayObjectContainer::render(Canvas& canvas, const RenderTransform& at) {
  for (size_t i = 0; i < children_.size(); ++i) {
    const Ref<DisplayObject> child = children_[i];
    child->draw(canvas, at);
  }
}

void DisplayObjectContainer::measure(Box& box, const RenderTransform& at) {
  for (const auto& child : children_) child->measureIn(box, at);
}

bool DisplayObjectContainer::covers(const RenderTransform& at, double px, double py) {
  return std::any_of(children_.begin(), children_.end(),
                     [&](const Ref<DisplayObject>& child) { return child->visible && child->coversIn(at, px, py); });
}

bool DisplayObjectContainer::needsGpu() {
  return InteractiveObject::needsGpu() ||
         std::any_of(children_.begin(), children_.end(),
                     [](const Ref<DisplayObject>& child) { return child->needsGpu(); });
}

// Finds the object that gets a mouse event at a point given in the coordinates of the outermost
// transform. With mouseChildren off, the container answers for its whole content. Otherwise the
// children are asked from the last to the first, because later ones are drawn on top.
InteractiveObject* DisplayObjectContainer::target(const RenderTransform& parent, double px, double py) {
  if (!visible || !(mouseEnabled || mouseChildren)) return nullptr;
  const RenderTransform at = transformIn(parent);
  if (!shows(at, px, py)) return nullptr;
  if (!mouseChildren) return covers(at, px, py) ? this : nullptr;
  for (size_t i = children_.size(); i-- > 0;) {
    DisplayObject& child = *children_[i];
    // An interactive child decides for itself, and if it returns null, the search goes on below
    // it. Other children can't receive events, so a hit on them counts for this container,
    // provided that mouseEnabled is on.
    if (auto* interactive = dynamic_cast<InteractiveObject*>(&child)) {
      if (InteractiveObject* found = interactive->target(at, px, py)) return found;
    } else if (mouseEnabled && child.visible && child.coversIn(at, px, py)) {
      return this;
    }
  }
  return mouseEnabled && coversItself(at, px, py) ? this : nullptr;
}

}  // namespace openfl::display
