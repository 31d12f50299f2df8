// Asset library of a folder on disk: the game's own, or a mod's. Every request reads the file again, so that mod
// authors see their changes at once.
#pragma once

#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace jivo::backend::assets {

class ModsFolderLibrary : public IModsAssetLibrary {
 public:
  String folderPath;
  bool useImageCache = true;
  // Modification time of each asset's file when it was last read, in milliseconds since 1970.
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
  // Returns the path of the file and records its modification time. Null if there is no such file.
  String fileFor(const String& asset, const char* type);
};

}  // namespace jivo::backend::assets
