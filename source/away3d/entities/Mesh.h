#pragma once

#include "away3d/animators/AnimatorBase.h"
#include "away3d/containers/ObjectContainer3D.h"
#include "away3d/core/base/Geometry.h"
#include "away3d/materials/MaterialBase.h"

namespace away3d::entities {

// A 3D model, or a part of a model.
class Mesh : public containers::ObjectContainer3D {
 public:
  using Self = Mesh;
  Ref<core::base::Geometry> geometry;
  PROPERTY(Ref<materials::MaterialBase>, material);  // the first material, if there are several; setting replaces all
  Ref<animators::AnimatorBase> animator;             // null if the mesh isn't animated

  virtual Ref<materials::MaterialBase> set_material(const Ref<materials::MaterialBase>& value);
  String get_assetType() override { return "mesh"_s; }
  void dispose() override;

  // One material for each submesh of the geometry; further submeshes use the last material.
  HIDDEN void setMaterials(const Array<Ref<materials::MaterialBase>>& each);
  HIDDEN Ref<materials::MaterialBase> materialOf(int shape);

 private:
  Array<Ref<materials::MaterialBase>> materials_;
};

}  // namespace away3d::entities
