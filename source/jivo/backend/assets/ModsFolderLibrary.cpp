/*
 * Serves assets straight from a folder on disk. An id is first turned into a path by
 * __parseAsset(), which leaves its result in _parsedAsset, and getAssetPath() reads it from there,
 * so the two must be called in this order. The typed getters share fileFor(), which also notes the
 * file's modification time. __isCacheValid() compares that time with the file's present one to
 * tell whether a cached object can still be used.
 */
#include "jivo/backend/assets/ModsFolderLibrary.h"

#include <sys/stat.h>

#include <cerrno>
#include <cstring>

#include "jivo/backend/assets/ModsFolder.h"
#include "runtime/Files.h"
#include "runtime/Trace.h"

namespace jivo::backend::assets {
namespace {

double modifiedAt(const String& path) {
  struct stat status;
  // st_mtime is in seconds, so 1700 becomes 1700000 milliseconds. A file that can't be examined
  // gives 0.
  return stat(files::find(path.view()).c_str(), &status) == 0 ? static_cast<double>(status.st_mtime) * 1000 : 0;
}

}  // namespace

void ModsFolderLibrary::construct(const String& folderPath, const String& libName, const String& modName) {
  this->folderPath = folderPath;
  this->libName = libName;
  this->modName = modName ? modName : libName;
  // For the library "foo" this accepts ids such as "assets/foo/a.png".
  // ModsFolder::prepareModLibrary() replaces it for mods.
  prefix = "assets/"_s + libName + "/"_s;
  AssetLibrary::construct();
}

bool ModsFolderLibrary::exists(const String& asset, const String&) {
  // The type is ignored: a file or folder at the path is enough. On success _parsedAsset is left
  // set for the caller.
  return __parseAsset(asset) && !files::find(getAssetPath().view()).empty();
}

String ModsFolderLibrary::getPath(const String& id) { return __parseAsset(id) ? getAssetPath() : String(); }

String ModsFolderLibrary::fileFor(const String& asset, const char* type) {
  if (!exists(asset, type)) return nullptr;
  // Relies on the exists() call above having parsed this same id.
  String path = getAssetPath();
  if (!files::isFile(path.view())) return nullptr;  // exists() is also true for folders
  // Recorded before the content is read, so a newer time from a later write makes the cached
  // object stale.
  editedTimes.set(asset, modifiedAt(path));
  return files::find(path.view());
}

Ref<lime::media::AudioBuffer> ModsFolderLibrary::getAudioBuffer(const String& id) {
  String file = fileFor(id, "SOUND");
  return file ? lime::media::AudioBuffer::fromFile(file) : nullptr;
}

Ref<Bytes> ModsFolderLibrary::getBytes(const String& id) {
  String file = fileFor(id, "BINARY");
  if (!file) return nullptr;
  auto content = files::read(file.view());
  // A missing file gives null, but one that exists and can't be read is an error, reported with
  // the system's reason.
  if (!content) throwValue(file + ": "_s + String(std::strerror(errno)));
  return Bytes::of(std::move(*content));
}

Ref<lime::text::Font> ModsFolderLibrary::getFont(const String& id) {
  String file = fileFor(id, "FONT");
  return file ? ModsFolder::registerFont(lime::text::Font::fromFile(file)) : nullptr;
}

Ref<lime::graphics::Image> ModsFolderLibrary::getImage(const String& id) {
  String file = fileFor(id, "IMAGE");
  return file ? lime::graphics::Image::fromFile(file) : nullptr;
}

Null<double> ModsFolderLibrary::getEditedTime(const String& asset) {
  return editedTimes.exists(asset) ? Null<double>(editedTimes.get(asset)) : Null<double>();
}

Array<String> ModsFolderLibrary::__getFiles(const String& folder, bool folders) {
  auto names = Array<String>::make();
  // The slash lets the bare folder "assets" match the prefix "assets/".
  String inside = folder.view().ends_with('/') ? folder : folder + "/"_s;
  if (!__parseAsset(inside)) return names;
  std::string path = files::find(getAssetPath().view());
  if (path.empty()) return names;
  for (const std::string& name : files::listMerged(path))
    if (files::isFolder(path + "/" + name) == folders) names.push(name);
  return names;
}

bool ModsFolderLibrary::__isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal) {
  // Null means that the asset was not read through this library, so a cached object can't be
  // vouched for.
  Null<double> read = getEditedTime(asset);
  if (!read) return false;
  String path = getPath(asset);
  // A file read at time 5000 is stale once its time is 7000; equal times count as unchanged. Local
  // cache keys are the plain id, others have the library name and a colon in front.
  if (path && *read >= modifiedAt(path)) return !cache.get(isLocal ? asset : libName + ":"_s + asset).isNull();
  if (cache.get(asset).to<Ref<lime::graphics::Image>>()) trace("getting rid of image cause replaced"_s);
  return false;
}

}  // namespace jivo::backend::assets
