// Object in a 3D scene. Coordinates are left-handed: x points right, y up, z away from the viewer. Rotations are in
// degrees. The transforms of children are relative to their parent.
#pragma once

#include "away3d/core/math/Affine.h"
#include "away3d/library/assets/IAsset.h"

namespace away3d::containers {

class ObjectContainer3D : public library::assets::IAsset {
 public:
  using Self = ObjectContainer3D;
  double x = 0;
  double y = 0;
  double z = 0;
  double rotationX = 0;
  double rotationY = 0;
  double rotationZ = 0;
  double scaleX = 1;
  double scaleY = 1;
  double scaleZ = 1;
  bool visible = true;
  PROPERTY_READER(Ref<ObjectContainer3D>, parent);
  PROPERTY_READER(int, numChildren);

  // Also removes the child from its previous parent.
  virtual Ref<ObjectContainer3D> addChild(const Ref<ObjectContainer3D>& child);
  virtual void removeChild(const Ref<ObjectContainer3D>& child);
  virtual Ref<ObjectContainer3D> getChildAt(int index);  // null for an invalid index
  void dispose() override;                               // removes the object from its parent

  Ref<ObjectContainer3D> get_parent() { return parent_; }
  int get_numChildren() { return children_.length(); }
  String get_assetType() override { return "container"_s; }

  HIDDEN core::math::Affine place() const;  // transform relative to the parent
  HIDDEN void setPlace(const core::math::Affine& place);
  HIDDEN const Array<Ref<ObjectContainer3D>>& children() const { return children_; }

 private:
  Ref<ObjectContainer3D> parent_;
  Array<Ref<ObjectContainer3D>> children_ = Array<Ref<ObjectContainer3D>>::make();
};

}  // namespace away3d::containers
