// New songs and new charts on the disk. What is there already is never touched, what fails leaves nothing behind, and
// after a crash in the middle the same one can be made again.
//
// Functions that make them return why nothing was made, or null.
#pragma once

#include "jivo/editors/charter/SongCreationRecord.h"

namespace jivo::editors::charter {

class SongFiles {
 public:
  static inline const String kSongExists =
      "The song you are trying to create alreadly exists, if you would like to override it delete the song first!";
  static inline const String kChartExists =
      "The chart you are trying to create alreadly exists, if you would like to override it delete the chart first!";

  static bool isFileName(const String& name);  // a single one, that leads nowhere else

  // In any letter case, as files are found.
  static bool isNamed(const Array<String>& difficulties, const String& name);

  // The text with which a song's own file names a new difficulty; null where it needs none.
  static String naming(const String& metaFile, const backend::chart::ChartMetaData& song, const String& difficulty);

  static String createSong(const SongCreationRecord& song);
  // Also tells the song's own file of the new difficulty, if that names any.
  static String createChart(const backend::chart::ChartMetaData& song, const String& difficulty,
                            const backend::chart::ChartData& chart);
};

}  // namespace jivo::editors::charter
