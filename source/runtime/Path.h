// Parts of file names. Both kinds of slashes count.
#pragma once

#include "runtime/runtime.h"

class Path : public Object {
 public:
  void construct(const String& path);
  String dir;   // null when there is none, as for the extension
  String file;  // without extension
  String ext;
  bool backslash = false;  // the last slash was one
  String toString() override;

  static String directory(const String& path);  // empty when there is none, as below
  static String extension(const String& path);
  static String withoutExtension(const String& path);
  static String withoutDirectory(const String& path);
  static String withExtension(const String& path, const String& extension);  // null or "" takes it away
  static String join(const Array<String>& paths);                            // empty ones are left out
  static String normalize(const String& path);  // without "." and "..", as far as that goes
  static String addTrailingSlash(const String& path);
  static String removeTrailingSlashes(const String& path);
  static bool isAbsolute(const String& path);
};
