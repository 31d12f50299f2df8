// Assets from a folder on disk: the game's own, or a mod's. Every request reads the file, so that a
// modder sees at once what was saved.
#pragma once

#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace jivo::backend::assets {

class ModsFolderLibrary : public IModsAssetLibrary {
 public:
  String folderPath;
  bool useImageCache = true;
  // When the file was changed that was read last, in milliseconds since 1970, by asset path.
  Map<String, double> editedTimes = Map<String, double>::make();

  void construct(const String& folderPath, const String& libName, const String& modName = nullptr);

  bool exists(const String& asset, const String& type = nullptr) override;
  Ref<lime::media::AudioBuffer> getAudioBuffer(const String& id) override;
  Ref<Bytes> getBytes(const String& id) override;
  Ref<lime::text::Font> getFont(const String& id) override;
  Ref<lime::graphics::Image> getImage(const String& id) override;
  String getPath(const String& id) override;

  virtual Null<double> getEditedTime(const String& asset);
  virtual Array<String> __getFiles(const String& folder, bool folders = false);
  String getAssetPath() override { return folderPath + "/"_s + _parsedAsset; }
  bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) override;
  Array<String> getFiles(const String& folder) override { return __getFiles(folder, false); }
  Array<String> getFolders(const String& folder) override { return __getFiles(folder, true); }

 private:
  // The file to read, with its time noted; null when there is none.
  String fileFor(const String& asset, const char* type);
};

}  // namespace jivo::backend::assets
