// Files and folders for scripts. Names are found whatever their letter case, as everywhere; what
// can't be done throws.
#pragma once

#include "runtime/Date.h"

namespace sys {

class FileSystem : public Object {
 public:
  static bool exists(const String& path);
  static bool isDirectory(const String& path);
  static Array<String> readDirectory(const String& path);
  static void createDirectory(const String& path);  // with its parents; may exist
  static void deleteFile(const String& path);
  static void deleteDirectory(const String& path);  // an empty one
  static void rename(const String& path, const String& newPath);
  static Record stat(const String& path);  // size, and mtime, atime, ctime as Dates
  static String fullPath(const String& path);
  static String absolutePath(const String& path);
};

}  // namespace sys
