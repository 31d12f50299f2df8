#pragma once

#include "lime/utils/AssetLibrary.h"

namespace jivo::backend::assets {

// A script's path and the library that it comes from.
class ScriptPathInfo : public Object {
 public:
  String file;
  Ref<lime::utils::AssetLibrary> library;

  void construct(const String& file, const Ref<lime::utils::AssetLibrary>& library) {
    this->file = file;
    this->library = library;
  }
};

}  // namespace jivo::backend::assets
