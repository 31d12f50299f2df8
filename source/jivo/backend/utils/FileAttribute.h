// Bits of file attributes, with the values that mods use. native/Windows.h describes their meaning on this system.
#pragma once

#include "runtime/Annotations.h"

namespace jivo::backend::utils {

struct FileAttribute : Abstract {
  static constexpr int ARCHIVE = 0x20, HIDDEN_ = 0x2, NORMAL = 0x80, NOT_CONTENT_INDEXED = 0x2000, OFFLINE = 0x1000,
                       READONLY = 0x1, SYSTEM = 0x4, TEMPORARY = 0x100, COMPRESSED = 0x800, DEVICE = 0x40,
                       DIRECTORY = 0x10, ENCRYPTED = 0x4000, REPARSE_POINT = 0x400, SPARSE_FILE = 0x200;
};

}  // namespace jivo::backend::utils
