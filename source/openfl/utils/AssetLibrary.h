#pragma once

#include "lime/utils/AssetLibrary.h"

namespace openfl::display {
class MovieClip;
}

namespace openfl::utils {

// Asset library that may contain movie clips. The engine uses it as a wrapper: the library in __proxy answers all
// requests.
class AssetLibrary : public lime::utils::AssetLibrary {
 public:
  void construct() {}
  static Ref<AssetLibrary> fromManifest(const Ref<lime::utils::AssetManifest>& manifest);

  virtual Ref<display::MovieClip> getMovieClip(const String& id);  // always null: movie clips aren't supported
  virtual Ref<lime::app::Future> loadMovieClip(const String& id);
};

}  // namespace openfl::utils
