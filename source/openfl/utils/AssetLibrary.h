#pragma once

#include "lime/utils/AssetLibrary.h"

namespace openfl::display {
class MovieClip;
}

namespace openfl::utils {

// Asset library with methods for movie clips, which no supported format contains. The engine uses this class as a
// wrapper: the library in __proxy answers all requests.
class AssetLibrary : public lime::utils::AssetLibrary {
 public:
  void construct() {}
  static Ref<AssetLibrary> fromManifest(const Ref<lime::utils::AssetManifest>& manifest);

  virtual Ref<display::MovieClip> getMovieClip(const String& id);  // always null
  virtual Ref<lime::app::Future> loadMovieClip(const String& id);
};

}  // namespace openfl::utils
