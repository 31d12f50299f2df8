// Reads and writes the files of a song: a chart for each difficulty, what is known about the song, and the
// events that all difficulties share.
//
// A song that is damaged or missing still plays: what was wrong is logged, and an empty chart or the defaults
// take its place.
#pragma once

#include "jivo/backend/chart/ChartData.h"

namespace jivo::backend::chart {

// What the files of the chart held that was read last. Whoever writes them again keeps it.
struct ChartRead {
  bool missing = false, damaged = false;
  Record meta;                 // what the chart itself said of the song; null when that was nothing
  int sharedEvents = 0;        // how many of the events, the last ones, all difficulties share
  bool sharedUnsaved = false;  // their own file has older ones
};

class Chart : public Object {
 public:
  static inline int defaultColor = 0xFF9271FD;

  HIDDEN static inline ChartRead lastRead;

  // Of any layout that is known, with the song's metadata and the shared events.
  static ChartData parse(const String& songName, const String& difficulty = "normal");
  // fromMods tells where difficulties are looked for when no file names them.
  static ChartMetaData loadChartMeta(const String& songName, const String& difficulty = "normal",
                                     Null<bool> fromMods = {});
  static Array<ChartEvent> loadEventsJson(const String& songName);  // null when there are none
  // Those that have a chart, in capital letters.
  HIDDEN static Array<String> findDifficulties(const String& songName, Null<bool> source = {});
  // Those that have a name: an empty field or a comma too many leaves others in the files.
  HIDDEN static Array<String> named(const Array<String>& difficulties);

  // Returns what was written: the chart without what only counts while the game runs. The settings are
  // saveMetaInChart and saveEventsInChart (true unless given), prettyPrint, overrideExistingMeta and folder.
  static ChartData save(const String& songFolderPath, const ChartData& chart, const String& difficulty = "normal",
                        const Record& saveSettings = {});
  // The same for those who tell the player themselves. Returns why not all of it reached the disk, or null.
  HIDDEN static String save(const String& songFolderPath, const ChartData& chart, const String& difficulty,
                            const Record& saveSettings, ChartData& written);
  // A chart whose shared events are about to be saved, too, says what they were and will be. So neither of the two
  // files is ever alone with events that moved from one to the other.
  HIDDEN static void announceEvents(ChartData chart, const String& songName, const Array<ChartEvent>& events);
  static ChartData filterChartForSaving(const ChartData& chart, const Value& saveMetaInChart = {},
                                        const Value& saveEventsInChart = {});
  // The number of a note type by its name, which the chart learns if it is new. 0 is the default note.
  static int addNoteType(const ChartData& chart, const String& noteTypeName);
  // The file with the voices of all singers; null when there are none, or each line has its own.
  HIDDEN static String sharedVoices(const ChartData& chart, const String& songName, const String& difficulty);
};

}  // namespace jivo::backend::chart
