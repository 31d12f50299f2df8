// A library over the files of one mod. It answers asset paths that begin with its prefix.
//
// A file name "LIB_Name.ext" asks one mod for its copy of a file: "data/global/LIB_Pack.hx" is
// "data/global.hx" of the mod Pack, and no other mod has it. So scripts of all mods are loaded side by
// side where otherwise the first would hide the rest.
#pragma once

#include "lime/utils/AssetLibrary.h"

namespace jivo::backend::assets {

class IModsAssetLibrary : public lime::utils::AssetLibrary {
 public:
  String prefix;
  String modName;
  String libName;
  String _parsedAsset;  // path inside the library of the asset that __parseAsset accepted last

  virtual String getAssetPath() = 0;  // where that asset lies
  // Whether an object that a cache keeps for an asset still shows what the file holds.
  virtual bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) = 0;
  virtual bool __parseAsset(const String& asset);
  virtual Array<String> getFiles(const String& folder) = 0;  // names only
  virtual Array<String> getFolders(const String& folder) = 0;

  // The library behind a handle, and the mod library it is, if it is one.
  HIDDEN static Ref<IModsAssetLibrary> of(const Ref<lime::utils::AssetLibrary>& library);
};

}  // namespace jivo::backend::assets
