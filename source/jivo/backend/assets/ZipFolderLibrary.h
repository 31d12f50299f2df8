// Asset library of a zipped mod. The list of entries is read once; each request reads and decompresses one entry.
// Nothing is unpacked to disk.
#pragma once

#include <map>
#include <string>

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
  Map<String, Record> assets = Map<String, Record>::make();  // entries of the zip file, by name in lower case

  void construct(const String& zipPath, const String& libName, const String& modName = nullptr);

  bool exists(const String& id, const String& type = nullptr) override;
  Ref<lime::media::AudioBuffer> getAudioBuffer(const String& id) override;
  Ref<Bytes> getBytes(const String& id) override;
  Ref<lime::text::Font> getFont(const String& id) override;
  Ref<lime::graphics::Image> getImage(const String& id) override;
  String getPath(const String& id) override;

  bool __parseAsset(const String& asset) override;
  // Whether "cache" has an entry for the asset. The key is "libName:asset" if isLocal is true, else "asset";
  // ModsFolderLibrary uses the two keys the other way round.
  bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) override;
  String getAssetPath() override;
  Array<String> getFiles(const String& folder) override { return namesIn(folder, &Folder::files); }
  Array<String> getFolders(const String& folder) override { return namesIn(folder, &Folder::folders); }
  Ref<Bytes> unzip(const Record& entry);

 private:
  // Names in a folder. Key: name in lower case; value: name as spelled in the zip file. Lower-case keys sort the names
  // like a folder on disk.
  using Names = std::map<std::string, std::string>;
  struct Folder {
    Names files, folders;
  };
  std::map<std::string, Folder> folders_;  // by path in lower case, with a slash at the end

  void addToFolders(const std::string& path);
  Array<String> namesIn(const String& folder, Names Folder::* kind);
};

}  // namespace jivo::backend::assets
