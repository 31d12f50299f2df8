/*
 * Names the kinds of assets as shared strings, so that manifests, libraries and caches compare the
 * same spelling.
 */
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

struct AssetType : Abstract {
  static inline const String BINARY = "BINARY", FONT = "FONT", IMAGE = "IMAGE", MANIFEST = "MANIFEST";
  static inline const String MOVIE_CLIP = "MOVIE_CLIP", MUSIC = "MUSIC", SOUND = "SOUND";
  static inline const String TEMPLATE = "TEMPLATE", TEXT = "TEXT";
};

}  // namespace lime::utils
