/*
 * Wraps file operations so that failures end up in the log instead of being passed over. The
 * attribute methods share one path: addFolderOf() creates the parent folder, NativeAPI does the
 * work, and logIfFailed() reports a result of 0. Folder deletion works from the innermost level
 * outwards and then drops the file cache.
 */
#include <filesystem>

#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "jivo/backend/utils/SaveFile.h"
#include "runtime/Files.h"

namespace jivo::backend::utils {

using system::Level;
using system::Logs;

// A text from saveFile() is the reason for a failure; without one the save counts as done and the
// result is true.
bool CoolUtil::safeSaveFile(const String& path, const Value& content, bool showErrorBox) {
  const String why = saveFile(path, content);
  if (why) logUnsaved(why, showErrorBox);
  return !why;
}

String CoolUtil::addMissingFolders(const String& path) {
  files::makeFolder(path.view());
  return path;
}

// Empties the folder but keeps the folder itself. The recursive call empties a subfolder, which
// remove() can then delete, as it only takes empty folders.
void CoolUtil::deleteFolder(const String& path) {
  std::string folder = files::find(path.view());
  if (folder.empty()) return;
  for (const std::string& name : files::list(folder)) {
    std::string child = folder + "/" + name;
    std::error_code error;
    // symlink_status() doesn't follow links, so a link to a folder is removed as a link and the
    // content of its target stays.
    if (std::filesystem::is_directory(std::filesystem::symlink_status(child, error))) deleteFolder(String(child));
    if (!std::filesystem::remove(child, error)) Logs::trace("Could not delete "_s + String(child), Level::WARNING);
  }
  files::invalidateCache();
}

// A path without a folder part needs no folder, so nothing is created for it.
static void addFolderOf(const String& path) {
  std::string_view folder = assets::AssetPathParts(path.view()).folder;
  if (!folder.empty()) CoolUtil::addMissingFolders(folder);
}

Ref<FileAttributeWrapper> CoolUtil::safeGetAttributes(const String& path, bool useAbsolute) {
  addFolderOf(path);
  Ref<FileAttributeWrapper> attributes = NativeAPI::getFileAttributes(path, useAbsolute);
  if (attributes->isNothing)
    Logs::trace(
        "The file where it has been tried to get the attributes from, might be corrupted or inexistent (code: "_s +
            Value(attributes->flags).toString() + ")"_s,
        Level::WARNING);
  return attributes;
}

// Passes the result through, so that callers can still test it for 0.
static int logIfFailed(const String& path, int result, const char* what) {
  if (result == 0) Logs::trace("Failed to "_s + what + path + " with a code of: 0"_s, Level::WARNING);
  return result;
}

int CoolUtil::safeSetAttributes(const String& path, int attributes, bool useAbsolute) {
  addFolderOf(path);
  return logIfFailed(path, NativeAPI::setFileAttributes(path, attributes, useAbsolute), "set attributes to ");
}
int CoolUtil::safeAddAttributes(const String& path, int attributes, bool useAbsolute) {
  addFolderOf(path);
  return logIfFailed(path, NativeAPI::addFileAttributes(path, attributes, useAbsolute), "add attributes to ");
}
int CoolUtil::safeRemoveAttributes(const String& path, int attributes, bool useAbsolute) {
  addFolderOf(path);
  return logIfFailed(path, NativeAPI::removeFileAttributes(path, attributes, useAbsolute), "remove attributes to ");
}

}  // namespace jivo::backend::utils
