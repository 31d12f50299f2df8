// Songs of the freeplay menu: the songs of mods, or the game's own songs if no mod has any. "data/freeplaySonglist.txt"
// lists the songs in order; without that file, all folders in "songs" are listed.
#pragma once

#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/chart/ChartData.h"

namespace jivo::menus {

class FreeplaySonglist : public Object {
 public:
  using Self = FreeplaySonglist;
  void construct() {}

  Array<backend::chart::ChartMetaData> songs = Array<backend::chart::ChartMetaData>::make();

  static Ref<FreeplaySonglist> get(bool useListFile = true);
  // Adds the songs of one source. Returns true if the source has none.
  virtual bool getSongsFromSource(Null<bool> source, bool useListFile = true);
};

}  // namespace jivo::menus
