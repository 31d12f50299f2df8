// Loads assets by id. This class reads the files that a manifest lists; the libraries of mods derive from it.
#pragma once

#include "lime/app/Future.h"
#include "lime/graphics/Image.h"
#include "lime/media/AudioBuffer.h"
#include "lime/text/Font.h"
#include "lime/utils/AssetManifest.h"
#include "lime/utils/AssetType.h"

namespace lime::utils {

class AssetLibrary : public Object {
 public:
  using Self = AssetLibrary;
  Ref<app::Event> onChange = make<app::Event>();
  Map<String, String> paths = Map<String, String>::make();
  Map<String, String> types = Map<String, String>::make();
  PROPERTY(Ref<AssetLibrary>, __proxy);  // if set, all calls are forwarded to it

  void construct() {}
  static Ref<AssetLibrary> fromManifest(const Ref<AssetManifest>& manifest);
  static Ref<AssetLibrary> fromFile(const String& path, const String& rootPath = {});

  virtual bool exists(const String& id, const String& type = {});
  // Returns Bytes, Font, Image, AudioBuffer or String, depending on the type; null if the asset is missing.
  virtual Value getAsset(const String& id, const String& type);
  virtual Ref<media::AudioBuffer> getAudioBuffer(const String& id);
  virtual Ref<::Bytes> getBytes(const String& id);
  virtual Ref<text::Font> getFont(const String& id);
  virtual Ref<graphics::Image> getImage(const String& id);
  virtual String getPath(const String& id);
  virtual String getText(const String& id);
  virtual bool isLocal(const String& id, const String& type = {});  // whether it can be loaded synchronously
  virtual Array<String> list(const String& type = {});
  HIDDEN virtual Array<String> namesIn(const String& folder);  // names of the assets directly in the folder
  virtual Ref<app::Future> load();                             // the result is the library itself
  virtual Ref<app::Future> loadAsset(const String& id, const String& type);
  virtual Ref<app::Future> loadAudioBuffer(const String& id) { return loadAsset(id, AssetType::SOUND); }
  virtual Ref<app::Future> loadBytes(const String& id) { return loadAsset(id, AssetType::BINARY); }
  virtual Ref<app::Future> loadFont(const String& id) { return loadAsset(id, AssetType::FONT); }
  virtual Ref<app::Future> loadImage(const String& id) { return loadAsset(id, AssetType::IMAGE); }
  virtual Ref<app::Future> loadText(const String& id) { return loadAsset(id, AssetType::TEXT); }
  virtual void unload();  // frees cached data; the library stays usable

  virtual Ref<AssetLibrary> set___proxy(const Ref<AssetLibrary>& value);
  HIDDEN bool resolvesTo(const AssetLibrary* other) const;  // whether this is "other", or forwards to it
};

}  // namespace lime::utils
