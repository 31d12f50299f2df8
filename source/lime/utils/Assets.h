// The registry of asset libraries. An id "library:path" names its library; other ids belong to "default".
#pragma once

#include "lime/utils/AssetLibrary.h"

namespace lime::utils {

class AssetCache : public Object {
 public:
  bool enabled = true;
  Map<String, Ref<media::AudioBuffer>> audio = Map<String, Ref<media::AudioBuffer>>::make();
  Map<String, Ref<text::Font>> font = Map<String, Ref<text::Font>>::make();
  Map<String, Ref<graphics::Image>> image = Map<String, Ref<graphics::Image>>::make();

  void construct() {}
  void clear(const String& prefix = {});  // removes the assets whose ids begin with "prefix"
};

class Assets : public Object {
 public:
  static inline Ref<AssetCache> cache;
  static inline Map<String, String> libraryPaths;  // library name -> path of its manifest, for loadLibrary()
  static inline Ref<app::Event> onChange;          // a registered library changed

  // If the asset is missing, logs one line and returns null.
  static Value getAsset(const String& id, const String& type, bool useCache);
  static Ref<media::AudioBuffer> getAudioBuffer(const String& id, bool useCache = true);
  static Ref<::Bytes> getBytes(const String& id);
  static Ref<text::Font> getFont(const String& id, bool useCache = true);
  static Ref<graphics::Image> getImage(const String& id, bool useCache = true);
  static String getPath(const String& id);
  static String getText(const String& id);

  static bool exists(const String& id, const String& type = {});
  static bool isLocal(const String& id, const String& type = {}, bool useCache = true);
  static Array<String> list(const String& type = {});

  static Ref<app::Future> loadAsset(const String& id, const String& type, bool useCache);
  static Ref<app::Future> loadAudioBuffer(const String& id, bool useCache = true);
  static Ref<app::Future> loadBytes(const String& id);
  static Ref<app::Future> loadFont(const String& id, bool useCache = true);
  static Ref<app::Future> loadImage(const String& id, bool useCache = true);
  static Ref<app::Future> loadText(const String& id);

  // Splits an id into the name of its library ("" if it has none) and the rest. A colon after a slash belongs to the
  // path: a song may be called "Re:Zero".
  HIDDEN static std::pair<String, String> split(const String& id);
  static Ref<AssetLibrary> getLibrary(const String& name = {});
  static bool hasLibrary(const String& name);
  static Ref<app::Future> loadLibrary(const String& name);
  static void registerLibrary(const String& name, const Ref<AssetLibrary>& library);
  static void unloadLibrary(const String& name);

  // Called by Application: the registry exists as long as the application.
  HIDDEN static void start();
  HIDDEN static void stop();

 private:
  static inline Map<String, Ref<AssetLibrary>> libraries_;
  static inline Function changed_;
};

}  // namespace lime::utils
