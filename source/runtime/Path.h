// File paths and their parts. Slashes and backslashes are both separators.
#pragma once

#include "runtime/runtime.h"

class Path : public Object {
 public:
  void construct(const String& path);
  String dir;              // folder, without the last slash; null if there is none
  String file;             // file name, without folder and extension
  String ext;              // extension, without the dot; null if there is none
  bool backslash = false;  // true if the last separator in the path is a backslash
  String toString() override;

  static String directory(const String& path);  // "" if there is none
  static String extension(const String& path);  // "" if there is none
  static String withoutExtension(const String& path);
  static String withoutDirectory(const String& path);
  static String withExtension(const String& path, const String& extension);  // null or "" removes the extension
  static String join(const Array<String>& paths);                            // skips empty parts
  static String normalize(const String& path);                               // resolves "." and ".." where possible
  static String addTrailingSlash(const String& path);
  static String removeTrailingSlashes(const String& path);
  static bool isAbsolute(const String& path);
};
