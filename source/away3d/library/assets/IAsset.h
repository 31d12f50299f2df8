#pragma once

#include "runtime/runtime.h"

namespace away3d::library::assets {

// Part of a loaded model. Its assetType is "mesh", "light", "material" and so on.
class IAsset : public Object {
 public:
  using Self = IAsset;
  String name;
  PROPERTY_READER(String, assetType);

  void construct() {}
  virtual String get_assetType() { return nullptr; }
  virtual void dispose() {}
};

}  // namespace away3d::library::assets
