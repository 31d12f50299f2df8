#pragma once

#include "lime/utils/AssetLibrary.h"

namespace jivo {

// The asset libraries that are there before the engine's own.
class ManifestResources : public Object {
 public:
  static inline Array<Ref<lime::utils::AssetLibrary>> preloadLibraries;
  static inline Array<String> preloadLibraryNames;
  static inline String rootPath;

  static void init(const Record& config);
};

}  // namespace jivo
