/*
 * Finds and loads assets by id across all registered libraries. An id is split into a library name
 * and an asset name, the library is looked up in a shared table, and images, fonts and audio pass
 * through a shared cache. The cache is keyed by the full id as the caller wrote it, including the
 * library's prefix. start() has to run first, because it creates the cache, the tables and the
 * change event that the other calls use; stop() drops them. For a missing asset, getAsset() logs
 * an error and returns null, while loadAsset() returns a failed future.
 */
#include "lime/utils/Assets.h"

#include <algorithm>
#include <numeric>

#include "lime/media/AudioManager.h"
#include "lime/utils/Log.h"
#include "runtime/Advice.h"

namespace lime::utils {
namespace {

constexpr const char* kName = "lime.utils.Assets";

// An id taken apart. The library is looked up anew at each call of library(), and is null if none
// is registered under that name.
struct Symbol {
  explicit Symbol(const String& id) { std::tie(libraryName, name) = Assets::split(id); }
  Ref<AssetLibrary> library() const { return Assets::getLibrary(libraryName); }

  String libraryName;
  String name;
};

String quoted(const String& text) { return "\"" + text + "\""; }

// Levenshtein distance: how many letters have to be inserted, deleted or replaced.
size_t distance(std::string_view a, std::string_view b) {
  // One row of the usual table is enough: row[j] is the distance from the letters of "a" read so
  // far to the first j letters of "b". It starts as 0, 1, 2 and so on, the insertions needed from
  // an empty text.
  std::vector<size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (size_t i = 0; i < a.size(); ++i) {
    // "corner" is the value diagonally above, saved before it is overwritten. For "ab" and "b" the
    // row goes from 0 1 to 1 1 and then to 2 1, so the distance is 1.
    size_t corner = std::exchange(row[0], i + 1);
    for (size_t j = 0; j < b.size(); ++j)
      corner = std::exchange(row[j + 1], std::min({row[j + 1] + 1, row[j] + 1, corner + (a[i] != b[j])}));
  }
  return row.back();
}

// Returns the asset that was probably meant; null if none is similar. The name may be misspelt, or its extension
// doubled: Paths.image("face.png") asks for "face.png.png". Searching a folder takes time, so only the first 50 missing
// files get a suggestion.
String nearTo(const Symbol& symbol, const String& type) {
  static int left = 50;
  const std::string_view id = symbol.name.view();
  const size_t dot = id.rfind('.'), slash = id.rfind('/');
  // Needs a folder and an extension; a dot before the last slash belongs to a folder's name. The
  // counter comes last in the condition, so that ids rejected for their form don't use up one of
  // the 50 tries.
  if (dot == id.npos || slash == id.npos || dot < slash || left-- <= 0) return nullptr;
  const Ref<AssetLibrary> library = symbol.library();
  // "images/face.png.png" gives the shorter id "images/face.png", the folder "images" and the name
  // "face.png.png".
  const String shorter = id.substr(0, dot), folder = id.substr(0, slash), name = id.substr(slash + 1);
  // Only a doubled extension leaves a dot after the slash; "images/face.png" is shortened to
  // "images/face" and goes on to the search.
  if (shorter.view().rfind('.') != id.npos && shorter.view().rfind('.') > slash && library->exists(shorter, type))
    return shorter;
  String nearest;
  size_t least = 3;  // names with an edit distance of 3 or more aren't suggested
  for (const String& one : library->namesIn(folder)) {
    // Case is ignored, so "Face.png" is at distance 0 from "face.png". Among equally near names
    // the first one stays.
    const size_t off = distance(one.toLowerCase().view(), name.toLowerCase().view());
    if (off >= least || !library->exists(folder + "/" + one, type)) continue;
    least = off;
    nearest = folder + "/" + one;
  }
  return nearest;
}

// Without a place from scriptPlace() the message stays short, and no folder is searched for a
// suggestion.
String missing(const Symbol& symbol, const String& id, const String& type) {
  if (!symbol.library()) return "There is no asset library named " + quoted(symbol.libraryName);
  String text = "There is no " + type + " asset with an ID of " + quoted(id);
  const std::string place = scriptPlace();
  if (place.empty()) return text;
  const String near = nearTo(symbol, type);
  return text + " (" + place + (near ? ", perhaps " + quoted(near) : ""_s) + ")";
}

// Texts and bytes are never cached, so they give null here, like a miss. The types must match
// those in remember().
Value cached(const String& id, const String& type) {
  const AssetCache& cache = *Assets::cache;
  if (type == AssetType::IMAGE) return cache.image.get(id);
  if (type == AssetType::FONT) return cache.font.get(id);
  if (type == AssetType::SOUND || type == AssetType::MUSIC) return cache.audio.get(id);
  return {};
}

void remember(const String& id, const String& type, const Value& asset) {
  AssetCache& cache = *Assets::cache;
  if (type == AssetType::IMAGE) cache.image.set(id, asset.to<Ref<graphics::Image>>());
  if (type == AssetType::FONT) cache.font.set(id, asset.to<Ref<text::Font>>());
  if (type == AssetType::SOUND || type == AssetType::MUSIC) cache.audio.set(id, asset.to<Ref<media::AudioBuffer>>());
}

template <class T>
void removePrefixed(Map<String, T>& map, const String& prefix) {
  // Loops over a copy, because entries are removed from the map on the way. An empty prefix
  // matches every id and so empties the map.
  for (const auto& [id, asset] : map.copy())
    if (id.view().substr(0, prefix.view().size()) == prefix.view()) map.remove(id);
}

}  // namespace

// "songs:images/a.png" gives "songs" and "images/a.png". In "images/a:b.png" the slash comes
// first, so the colon is part of the name. An empty library name stands for the default library.
std::pair<String, String> Assets::split(const String& id) {
  const std::string_view text = id.view();
  const size_t mark = text.find_first_of(":/");
  if (mark == text.npos || text[mark] == '/') return {""_s, id};
  return {text.substr(0, mark), text.substr(mark + 1)};
}

void AssetCache::clear(const String& prefix) {
  removePrefixed(audio, prefix);
  removePrefixed(font, prefix);
  removePrefixed(image, prefix);
}

// A second call changes nothing, so registered libraries and cached assets survive it.
void Assets::start() {
  if (cache) return;
  cache = make<AssetCache>();
  libraries_ = Map<String, Ref<AssetLibrary>>::make();
  libraryPaths = Map<String, String>::make();
  onChange = make<app::Event>();
  // Kept in a variable because unloadLibrary() has to remove the same listener that
  // registerLibrary() added.
  changed_ = [] { onChange->dispatch(); };
}

void Assets::stop() {
  cache = nullptr;
  libraries_ = nullptr;
  libraryPaths = nullptr;
  onChange = nullptr;
  changed_ = nullptr;
}

// The cache is asked before the library, so a hit needs neither a registered library nor an
// existing file.
Value Assets::getAsset(const String& id, const String& type, bool useCache) {
  useCache = useCache && cache->enabled;
  if (useCache)
    if (Value found = cached(id, type)) return found;
  Symbol symbol(id);
  Ref<AssetLibrary> library = symbol.library();
  if (!library || !library->exists(symbol.name, type)) {
    Log::error(missing(symbol, id, type), kName);
    return {};
  }
  Value asset;
  try {
    asset = library->getAsset(symbol.name, type);
  } catch (...) {
    // Errors with texts and bytes reach the caller. For the other types "asset" stays null and the
    // error is only logged.
    if (type == AssetType::TEXT || type == AssetType::BINARY) throw;
    // A damaged image in a zipped mod counts as missing, like a damaged image file on the disk.
    Log::error("Could not read " + quoted(id) + ": " + currentErrorText(), kName);
  }
  // A failed load isn't remembered, so the next call tries again.
  if (asset && useCache) remember(id, type, asset);
  media::AudioManager::refillStreams();
  return asset;
}

Ref<media::AudioBuffer> Assets::getAudioBuffer(const String& id, bool useCache) {
  return getAsset(id, AssetType::SOUND, useCache).to<Ref<media::AudioBuffer>>();
}
Ref<::Bytes> Assets::getBytes(const String& id) { return getAsset(id, AssetType::BINARY, false).to<Ref<::Bytes>>(); }
Ref<text::Font> Assets::getFont(const String& id, bool useCache) {
  return getAsset(id, AssetType::FONT, useCache).to<Ref<text::Font>>();
}
Ref<graphics::Image> Assets::getImage(const String& id, bool useCache) {
  return getAsset(id, AssetType::IMAGE, useCache).to<Ref<graphics::Image>>();
}
String Assets::getText(const String& id) { return getAsset(id, AssetType::TEXT, false).to<String>(); }

String Assets::getPath(const String& id) {
  Symbol symbol(id);
  Ref<AssetLibrary> library = symbol.library();
  // No type is given, so an asset of any type has a path.
  if (library && library->exists(symbol.name)) return library->getPath(symbol.name);
  Log::error(missing(symbol, id, AssetType::BINARY), kName);
  return {};
}

bool Assets::exists(const String& id, const String& type) {
  Symbol symbol(id);
  Ref<AssetLibrary> library = symbol.library();
  return library && library->exists(symbol.name, type.isNull() ? AssetType::BINARY : type);
}

// A cached asset counts as local even if its library could only load it asynchronously.
bool Assets::isLocal(const String& id, const String& type, bool useCache) {
  if (useCache && cache->enabled && cached(id, type)) return true;
  Symbol symbol(id);
  Ref<AssetLibrary> library = symbol.library();
  return library && library->isLocal(symbol.name, type);
}

Array<String> Assets::list(const String& type) {
  Array<String> ids = Array<String>::make();
  // Ids outside the default library get their prefix back, as in "songs:a.ogg", so that they can
  // be passed to getAsset() again.
  for (const auto& [name, library] : libraries_)
    for (const String& id : library->list(type)) ids.push(name == "default" ? id : name + ":" + id);
  return ids;
}

Ref<app::Future> Assets::loadAsset(const String& id, const String& type, bool useCache) {
  Symbol symbol(id);
  Ref<AssetLibrary> library = symbol.library();
  if (!library || !library->exists(symbol.name, type))
    return app::Future::withError("[Assets] " + missing(symbol, id, type));
  Ref<app::Future> future;
  try {
    // Local assets take the synchronous way, which also handles the cache. What getAsset() throws
    // for texts and bytes becomes a failed future below.
    if (library->isLocal(symbol.name, type)) return app::Future::withValue(getAsset(id, type, useCache));
    future = library->loadAsset(symbol.name, type);
  } catch (...) {
    return app::Future::withError(currentErrorText());
  }
  if (useCache && cache->enabled)
    future->onComplete([id, type](const Value& asset) {
      // The asset may arrive after stop(), when the cache is null. The id and type are captured by
      // value, since the caller's strings may be gone by then.
      if (asset && cache) remember(id, type, asset);
    });
  return future;
}

Ref<app::Future> Assets::loadAudioBuffer(const String& id, bool useCache) {
  return loadAsset(id, AssetType::SOUND, useCache);
}
Ref<app::Future> Assets::loadBytes(const String& id) { return loadAsset(id, AssetType::BINARY, false); }
Ref<app::Future> Assets::loadFont(const String& id, bool useCache) { return loadAsset(id, AssetType::FONT, useCache); }
Ref<app::Future> Assets::loadImage(const String& id, bool useCache) {
  return loadAsset(id, AssetType::IMAGE, useCache);
}
Ref<app::Future> Assets::loadText(const String& id) { return loadAsset(id, AssetType::TEXT, false); }

// An empty name means "default". Registering and unloading translate it in the same way, or they
// would miss the entry.
Ref<AssetLibrary> Assets::getLibrary(const String& name) { return libraries_.get(name.isEmpty() ? "default"_s : name); }

bool Assets::hasLibrary(const String& name) { return static_cast<bool>(getLibrary(name)); }

// A library that is already registered isn't read from its manifest again. A new one is registered
// before its load() is called, so it can be found while it still loads.
Ref<app::Future> Assets::loadLibrary(const String& name) {
  if (Ref<AssetLibrary> known = getLibrary(name)) return known->load();
  Ref<AssetLibrary> library = AssetLibrary::fromFile(libraryPaths.get(name));
  if (!library) return app::Future::withError("[Assets] There is no asset library named " + quoted(name));
  registerLibrary(name, library);
  return library->load();
}

// Registering the same library again keeps it loaded, and null just removes the old one. The old
// library must go before the new one is stored, because unloadLibrary() removes whatever has that
// name.
void Assets::registerLibrary(const String& name, const Ref<AssetLibrary>& library) {
  if (getLibrary(name) == library) return;
  unloadLibrary(name);
  if (!library) return;
  libraries_.set(name.isEmpty() ? "default"_s : name, library);
  library->onChange->add(changed_);
}

void Assets::unloadLibrary(const String& name) {
  // Fetched first, because the name no longer finds the library once it is removed from the table.
  Ref<AssetLibrary> library = getLibrary(name);
  if (!library) return;
  libraries_.remove(name.isEmpty() ? "default"_s : name);
  cache->clear(name + ":");
  library->onChange->remove(changed_);
  library->unload();
}

}  // namespace lime::utils
