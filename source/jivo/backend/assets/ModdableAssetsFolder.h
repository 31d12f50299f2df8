#pragma once

#include "jivo/backend/assets/ModsFolderLibrary.h"

namespace jivo::backend::assets {

// Folder whose files override the files of another library: ids without "assets/" are looked up in the folder, then in
// oldLibrary.
class ModdableAssetsFolder : public ModsFolderLibrary {
 public:
  Ref<lime::utils::AssetLibrary> oldLibrary;

  void construct(const String& folderPath, const String& libName, const Ref<lime::utils::AssetLibrary>& oldLibrary);
  bool exists(const String& id, const String& type = nullptr) override;
  Value getAsset(const String& id, const String& type) override;
  bool __parseAsset(const String& asset) override;
};

}  // namespace jivo::backend::assets
