#pragma once

#include "away3d/library/assets/IAsset.h"

namespace flx3d {

// Reports how many 3D views exist and may exist. The number is limited, because each view needs one of the stage's
// slots.
class Flx3DUtil : public Object {
 public:
  static int getTotal3D();
  static int getUsed3D();
  static bool is3DAvailable();
  // Returns null, so that "mesh = Flx3DUtil.dispose(mesh)" also clears the variable.
  static Ref<away3d::library::assets::IAsset> dispose(OPTIONAL away3d::library::assets::IAsset* asset);
};

}  // namespace flx3d
