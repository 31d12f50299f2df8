/*
 * Keeps a mesh's list of materials and its single material property in step, whichever of the two
 * is set.
 */
#include "away3d/entities/Mesh.h"

#include <algorithm>

namespace away3d::entities {

using materials::MaterialBase;

Ref<MaterialBase> Mesh::set_material(const Ref<MaterialBase>& value) {
  // Otherwise materialOf() would still return the old list's materials.
  materials_ = nullptr;
  return material.value = value;
}

void Mesh::setMaterials(const Array<Ref<MaterialBase>>& each) {
  materials_ = each;
  material.value = each.length() > 0 ? each[0] : Ref<MaterialBase>();
}

Ref<MaterialBase> Mesh::materialOf(int shape) {
  if (!materials_ || materials_.length() == 0) return material.value;
  // With two materials, shapes 0, 1 and 2 get materials 0, 1 and 1.
  return materials_[std::min(shape, materials_.length() - 1)];
}

void Mesh::dispose() {
  ObjectContainer3D::dispose();
  geometry = nullptr;
  animator = nullptr;
  setMaterials(Array<Ref<MaterialBase>>::make());
}

}  // namespace away3d::entities
