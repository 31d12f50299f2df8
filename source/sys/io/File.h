// File access for scripts. Failures throw.
#pragma once

#include "sys/io/FileOutput.h"

namespace sys::io {

class File : public Object {
 public:
  static String getContent(const String& path);
  static Ref<Bytes> getBytes(const String& path);
  // Atomic writes: the file always has either its old content or all of the new one.
  static void saveContent(const String& path, const String& content);
  static void saveBytes(const String& path, const Ref<Bytes>& bytes);
  static void copy(const String& path, const String& to);

  static Ref<FileInput> read(const String& path, bool binary = true);
  static Ref<FileOutput> write(const String& path, bool binary = true);  // truncates the file: deletes its old content
  static Ref<FileOutput> append(const String& path, bool binary = true);
};

}  // namespace sys::io
