// File system functions for scripts. Like all file access, they are case-insensitive. Failures throw.
#pragma once

#include "runtime/Date.h"

namespace sys {

class FileSystem : public Object {
 public:
  static bool exists(const String& path);
  static bool isDirectory(const String& path);
  static Array<String> readDirectory(const String& path);
  static void createDirectory(const String& path);  // creates missing parents, too; does nothing if the folder exists
  static void deleteFile(const String& path);
  static void deleteDirectory(const String& path);  // throws if the folder isn't empty
  static void rename(const String& path, const String& newPath);
  static Record stat(const String& path);  // a record with size, and with mtime, atime, ctime as Dates
  static String fullPath(const String& path);
  static String absolutePath(const String& path);
};

}  // namespace sys
