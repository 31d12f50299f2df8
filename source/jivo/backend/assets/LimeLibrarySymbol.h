#pragma once

#include "lime/utils/Assets.h"

namespace jivo::backend::assets {

// Splits an asset id into the library and the asset's name in it.
class LimeLibrarySymbol : public Object {
 public:
  Ref<lime::utils::AssetLibrary> library;  // null if no library has this name
  String libraryName;
  String symbolName;

  void construct(const String& id) {
    std::tie(libraryName, symbolName) = lime::utils::Assets::split(id);
    library = lime::utils::Assets::getLibrary(libraryName);
  }
  bool exists(const String& type = nullptr) { return library && library->exists(symbolName, type); }
  bool isLocal(const String& type = nullptr) { return library && library->isLocal(symbolName, type); }
};

}  // namespace jivo::backend::assets
