#include "jivo/backend/assets/ZipFolderLibrary.h"

#include <set>

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/utils/SysZip.h"
#include "runtime/Trace.h"

namespace jivo::backend::assets {

// Not everybody who packs an archive writes names the same way: ".\Songs\a.ogg" is what others call "songs/a.ogg".
// And on disk, slashes too many change nothing.
static String placeOf(const String& name) {
  std::string path = name.toLowerCase().str();
  std::replace(path.begin(), path.end(), '\\', '/');
  path.erase(std::unique(path.begin(), path.end(), [](char a, char b) { return a == '/' && b == '/'; }), path.end());
  return path.substr(path.starts_with("./") ? 2 : path.starts_with('/'));
}

static std::string rootPath(const String& zipPath) { return "[ZIP]" + zipPath.str() + "/"; }

void ZipFolderLibrary::construct(const String& zipPath, const String& libName, const String& modName) {
  this->zipPath = zipPath;
  this->libName = libName;
  this->modName = modName ? modName : libName;
  prefix = "assets/"_s;
  zip = utils::SysZip::openFromFile(zipPath);
  for (const Record& entry : zip->read()) assets.set(placeOf(entry["fileName"].toString()), entry);
  AssetLibrary::construct();
}

bool ZipFolderLibrary::__parseAsset(const String& asset) {
  // What getPath returned leads here again.
  if (const std::string own = rootPath(zipPath); asset.view().starts_with(own))
    _parsedAsset = asset.view().substr(own.size());
  else if (!IModsAssetLibrary::__parseAsset(asset))
    return false;
  _parsedAsset = placeOf(_parsedAsset);
  return true;
}

bool ZipFolderLibrary::exists(const String& id, const String&) {
  return __parseAsset(id) && assets.exists(_parsedAsset);
}

String ZipFolderLibrary::getPath(const String& id) { return __parseAsset(id) ? getAssetPath() : String(); }

String ZipFolderLibrary::getAssetPath() {
  String path = rootPath(zipPath) + _parsedAsset.str();
  trace(path);
  return path;
}

Ref<Bytes> ZipFolderLibrary::getBytes(const String& id) {
  return __parseAsset(id) ? unzip(assets.get(_parsedAsset)) : nullptr;
}

Ref<Bytes> ZipFolderLibrary::unzip(const Record& entry) { return entry ? zip->unzipEntry(entry) : nullptr; }

Ref<lime::graphics::Image> ZipFolderLibrary::getImage(const String& id) {
  return lime::graphics::Image::fromBytes(getBytes(id), id);
}

Ref<lime::media::AudioBuffer> ZipFolderLibrary::getAudioBuffer(const String& id) {
  return lime::media::AudioBuffer::fromBytes(getBytes(id), id);
}

Ref<lime::text::Font> ZipFolderLibrary::getFont(const String& id) {
  return ModsFolder::registerFont(lime::text::Font::fromBytes(getBytes(id), id));
}

Array<String> ZipFolderLibrary::namesIn(const String& folder, bool folders) {
  std::set<std::string_view> found;  // sorted, as a folder on disk lists them
  if (__parseAsset(folder.view().ends_with('/') ? folder : folder + "/"_s))
    for (const auto& [name, entry] : assets) {
      if (!name.view().starts_with(_parsedAsset.view())) continue;
      std::string_view rest = name.view().substr(_parsedAsset.view().size());
      size_t slash = rest.find('/');
      if (!rest.empty() && (slash != std::string_view::npos) == folders) found.insert(rest.substr(0, slash));
    }
  auto names = Array<String>::make();
  for (std::string_view name : found) names.push(name);
  return names;
}

bool ZipFolderLibrary::__isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal) {
  return cache.exists(isLocal ? libName + ":"_s + asset : asset);
}

}  // namespace jivo::backend::assets
