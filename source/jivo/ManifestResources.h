#pragma once

#include "lime/utils/AssetLibrary.h"

namespace jivo {

// Fonts and asset libraries that exist before the game's files and mods are mounted.
class ManifestResources : public Object {
 public:
  static inline Array<Ref<lime::utils::AssetLibrary>> preloadLibraries;
  static inline Array<String> preloadLibraryNames;
  static inline String rootPath;

  static void init(const Record& config);
};

}  // namespace jivo
