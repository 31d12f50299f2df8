/*
 * Keeps the links of the scene graph consistent: a child's parent_ and its entry in the parent's
 * children_ change together in addChild() and removeChild(), and dispose() takes the same path.
 * place() and setPlace() convert between the nine numbers that scripts see and one Affine.
 */
#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::containers {

using core::math::Affine;
using core::math::Vector;

constexpr int kMaxDepth = 500;  // drawing is recursive: deeper nesting could overflow the stack

Ref<ObjectContainer3D> ObjectContainer3D::addChild(const Ref<ObjectContainer3D>& added) {
  // Holds a reference of its own, because the caller's may be an element or field that the calls
  // below change.
  const Ref<ObjectContainer3D> child(added);
  if (!child) throwNullReference();
  int depth = 0;
  for (ObjectContainer3D* above = this; above; above = above->parent_.get()) {
    if (above == child.get()) throwError("An object can't be added to itself or to what it contains");
    if (++depth > kMaxDepth) throwError("Objects are nested too deeply");
  }
  // Comes before the push, so that adding a present child again moves it to the end instead of
  // listing it twice: A, B becomes B, A.
  if (child->parent_) child->parent_->removeChild(child);
  children_.push(child);
  child->parent_ = this;
  return child;
}

void ObjectContainer3D::removeChild(const Ref<ObjectContainer3D>& removed) {
  const Ref<ObjectContainer3D> child(removed);
  if (!child || child->parent_.get() != this) return;
  children_.remove(child);
  child->parent_ = nullptr;
}

Ref<ObjectContainer3D> ObjectContainer3D::getChildAt(int index) {
  return index >= 0 && index < children_.length() ? children_[index] : nullptr;
}

void ObjectContainer3D::dispose() {
  if (const Ref<ObjectContainer3D> above = parent_) above->removeChild(this);
}

Affine ObjectContainer3D::place() const {
  const auto vector = [](double a, double b, double c) {
    return Vector{static_cast<float>(a), static_cast<float>(b), static_cast<float>(c)};
  };
  return Affine::fromAngles(vector(x, y, z), vector(rotationX, rotationY, rotationZ), vector(scaleX, scaleY, scaleZ));
}

void ObjectContainer3D::setPlace(const Affine& place) {
  Vector at, turn, scale;
  // The angles may differ from those once set, for the same orientation: rotationY 120 comes back
  // as 60, with half turns about x and z.
  place.split(at, turn, scale);
  x = at[0], y = at[1], z = at[2];
  rotationX = turn[0], rotationY = turn[1], rotationZ = turn[2];
  scaleX = scale[0], scaleY = scale[1], scaleZ = scale[2];
}

}  // namespace away3d::containers
