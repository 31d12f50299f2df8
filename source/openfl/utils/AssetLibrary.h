#pragma once

#include "lime/utils/AssetLibrary.h"

namespace openfl::display {
class MovieClip;
}

namespace openfl::utils {

// A library that may hold movie clips. The engine uses it as the handle of another library, its __proxy,
// which then answers everything.
class AssetLibrary : public lime::utils::AssetLibrary {
 public:
  void construct() {}
  static Ref<AssetLibrary> fromManifest(const Ref<lime::utils::AssetManifest>& manifest);

  virtual Ref<display::MovieClip> getMovieClip(const String& id);  // none of the formats read here has any
  virtual Ref<lime::app::Future> loadMovieClip(const String& id);
};

}  // namespace openfl::utils
