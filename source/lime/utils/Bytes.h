#pragma once

#include "runtime/Bytes.h"

namespace lime::utils {

// ::Bytes, with functions that read files.
class Bytes : public ::Bytes {
 public:
  static Ref<::Bytes> fromBytes(const Ref<::Bytes>& bytes) { return bytes; }
  static Ref<::Bytes> fromFile(const String& path);  // null if the file can't be read
};

}  // namespace lime::utils
