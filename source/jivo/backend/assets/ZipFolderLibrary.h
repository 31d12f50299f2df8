// Assets straight from a mod's archive. Its directory is read once; each request reads and inflates one
// entry. Nothing is unpacked to disk.
#pragma once

#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace jivo::backend::utils {
class SysZip;
}

namespace jivo::backend::assets {

class ZipFolderLibrary : public IModsAssetLibrary {
 public:
  String zipPath;
  bool useImageCache = false;
  Ref<utils::SysZip> zip;
  Map<String, Record> assets = Map<String, Record>::make();  // entries by their names in lower case

  void construct(const String& zipPath, const String& libName, const String& modName = nullptr);

  bool exists(const String& id, const String& type = nullptr) override;
  Ref<lime::media::AudioBuffer> getAudioBuffer(const String& id) override;
  Ref<Bytes> getBytes(const String& id) override;
  Ref<lime::text::Font> getFont(const String& id) override;
  Ref<lime::graphics::Image> getImage(const String& id) override;
  String getPath(const String& id) override;

  bool __parseAsset(const String& asset) override;
  // Here isLocal asks for the entry under the library's name.
  bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) override;
  String getAssetPath() override;
  Array<String> getFiles(const String& folder) override { return namesIn(folder, false); }
  Array<String> getFolders(const String& folder) override { return namesIn(folder, true); }
  Ref<Bytes> unzip(const Record& entry);

 private:
  Array<String> namesIn(const String& folder, bool folders);
};

}  // namespace jivo::backend::assets
