// Contents of files for scripts. What can't be done throws.
#pragma once

#include "sys/io/FileOutput.h"

namespace sys::io {

class File : public Object {
 public:
  static String getContent(const String& path);
  static Ref<Bytes> getBytes(const String& path);
  // Replace the file only once everything is written: it is the old one or the new one, never half.
  static void saveContent(const String& path, const String& content);
  static void saveBytes(const String& path, const Ref<Bytes>& bytes);
  static void copy(const String& path, const String& to);

  static Ref<FileInput> read(const String& path, bool binary = true);
  static Ref<FileOutput> write(const String& path, bool binary = true);  // from empty
  static Ref<FileOutput> append(const String& path, bool binary = true);
};

}  // namespace sys::io
