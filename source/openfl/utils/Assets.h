// Every asset that the game or a mod loads passes here: pictures, sounds, fonts, text and bytes by id.
//
// An id is a path such as "assets/images/a.png", or "library:path" for one library's copy. Pictures,
// fonts and sounds are kept by their id in a cache that the engine and mods may replace. What is missing
// is null and a line in the log, never an error.
#pragma once

#include "lime/app/Future.h"
#include "openfl/events/EventDispatcher.h"
#include "openfl/utils/AssetLibrary.h"
#include "openfl/utils/IAssetCache.h"

namespace openfl::utils {

class Assets : public Object {
 public:
  static inline Ref<IAssetCache> cache;
  static Ref<events::EventDispatcher> dispatcher;
  static Map<String, Ref<AssetLibrary>> libraryBindings;

  static bool exists(const String& id, const String& type = nullptr);
  static String getText(const String& id);
  static Ref<Bytes> getBytes(const String& id);
  static String getPath(const String& id);
  // With allowGpuOnly the picture may exist on the graphics card alone, if the player's settings say so.
  static Ref<display::BitmapData> getBitmapData(const String& id, bool useCache = true, bool allowGpuOnly = true);
  static Ref<text::Font> getFont(const String& id, bool useCache = true);  // an empty one, never null
  static Ref<media::Sound> getSound(const String& id, bool useCache = true);
  // Streamed while it plays; an empty sound when it is missing.
  static Ref<media::Sound> getMusic(const String& id, bool useCache = true);
  static Ref<display::MovieClip> getMovieClip(const String& id);

  static Ref<lime::utils::AssetLibrary> getLibrary(const String& name);
  static bool hasLibrary(const String& name);
  static void registerLibrary(const String& name, const Ref<lime::utils::AssetLibrary>& library);
  static void unloadLibrary(const String& name);
  static Array<String> list(const String& type = nullptr);
  static bool isLocal(const String& id, const String& type = nullptr, bool useCache = true);
  static bool isValidBitmapData(const Ref<display::BitmapData>& bitmapData);
  static bool isValidSound(const Ref<media::Sound>&) { return true; }

  static Ref<lime::app::Future> loadBitmapData(const String& id, Null<bool> useCache = true);
  static Ref<lime::app::Future> loadBytes(const String& id);
  static Ref<lime::app::Future> loadFont(const String& id, Null<bool> useCache = true);
  static Ref<lime::app::Future> loadLibrary(const String& name);
  static Ref<lime::app::Future> loadMovieClip(const String& id);
  static Ref<lime::app::Future> loadMusic(const String& id, Null<bool> useCache = true);
  static Ref<lime::app::Future> loadSound(const String& id, Null<bool> useCache = true);
  static Ref<lime::app::Future> loadText(const String& id);

  // "change": a library was replaced or says that its assets did.
  static void addEventListener(const String& type, const Function& listener, bool useCapture = false, int priority = 0,
                               bool useWeakReference = false);
  static void removeEventListener(const String& type, const Function& listener, bool useCapture = false);
  static bool hasEventListener(const String& type);
  static bool dispatchEvent(events::Event* event);
  static void LimeAssets_onChange();

  // Sprites whose class stands for a symbol of a library.
  static void registerBinding(const String& className, const Ref<AssetLibrary>& library);
  static void unregisterBinding(const String& className, const Ref<AssetLibrary>& library);
  static void initBinding(const String& className, const Value& method = {});
  static Class* resolveClass(const String& name);
  static Enum* resolveEnum(const String& name);

  // Makes the empty picture for pixels that go to the graphics card only; null where they shall stay.
  HIDDEN static inline Ref<display::BitmapData> (*makeGpuOnly)() = nullptr;

 private:
  static Ref<display::BitmapData> bitmapFrom(const Ref<lime::graphics::Image>& image, bool allowGpuOnly);
};

}  // namespace openfl::utils
