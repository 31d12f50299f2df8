/*
 * Lays a folder over an existing library by trying the folder first and falling back to the old
 * library for ids without "assets/".
 */
#include "jivo/backend/assets/ModdableAssetsFolder.h"

#include "runtime/Trace.h"

namespace jivo::backend::assets {

void ModdableAssetsFolder::construct(const String& folderPath, const String& libName,
                                     const Ref<lime::utils::AssetLibrary>& oldLibrary) {
  // Sets a prefix with the library name in it, but __parseAsset() below doesn't use that prefix.
  ModsFolderLibrary::construct(folderPath, libName);
  this->oldLibrary = oldLibrary;
  // Calls through oldLibrary, so it must not be null.
  trace(oldLibrary->getClass()->name());
}

bool ModdableAssetsFolder::__parseAsset(const String& asset) {
  if (!asset.view().starts_with("assets/")) return false;
  // 7 is the length of "assets/".
  _parsedAsset = asset.view().substr(7);
  return true;
}

bool ModdableAssetsFolder::exists(const String& id, const String& type) {
  if (id.view().starts_with("assets/")) return ModsFolderLibrary::exists(id, type);
  // The prefixed id takes the branch above, so the recursion stops there. The old library gets the
  // id unprefixed.
  return exists("assets/"_s + id, type) || oldLibrary->exists(id, type);
}

Value ModdableAssetsFolder::getAsset(const String& id, const String& type) {
  if (id.view().starts_with("assets/")) return ModsFolderLibrary::getAsset(id, type);
  Value asset = getAsset("assets/"_s + id, type);
  return asset.isNull() ? oldLibrary->getAsset(id, type) : asset;
}

}  // namespace jivo::backend::assets
