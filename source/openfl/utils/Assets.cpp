/*
 * Turns what LimeAssets finds into openfl objects and keeps bitmaps, fonts and sounds in the
 * replaceable cache. The get methods return their result directly; the load methods return a
 * Future, and where a conversion is needed, following runs it once lime's load completes. Movie
 * clips need this namespace's AssetLibrary, so loadLibrary wraps other libraries and registers the
 * wrapper. The cache must be set before a lookup that wants caching, because its enabled flag is
 * read without a null check. The dispatcher passes on lime's change signal, and the bindings
 * connect sprite class names with libraries.
 */
#include "openfl/utils/Assets.h"

#include "lime/media/AudioBuffer.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "lime/utils/Assets.h"
#include "lime/utils/Log.h"
#include "openfl/display/MovieClip.h"
#include "openfl/utils/AssetCache.h"
#include "runtime/Reflect.h"

namespace openfl::utils {
namespace {

using LimeAssets = lime::utils::Assets;
using lime::app::Future;
using lime::app::Promise;
using lime::graphics::Image;
using lime::media::AudioBuffer;

const char* const kName = "openfl.utils.Assets";

// Puts the id in quotes between two texts: "Could not read ", a.ogg and ": " give Could not read
// "a.ogg": with the trailing space.
String quoted(const char* before, const String& id, const char* after = "") {
  return String(before) + "\""_s + id + "\""_s + after;
}

// Returns a Future with the converted result of "load": take(value) returns the new result, or throws the error
// message.
template <class Take>
Ref<Future> following(const Ref<Future>& load, Take take) {
  // The callbacks below share this promise, and their captured references keep it alive until the
  // load has finished.
  Ref<Promise> promise = make<Promise>();
  load->onComplete([promise, take](const Value& value) {
    try {
      promise->complete(take(value));
    } catch (...) {
      // Whatever take throws becomes the error of the returned Future, so the loaders below report
      // a missing asset simply by throwing a message.
      promise->error(currentErrorValue());
    }
  });
  load->onError([promise](const Value& error) { promise->error(error); });
  load->onProgress([promise](int loaded, int total) { promise->progress(loaded, total); });
  return promise->future;
}

// Gives an empty font when nothing was loaded, which is why getFont and loadFont never hand out
// null.
Ref<text::Font> fontFrom(const Ref<lime::text::Font>& loaded) {
  Ref<text::Font> font = make<text::Font>();
  if (loaded) font->__fromLimeFont(loaded);
  return font;
}

}  // namespace

Ref<events::EventDispatcher> Assets::dispatcher = make<events::EventDispatcher>();
Map<String, Ref<AssetLibrary>> Assets::libraryBindings = Map<String, Ref<AssetLibrary>>::make();

bool Assets::exists(const String& id, const String& type) { return LimeAssets::exists(id, type); }
String Assets::getText(const String& id) { return LimeAssets::getText(id); }
Ref<ByteArrayData> Assets::getBytes(const String& id) { return ByteArray::fromBytes(LimeAssets::getBytes(id)); }
String Assets::getPath(const String& id) { return LimeAssets::getPath(id); }

Ref<display::BitmapData> Assets::bitmapFrom(const Ref<Image>& image, bool allowGpuOnly) {
  // The hook may be unset, and when set it may still return null to decline. Both cases fall
  // through to an ordinary bitmap.
  if (allowGpuOnly && makeGpuOnly)
    if (Ref<display::BitmapData> bitmap = makeGpuOnly()) {
      bitmap->__fromImage(image);
      return bitmap;
    }
  return display::BitmapData::fromImage(image);
}

Ref<display::BitmapData> Assets::getBitmapData(const String& id, bool useCache, bool allowGpuOnly) {
  bool cached = useCache && cache->enabled;
  if (cached && cache->hasBitmapData(id)) {
    Ref<display::BitmapData> bitmap = cache->getBitmapData(id);
    // A cached bitmap is skipped if it has no image, or if the caller needs readable pixels and it
    // has none. The image is then loaded again and the new bitmap replaces the cached one.
    if (isValidBitmapData(bitmap) && (allowGpuOnly || bitmap->readable)) return bitmap;
  }
  Ref<Image> image = LimeAssets::getImage(id, false);
  if (!image) return nullptr;
  Ref<display::BitmapData> bitmap = bitmapFrom(image, allowGpuOnly);
  if (cached) cache->setBitmapData(id, bitmap);
  return bitmap;
}

Ref<text::Font> Assets::getFont(const String& id, bool useCache) {
  bool cached = useCache && cache->enabled;
  if (cached && cache->hasFont(id)) return cache->getFont(id);
  Ref<lime::text::Font> loaded = LimeAssets::getFont(id, false);
  Ref<text::Font> font = fontFrom(loaded);
  if (loaded && cached) cache->setFont(id, font);
  return font;
}

Ref<media::Sound> Assets::getSound(const String& id, bool useCache) {
  bool cached = useCache && cache->enabled;
  if (cached && cache->hasSound(id)) return cache->getSound(id);
  Ref<AudioBuffer> buffer = LimeAssets::getAudioBuffer(id, false);
  if (!buffer) return nullptr;
  Ref<media::Sound> sound = media::Sound::fromAudioBuffer(buffer);
  if (cached) cache->setSound(id, sound);
  return sound;
}

// Chooses between three sources: a Vorbis file opened from its path, a Vorbis file in memory for
// paths that start with "[ZIP]", and a fully decoded buffer if neither gave a file. The second
// parameter is ignored, and the sound cache is neither read nor filled.
Ref<media::Sound> Assets::getMusic(const String& id, bool) {
  using lime::media::vorbis::VorbisFile;
  String path = getPath(id);
  Ref<VorbisFile> file;
  if (path && !path.view().starts_with("[ZIP]"))
    file = VorbisFile::fromFile(path);
  else if (path)
    try {  // music in a zipped mod isn't a file on disk, so it is read into memory
      file = VorbisFile::fromBytes(getBytes(id));
    } catch (...) {  // only logged: damaged sounds stay silent
      lime::utils::Log::error(quoted("Could not read ", id, ": ") + currentErrorText(), kName);
    }
  // Formats other than Ogg Vorbis are decoded completely, which also logs what is wrong with a damaged file.
  return media::Sound::fromAudioBuffer(file   ? AudioBuffer::fromVorbisFile(file)
                                       : path ? LimeAssets::getAudioBuffer(id, false)
                                              : nullptr);
}

Ref<display::MovieClip> Assets::getMovieClip(const String& id) {
  // Splits an id such as "library:path" into the library's name and the asset's id within it.
  auto [name, symbol] = LimeAssets::split(id);
  Ref<lime::utils::AssetLibrary> found = getLibrary(name);
  if (!found) {
    lime::utils::Log::error(quoted("There is no asset library named ", name), kName);
    return nullptr;
  }
  // Only this namespace's AssetLibrary knows movie clips. A plain lime library fails this cast and
  // is reported in the same way as an unknown id.
  auto library = found.as<AssetLibrary>();
  if (!library || !library->exists(symbol, "MOVIE_CLIP"))
    lime::utils::Log::error(quoted("There is no MovieClip asset with an ID of ", id), kName);
  else if (!library->isLocal(symbol, "MOVIE_CLIP"))
    lime::utils::Log::error(quoted("MovieClip asset ", id, " exists, but only asynchronously"), kName);
  else
    return library->getMovieClip(symbol);
  return nullptr;
}

Ref<lime::utils::AssetLibrary> Assets::getLibrary(const String& name) { return LimeAssets::getLibrary(name); }
bool Assets::hasLibrary(const String& name) { return LimeAssets::hasLibrary(name); }
void Assets::registerLibrary(const String& name, const Ref<lime::utils::AssetLibrary>& library) {
  LimeAssets::registerLibrary(name, library);
}
void Assets::unloadLibrary(const String& name) { LimeAssets::unloadLibrary(name); }
Array<String> Assets::list(const String& type) { return LimeAssets::list(type); }

// Asks the cache first, then the library. Without a type, a cached entry of any kind is enough.
// Music shares the sound map, so "MUSIC" is true for an id that was cached by getSound, without
// asking a library.
bool Assets::isLocal(const String& id, const String& type, bool useCache) {
  if (useCache && cache->enabled) {
    if ((!type || type == "IMAGE") && cache->hasBitmapData(id)) return true;
    if ((!type || type == "FONT") && cache->hasFont(id)) return true;
    if ((!type || type == "SOUND" || type == "MUSIC") && cache->hasSound(id)) return true;
  }
  auto [name, symbol] = LimeAssets::split(id);
  Ref<lime::utils::AssetLibrary> library = getLibrary(name);
  return library && library->isLocal(symbol, type);
}

bool Assets::isValidBitmapData(const Ref<display::BitmapData>& bitmap) { return bitmap && bitmap->image; }

Ref<Future> Assets::loadBitmapData(const String& id, Null<bool> useCache) {
  // A null useCache counts as true. The decision is made now and captured, so changing the enabled
  // flag during the load has no effect on this request.
  bool cached = useCache.value_or(true) && cache->enabled;
  if (cached && cache->hasBitmapData(id)) {
    Ref<display::BitmapData> bitmap = cache->getBitmapData(id);
    // Unlike getBitmapData, this accepts a cached bitmap whose pixels can't be read, because new
    // bitmaps made below may exist only on the GPU as well.
    if (isValidBitmapData(bitmap)) return Future::withValue(bitmap);
  }
  return following(LimeAssets::loadImage(id, false), [id, cached](const Value& value) {
    auto image = value.to<Ref<Image>>();
    if (!image) throwValue(quoted("[Assets] Could not load Image ", id));
    Ref<display::BitmapData> bitmap = bitmapFrom(image, true);
    if (cached) cache->setBitmapData(id, bitmap);
    return Value(bitmap);
  });
}

Ref<Future> Assets::loadBytes(const String& id) {
  return following(LimeAssets::loadBytes(id),
                   [](const Value& value) { return Value(ByteArray::fromBytes(value.to<Ref<Bytes>>())); });
}

Ref<Future> Assets::loadFont(const String& id, Null<bool> useCache) {
  bool cached = useCache.value_or(true) && cache->enabled;
  if (cached && cache->hasFont(id)) return Future::withValue(cache->getFont(id));
  return following(LimeAssets::loadFont(id), [id, cached](const Value& value) {
    auto loaded = value.to<Ref<lime::text::Font>>();
    Ref<text::Font> font = fontFrom(loaded);
    // As in getFont, an empty font is returned but not stored.
    if (loaded && cached) cache->setFont(id, font);
    return Value(font);
  });
}

Ref<Future> Assets::loadSound(const String& id, Null<bool> useCache) {
  bool cached = useCache.value_or(true);
  // This cache isn't searched first: each call asks lime, passes on the caching wish, and makes a
  // new Sound from the buffer. The enabled flag is read only when the buffer arrives.
  return following(LimeAssets::loadAudioBuffer(id, cached), [id, cached](const Value& value) {
    auto buffer = value.to<Ref<AudioBuffer>>();
    // Thrown inside following, so the caller's Future fails with this message.
    if (!buffer) throwValue(quoted("[Assets] Could not load Sound ", id));
    Ref<media::Sound> sound = media::Sound::fromAudioBuffer(buffer);
    if (cached && cache->enabled) cache->setSound(id, sound);
    return Value(sound);
  });
}

// Loads like any other sound, unlike getMusic, which opens a Vorbis file for streaming.
Ref<Future> Assets::loadMusic(const String& id, Null<bool> useCache) { return loadSound(id, useCache); }
Ref<Future> Assets::loadText(const String& id) { return LimeAssets::loadText(id); }

Ref<Future> Assets::loadLibrary(const String& name) {
  return following(LimeAssets::loadLibrary(name), [name](const Value& value) {
    auto loaded = value.to<Ref<lime::utils::AssetLibrary>>();
    // Null and libraries that already have the right type pass through unchanged; wrapping the
    // latter would only add another layer.
    if (!loaded || loaded.as<AssetLibrary>()) return value;
    Ref<AssetLibrary> wrapper = make<AssetLibrary>();
    wrapper->__proxy = loaded;
    // Registers the wrapper under the same name, so that getLibrary finds it from now on and the
    // casts in getMovieClip and loadMovieClip succeed.
    registerLibrary(name, wrapper);
    return Value(wrapper);
  });
}

// Reports problems through a failed Future instead of the log. There is no isLocal check as in
// getMovieClip, since the clip may arrive later.
Ref<Future> Assets::loadMovieClip(const String& id) {
  auto [name, symbol] = LimeAssets::split(id);
  Ref<lime::utils::AssetLibrary> found = getLibrary(name);
  if (!found) return Future::withError(quoted("[Assets] There is no asset library named ", name));
  auto library = found.as<AssetLibrary>();
  if (!library || !library->exists(symbol, "MOVIE_CLIP"))
    return Future::withError(quoted("[Assets] There is no MovieClip asset with an ID of ", id));
  return library->loadMovieClip(symbol);
}

void Assets::addEventListener(const String& type, const Function& listener, bool useCapture, int priority,
                              bool useWeakReference) {
  // One Function object serves all calls, so has can recognise it. Lime's signal is connected when
  // the first listener is added, and only once; a second connection would dispatch each change
  // twice.
  static const Function onChange = LimeAssets_onChange;
  if (!LimeAssets::onChange->has(onChange)) LimeAssets::onChange->add(onChange);
  dispatcher->addEventListener(type, listener, useCapture, priority, useWeakReference);
}

void Assets::removeEventListener(const String& type, const Function& listener, bool useCapture) {
  dispatcher->removeEventListener(type, listener, useCapture);
}
bool Assets::hasEventListener(const String& type) { return dispatcher->hasEventListener(type); }
bool Assets::dispatchEvent(events::Event* event) { return dispatcher->dispatchEvent(event); }
void Assets::LimeAssets_onChange() { dispatchEvent(make<events::Event>(events::Event::CHANGE)); }

void Assets::registerBinding(const String& className, const Ref<AssetLibrary>& library) {
  libraryBindings.set(className, library);
}

void Assets::unregisterBinding(const String& className, const Ref<AssetLibrary>& library) {
  // Removes the binding only if it still belongs to this library. If A and then B were registered
  // under one class name, unregistering A leaves B in place.
  if (libraryBindings.get(className).get() == library.get()) libraryBindings.remove(className);
}

// Connects a sprite with the library registered for its class name. Without a sprite in method,
// the binding is stored in Sprite::__constructor for later; with one, its __bind is called at
// once.
void Assets::initBinding(const String& className, const Value& method) {
  Ref<AssetLibrary> library = libraryBindings.get(className);
  if (!library) {
    lime::utils::Log::warn(quoted("No asset is registered as ", className), kName);
    return;
  }
  auto bind = [library, className](const Value& sprite) {
    Value arguments[] = {library, className};
    Reflect::invoke(sprite, "__bind", arguments, 2);
  };
  if (method.isNull()) {
    display::Sprite::__constructor = bind;
  } else {
    // Cleared before binding, so that a hook stored by an earlier call isn't still set while
    // __bind runs.
    display::Sprite::__constructor = nullptr;
    bind(method);
  }
}

Class* Assets::resolveClass(const String& name) { return Class::byName(name); }
Enum* Assets::resolveEnum(const String& name) { return Enum::byName(name); }

Ref<display::MovieClip> AssetLibrary::getMovieClip(const String&) { return nullptr; }
// The Future is already complete and holds null, matching getMovieClip.
Ref<Future> AssetLibrary::loadMovieClip(const String&) { return Future::withValue({}); }

// The new library holds no assets of its own; the one that lime builds from the manifest becomes
// its __proxy.
Ref<AssetLibrary> AssetLibrary::fromManifest(const Ref<lime::utils::AssetManifest>& manifest) {
  if (!manifest) return nullptr;
  Ref<AssetLibrary> library = make<AssetLibrary>();
  library->__proxy = lime::utils::AssetLibrary::fromManifest(manifest);
  return library;
}

}  // namespace openfl::utils
