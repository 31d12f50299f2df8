// File paths and their parts. Slashes and backslashes are both separators.
#pragma once

#include "runtime/runtime.h"

class Path : public Object {
 public:
  void construct(const String& path);
  String dir;   // null if there is none, like ext
  String file;  // without extension
  String ext;
  bool backslash = false;  // the last separator was a backslash
  String toString() override;

  static String directory(const String& path);  // "" if there is none, like extension()
  static String extension(const String& path);
  static String withoutExtension(const String& path);
  static String withoutDirectory(const String& path);
  static String withExtension(const String& path, const String& extension);  // null or "" removes the extension
  static String join(const Array<String>& paths);                            // skips empty parts
  static String normalize(const String& path);                               // resolves "." and ".." where possible
  static String addTrailingSlash(const String& path);
  static String removeTrailingSlashes(const String& path);
  static bool isAbsolute(const String& path);
};
