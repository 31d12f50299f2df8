/*
 * Turns a manifest into two tables, id to path and id to type, and answers from them. Existence
 * checks and listings read the types, while the loaders look up the path and read the file behind
 * it; the results aren't kept here. Once a proxy is set, queries and loads go to it before the own
 * tables are touched, and only load() still answers for this object.
 */
#include "lime/utils/AssetLibrary.h"

#include "lime/utils/Bytes.h"

namespace lime::utils {
namespace {

// Sound and music are interchangeable, because both load as an audio buffer.
bool isSound(const String& type) { return type == AssetType::SOUND || type == AssetType::MUSIC; }

// Whether an asset of this type can be loaded as "wanted". Every file can be loaded as bytes.
bool suits(const String& type, const String& wanted) {
  // The rule for text works in one direction: a BINARY asset can be loaded as TEXT, but an IMAGE
  // asset can't. A null "wanted" accepts every type.
  return wanted.isNull() || wanted == type || wanted == AssetType::BINARY || (isSound(wanted) && isSound(type)) ||
         (wanted == AssetType::TEXT && type == AssetType::BINARY);
}

}  // namespace

// An entry without a path uses its id as the path, and one without an id uses its path as the id;
// with neither it is skipped. With the root "mods", the path "a/b.png" becomes "mods/a/b.png".
Ref<AssetLibrary> AssetLibrary::fromManifest(const Ref<AssetManifest>& manifest) {
  if (!manifest) return nullptr;
  String root = manifest->rootPath;
  // An empty root gets no slash, which would turn relative paths into absolute ones.
  if (!root.isEmpty() && root.view().back() != '/') root += "/";
  Ref<AssetLibrary> library = make<AssetLibrary>();
  for (const Record& asset : manifest->assets) {
    if (!asset) continue;
    String id = asset.get<String>("id");
    String path = asset.get<String>("path", id);
    if (path.isNull()) continue;
    if (id.isNull()) id = path;
    library->paths.set(id, root.isNull() ? path : root + path);
    library->types.set(id, asset.get<String>("type", AssetType::BINARY));
  }
  return library;
}

Ref<AssetLibrary> AssetLibrary::fromFile(const String& path, const String& rootPath) {
  return fromManifest(AssetManifest::fromFile(path, rootPath));
}

// Follows the chain of proxies until it meets "other" or the last library. The walk ends because
// set___proxy() refuses cycles.
bool AssetLibrary::resolvesTo(const AssetLibrary* other) const {
  const AssetLibrary* last = this;
  while (last != other && last->__proxy.value) last = last->__proxy.value.get();
  return last == other;
}

Ref<AssetLibrary> AssetLibrary::set___proxy(const Ref<AssetLibrary>& value) {
  // If B already forwards to A, then A can't forward to B: each call would go round without end.
  // Null passes the check and ends the forwarding.
  if (value && value->resolvesTo(this)) throwError("A library can't answer instead of itself");
  return __proxy.value = value;
}

bool AssetLibrary::exists(const String& id, const String& type) {
  if (__proxy) return __proxy->exists(id, type);
  // Consults only the table, not the disk.
  return types.exists(id) && suits(types.get(id), type);
}

bool AssetLibrary::isLocal(const String& id, const String& type) {
  return __proxy ? __proxy->isLocal(id, type) : exists(id, type);
}

String AssetLibrary::getPath(const String& id) { return __proxy ? __proxy->getPath(id) : paths.get(id); }

// Goes through the virtual getters, so a derived library that overrides one of them changes this
// method too. Types without a getter, such as MOVIE_CLIP, give null.
Value AssetLibrary::getAsset(const String& id, const String& type) {
  if (__proxy) return __proxy->getAsset(id, type);
  if (type == AssetType::IMAGE) return getImage(id);
  if (isSound(type)) return getAudioBuffer(id);
  if (type == AssetType::FONT) return getFont(id);
  if (type == AssetType::TEXT) return getText(id);
  return type == AssetType::BINARY ? Value(getBytes(id)) : Value();
}

Ref<media::AudioBuffer> AssetLibrary::getAudioBuffer(const String& id) {
  return __proxy ? __proxy->getAudioBuffer(id) : media::AudioBuffer::fromFile(getPath(id));
}

Ref<::Bytes> AssetLibrary::getBytes(const String& id) {
  return __proxy ? __proxy->getBytes(id) : Bytes::fromFile(getPath(id));
}

Ref<text::Font> AssetLibrary::getFont(const String& id) {
  return __proxy ? __proxy->getFont(id) : text::Font::fromFile(getPath(id));
}

Ref<graphics::Image> AssetLibrary::getImage(const String& id) {
  return __proxy ? __proxy->getImage(id) : graphics::Image::fromFile(getPath(id));
}

String AssetLibrary::getText(const String& id) {
  if (__proxy) return __proxy->getText(id);
  Ref<::Bytes> bytes = getBytes(id);
  // Missing bytes give null, whereas an empty file gives an empty text.
  if (!bytes) return {};
  // Skips the byte order mark, with which some editors begin a file.
  std::string_view text = bytes->view();
  return text.substr(text.starts_with("\xEF\xBB\xBF") ? 3 : 0);
}

Array<String> AssetLibrary::list(const String& type) {
  if (__proxy) return __proxy->list(type);
  Array<String> ids = Array<String>::make();
  for (const auto& [id, own] : types)
    if (suits(own, type)) ids.push(id);
  return ids;
}

Array<String> AssetLibrary::namesIn(const String& folder) {
  if (__proxy) return __proxy->namesIn(folder);
  // The slash keeps "images2/a.png" out of the folder "images". Of the rest, "images/a.png" gives
  // "a.png", and "images/ui/b.png" is left out because another slash follows.
  const std::string inside = folder.str() + "/";
  Array<String> names = Array<String>::make();
  for (const auto& [id, own] : types)
    if (id.view().starts_with(inside) && id.view().find('/', inside.size()) == std::string_view::npos)
      names.push(id.view().substr(inside.size()));
  return names;
}

Ref<app::Future> AssetLibrary::load() { return app::Future::withValue(this); }

// Loads before it returns, so the future is already complete. An exception leaves this call
// directly instead of failing the future; Assets::loadAsset() catches it.
Ref<app::Future> AssetLibrary::loadAsset(const String& id, const String& type) {
  if (__proxy) return __proxy->loadAsset(id, type);
  return app::Future::withValue(getAsset(id, type));
}

void AssetLibrary::unload() {
  if (__proxy) __proxy->unload();
}

}  // namespace lime::utils
