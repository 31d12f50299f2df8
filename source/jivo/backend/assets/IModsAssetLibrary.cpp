#include "jivo/backend/assets/IModsAssetLibrary.h"

#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/ModsFolder.h"

namespace jivo::backend::assets {

bool IModsAssetLibrary::__parseAsset(const String& asset) {
  if (!asset.view().starts_with(prefix.view())) return false;
  std::string_view path = asset.view().substr(prefix.view().size());
  if (ModsFolder::useLibFile) {
    AssetPathParts parts(path);
    if (parts.isLibFile()) {
      // An id without an extension names no file. Paths::script() returns such an id if there is no script.
      if (parts.extension.empty() || parts.name.substr(4) != modName.view()) return false;
      _parsedAsset = parts.libFile();
      return true;
    }
  }
  _parsedAsset = path;
  return true;
}

Ref<IModsAssetLibrary> IModsAssetLibrary::resolve(const Ref<lime::utils::AssetLibrary>& library) {
  Ref<lime::utils::AssetLibrary> inner = library && library->__proxy ? library->__proxy.get() : library;
  return inner.as<IModsAssetLibrary>();
}

}  // namespace jivo::backend::assets
