#pragma once

#include "runtime/Bytes.h"

namespace lime::utils {

// The same bytes as the root package's, with the ways to get them from files.
class Bytes : public ::Bytes {
 public:
  static Ref<::Bytes> fromBytes(const Ref<::Bytes>& bytes) { return bytes; }
  static Ref<::Bytes> fromFile(const String& path);  // null when it can't be read
};

}  // namespace lime::utils
