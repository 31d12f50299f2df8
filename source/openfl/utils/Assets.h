// Loads assets by id, for the game and for mods: bitmaps, sounds, fonts, text and bytes.
//
// An id is a path such as "assets/images/a.png", or "library:path" for one library's copy. Bitmaps, fonts and sounds
// are cached by id, in a cache that the engine and mods may replace. A missing asset gives null and a line in the log;
// it never throws.
#pragma once

#include "lime/app/Future.h"
#include "openfl/events/EventDispatcher.h"
#include "openfl/utils/AssetLibrary.h"
#include "openfl/utils/ByteArray.h"
#include "openfl/utils/IAssetCache.h"

namespace openfl::utils {

class Assets : public Object {
 public:
  static inline Ref<IAssetCache> cache;
  static Ref<events::EventDispatcher> dispatcher;
  static Map<String, Ref<AssetLibrary>> libraryBindings;

  static bool exists(const String& id, const String& type = nullptr);
  static String getText(const String& id);
  static Ref<ByteArrayData> getBytes(const String& id);
  static String getPath(const String& id);
  // With allowGpuOnly, the bitmap may exist only as a texture on the GPU, if the player's settings allow that.
  static Ref<display::BitmapData> getBitmapData(const String& id, bool useCache = true, bool allowGpuOnly = true);
  static Ref<text::Font> getFont(const String& id, bool useCache = true);  // an empty font if it is missing, never null
  static Ref<media::Sound> getSound(const String& id, bool useCache = true);
  // Music is streamed while it plays. Returns an empty sound if the asset is missing.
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

  // Listeners for "change" are called when a library was replaced, or has reported that its assets have changed.
  static void addEventListener(const String& type, const Function& listener, bool useCapture = false, int priority = 0,
                               bool useWeakReference = false);
  static void removeEventListener(const String& type, const Function& listener, bool useCapture = false);
  static bool hasEventListener(const String& type);
  static bool dispatchEvent(events::Event* event);
  static void LimeAssets_onChange();

  // Binds classes of sprites to symbols of a library.
  static void registerBinding(const String& className, const Ref<AssetLibrary>& library);
  static void unregisterBinding(const String& className, const Ref<AssetLibrary>& library);
  static void initBinding(const String& className, const Value& method = {});
  static Class* resolveClass(const String& name);
  static Enum* resolveEnum(const String& name);

  // Creates an empty bitmap for pixels that shall exist only on the GPU, or returns null to keep them in memory. Set by
  // the game.
  HIDDEN static inline Ref<display::BitmapData> (*makeGpuOnly)() = nullptr;

 private:
  static Ref<display::BitmapData> bitmapFrom(const Ref<lime::graphics::Image>& image, bool allowGpuOnly);
};

}  // namespace openfl::utils
