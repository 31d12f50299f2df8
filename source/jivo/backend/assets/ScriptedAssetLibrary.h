// Folder whose assets a script can provide, hide or redirect to other files. Each method first calls the script's
// function of the same name; if that returns null, the asset is looked up in the folder.
#pragma once

#include "jivo/backend/assets/ModsFolderLibrary.h"

namespace jivo::backend::scripting {
class Script;
}

namespace jivo::backend::assets {

class ScriptedAssetLibrary : public ModsFolderLibrary {
 public:
  Ref<scripting::Script> script;
  String scriptName;
  // Sentinel, called NULL in scripts. If a script's function returns it, the asset doesn't exist, and isn't looked up
  // in the folder.
  static inline Value nullValue = Record::make();

  void construct(const String& scriptName, const Array<Value>& args = nullptr, const String& folderPath = "./assets/",
                 const String& libName = "assets", const String& modName = nullptr);

  bool exists(const String& asset, const String& type = nullptr) override;
  Ref<lime::media::AudioBuffer> getAudioBuffer(const String& asset) override;
  Ref<Bytes> getBytes(const String& asset) override;
  Ref<lime::text::Font> getFont(const String& asset) override;
  Ref<lime::graphics::Image> getImage(const String& asset) override;
  String getPath(const String& asset) override;
  Array<String> list(const String& type = nullptr) override;
  Null<double> getEditedTime(const String& asset) override;
  Array<String> __getFiles(const String& folder, bool folders = false) override;
  String getAssetPath() override;
  bool __isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal = false) override;
  bool __parseAsset(const String& asset) override;

 private:
  template <class T, class Otherwise>
  T ask(const char* function, const Array<Value>& arguments, Otherwise otherwise);
};

}  // namespace jivo::backend::assets
