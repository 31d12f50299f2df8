// Asset library with the files of one mod. It handles only ids that begin with its prefix.
//
// The file name "LIB_Name.ext" selects one mod's copy of a file: "data/global/LIB_Pack.hx" is "data/global.hx" of the
// mod Pack. This is how the scripts of all mods are loaded; "data/global.hx" would always select the first mod's copy.
#pragma once

#include "lime/utils/AssetLibrary.h"

namespace jivo::backend::assets {

class IModsAssetLibrary : public lime::utils::AssetLibrary {
 public:
  String prefix;
  String modName;
  String libName;
  String _parsedAsset;  // path inside the library, set by __parseAsset

  virtual String getAssetPath() = 0;  // full path of _parsedAsset
  // Whether "cache" contains an object for the asset that is up to date with the file.
  virtual bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) = 0;
  virtual bool __parseAsset(const String& asset);
  virtual Array<String> getFiles(const String& folder) = 0;  // file names, without the folder
  virtual Array<String> getFolders(const String& folder) = 0;

  // Resolves a handle (see AssetLibrary::__proxy). Null if it isn't the library of a mod.
  HIDDEN static Ref<IModsAssetLibrary> resolve(const Ref<lime::utils::AssetLibrary>& library);
};

}  // namespace jivo::backend::assets
