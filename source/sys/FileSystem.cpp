/*
 * Implements the script functions with POSIX calls. Most methods first let existing() find the
 * path on disk, then make the call, and fail() throws the path with the system's error text.
 * exists() and isDirectory() answer false instead of throwing. After deleting or renaming,
 * files::invalidateCache() is called.
 */
#include "sys/FileSystem.h"

#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "runtime/Files.h"
#include "runtime/Path.h"
#include "runtime/Sys.h"

namespace sys {

// The default argument is evaluated at each call, so fail(path) must directly follow the system
// call that failed, before anything else changes errno.
[[noreturn]] static void fail(const String& path, int error = errno) {
  throwValue(path + ": "_s + String(std::strerror(error)));
}

static std::string existing(const String& path) {
  std::string found = files::find(path.view());
  if (found.empty()) fail(path, ENOENT);
  return found;
}

bool FileSystem::exists(const String& path) { return !files::find(path.view()).empty(); }
bool FileSystem::isDirectory(const String& path) { return files::isFolder(path.view()); }

Array<String> FileSystem::readDirectory(const String& path) {
  std::string found = existing(path);
  // Comes before the folder test, so an unreadable file reports the missing permission, not that
  // it isn't a folder.
  if (access(found.c_str(), R_OK) != 0) fail(path);
  if (!files::isFolder(found)) fail(path, ENOTDIR);
  auto names = Array<String>::make();
  for (const std::string& name : files::list(found)) names.push(name);
  return names;
}

void FileSystem::createDirectory(const String& path) {
  if (!files::makeFolder(path.view())) fail(path);
}

void FileSystem::deleteFile(const String& path) {
  if (unlink(existing(path).c_str()) != 0) fail(path);
  files::invalidateCache();
}

void FileSystem::deleteDirectory(const String& path) {
  if (rmdir(existing(path).c_str()) != 0) fail(path);
  files::invalidateCache();
}

void FileSystem::rename(const String& path, const String& newPath) {
  const String target = Path::removeTrailingSlashes(newPath);
  std::string from = existing(path), to = files::resolveForWriting(target.view());
  // With an error code, equivalent() returns false instead of throwing if the target doesn't exist
  // yet.
  std::error_code missing;
  if (std::filesystem::equivalent(from, to, missing))  // only the case changes, so resolveForWriting found the old file
    to.replace(to.rfind('/') + 1, std::string::npos, Path::withoutDirectory(target).str());
  if (target.length() < newPath.length()) to += '/';  // only folders can get such a path: for a file, the call fails
  if (std::rename(from.c_str(), to.c_str()) != 0) fail(path);
  files::invalidateCache();
}

Record FileSystem::stat(const String& path) {
  struct stat status;
  if (::stat(existing(path).c_str(), &status) != 0) fail(path);
  // Converts whole seconds to milliseconds.
  auto date = [](time_t seconds) { return Date::fromTime(static_cast<double>(seconds) * 1000); };
  return Record{{"size", static_cast<int64_t>(status.st_size)},
                {"mtime", date(status.st_mtime)},
                {"atime", date(status.st_atime)},
                {"ctime", date(status.st_ctime)}};
}

String FileSystem::fullPath(const String& path) {
  // Given a null buffer, realpath() allocates the result with malloc, so it must be freed here.
  char* real = realpath(existing(path).c_str(), nullptr);
  if (!real) fail(path);
  String result = real;
  std::free(real);
  return result;
}

String FileSystem::absolutePath(const String& path) {
  // No slash is added between the two, so getCwd() has to end with one. Unlike fullPath(), this
  // doesn't need the file to exist.
  return path.view().starts_with('/') ? path : Sys::getCwd() + path;
}

}  // namespace sys
