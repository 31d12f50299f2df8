// Creates the files of new songs and charts, and never overwrites existing files. A failure leaves nothing behind, and
// after a crash halfway the same song or chart can be created again.
//
// createSong and createChart return the error, or null.
#pragma once

#include "jivo/editors/charter/SongCreationRecord.h"

namespace jivo::editors::charter {

class SongFiles {
 public:
  static inline const String kSongExists =
      "The song you are trying to create alreadly exists, if you would like to override it delete the song first!";
  static inline const String kChartExists =
      "The chart you are trying to create alreadly exists, if you would like to override it delete the chart first!";

  static bool isFileName(const String& name);  // whether a file can have this name; false for paths

  // Whether the list contains the name. Case-insensitive, like the search for files.
  static bool isNamed(const Array<String>& difficulties, const String& name);

  // Name of the song's metadata file for this difficulty: "meta-DIFFICULTY" if there is one, else "meta". The menus
  // read the file for "normal", also the list of difficulties.
  static String metaName(const String& song, const String& difficulty = "normal");

  // Returns the new text of the song's metadata file, with the difficulty in its list; null if the file needs no
  // change.
  static String metaWithDifficulty(const String& metaFile, const backend::chart::ChartMetaData& song,
                                   const String& difficulty);

  static String createSong(const SongCreationRecord& song);
  // Creates the chart's file. Also adds the difficulty to the song's metadata, unless they have no list of
  // difficulties.
  static String createChart(const backend::chart::ChartMetaData& song, const String& difficulty,
                            const backend::chart::ChartData& chart);
};

}  // namespace jivo::editors::charter
