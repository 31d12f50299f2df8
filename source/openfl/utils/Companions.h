// Constants, and script types that are aliases of other types.
#pragma once

#include "runtime/runtime.h"

namespace openfl::utils {

struct AssetType : Abstract {
  static inline const String BINARY = "BINARY", FONT = "FONT", IMAGE = "IMAGE", MOVIE_CLIP = "MOVIE_CLIP",
                             MUSIC = "MUSIC", SOUND = "SOUND", TEMPLATE = "TEMPLATE", TEXT = "TEXT";
};
struct CompressionAlgorithm : Abstract {
  static constexpr int DEFLATE = 0, LZMA = 1, ZLIB = 2;
};
struct Endian : Abstract {
  static constexpr int BIG_ENDIAN_ = 0, LITTLE_ENDIAN_ = 1;
};
// Script type for an ordinary map.
struct Dictionary : Abstract {};
// Script type for any record.
struct SCRIPT_NAME("Object") AnyObject : Abstract {};

}  // namespace openfl::utils
