#include "jivo/backend/assets/ZipFolderLibrary.h"

#include <algorithm>

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/utils/SysZip.h"
#include "runtime/Case.h"
#include "runtime/Path.h"
#include "runtime/Trace.h"

namespace jivo::backend::assets {

// Normalizes a path, because zip programs write paths in different ways, and requests may contain "..". Both
// ".\Songs\a.ogg" and "Data/../Songs/a.ogg" become "Songs/a.ogg". A folder keeps the slash at its end.
static std::string normalized(const String& name) {
  std::string path = Path::normalize(name).str();
  path.erase(0, path.starts_with('/'));
  const bool isFolder = name.view().ends_with('/') || name.view().ends_with('\\');
  return isFolder && !path.empty() ? path + "/" : path;
}

static std::string rootPath(const String& zipPath) { return "[ZIP]" + zipPath.str() + "/"; }

void ZipFolderLibrary::construct(const String& zipPath, const String& libName, const String& modName) {
  this->zipPath = zipPath;
  this->libName = libName;
  this->modName = modName ? modName : libName;
  prefix = "assets/"_s;
  zip = utils::SysZip::openFromFile(zipPath);
  for (const Record& entry : zip->read()) {
    const std::string path = normalized(entry["fileName"].toString());
    assets.set(lowerCase(path), entry);
    addToFolders(path);
  }
  AssetLibrary::construct();
}

// Adds the path to the listings of all its parent folders, because many zip files have no entries for folders.
void ZipFolderLibrary::addToFolders(const std::string& path) {
  for (size_t start = 0, slash; start < path.size(); start = slash + 1) {
    slash = std::min(path.find('/', start), path.size());
    Folder& folder = folders_[lowerCase(path.substr(0, start))];
    const std::string name = path.substr(start, slash - start);
    std::string& known = (slash < path.size() ? folder.folders : folder.files)[lowerCase(name)];
    if (known.empty() || name < known) known = name;
  }
}

bool ZipFolderLibrary::__parseAsset(const String& asset) {
  // Paths that getPath() has returned are valid ids, too.
  if (const std::string own = rootPath(zipPath); asset.view().starts_with(own))
    _parsedAsset = asset.view().substr(own.size());
  else if (!IModsAssetLibrary::__parseAsset(asset))
    return false;
  _parsedAsset = lowerCase(normalized(_parsedAsset));
  return true;
}

bool ZipFolderLibrary::exists(const String& id, const String&) {
  // Returns true for folders, too, as for a mod that isn't zipped. If the id ends with a slash, the zip file must have
  // an entry for that folder.
  return __parseAsset(id) && (assets.exists(_parsedAsset) || folders_.contains(_parsedAsset.str() + "/"));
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

Array<String> ZipFolderLibrary::namesIn(const String& folder, Names Folder::* kind) {
  auto names = Array<String>::make();
  if (!__parseAsset(folder + "/"_s)) return names;
  if (const auto found = folders_.find(_parsedAsset.str()); found != folders_.end())
    for (const auto& [key, name] : found->second.*kind) names.push(name);
  return names;
}

bool ZipFolderLibrary::__isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal) {
  return cache.exists(isLocal ? libName + ":"_s + asset : asset);
}

}  // namespace jivo::backend::assets
