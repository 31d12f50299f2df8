/*
 * Reads a whole file into a new byte object, or gives null.
 */
#include "lime/utils/Bytes.h"

#include "runtime/Files.h"

namespace lime::utils {

Ref<::Bytes> Bytes::fromFile(const String& path) {
  auto content = files::read(path.view());
  return content ? ::Bytes::of(std::move(*content)) : nullptr;
}

}  // namespace lime::utils
