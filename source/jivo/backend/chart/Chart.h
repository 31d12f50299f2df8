// Reads and writes the files of a song: a chart for each difficulty, the song's metadata, and the events that all
// difficulties share.
//
// A song with damaged or missing files can still be played: the errors are logged, and the valid part, an empty chart
// or default values are used.
#pragma once

#include "jivo/backend/chart/ChartData.h"

namespace jivo::backend::chart {

// What Chart::parse() found in the files that it read last. The chart editor needs this to save each value to the file
// that the value came from.
struct ChartRead {
  bool missing = false, damaged = false;
  Record meta;                 // metadata in the chart's own file; null if there is none
  int sharedEvents = 0;        // number of shared events, which come last in the chart's list of events
  bool sharedUnsaved = false;  // the chart's file had newer shared events than events.json: see announceEvents()
};

class Chart : public Object {
 public:
  static inline int defaultColor = 0xFF9271FD;

  HIDDEN static inline ChartRead lastRead;

  // Reads a chart in any supported format, and adds the song's metadata and the shared events.
  static ChartData parse(const String& songName, const String& difficulty = "normal");
  // Returns the song's metadata. If it lists no difficulties, finds all difficulties that have a chart. "fromMods" says
  // where to search for charts if there is no metadata file: in mods (true), in the game (false), or where this
  // difficulty's chart is (null).
  static ChartMetaData loadChartMeta(const String& songName, const String& difficulty = "normal",
                                     Null<bool> fromMods = {});
  static Array<ChartEvent> loadEventsJson(const String& songName);  // null if events.json is missing or invalid
  // Difficulties that have a chart, in upper case.
  HIDDEN static Array<String> findDifficulties(const String& songName, Null<bool> source = {});
  // Removes empty names, which an empty input field or an extra comma has left in the files.
  HIDDEN static Array<String> withoutEmptyNames(const Array<String>& difficulties);

  // Writes the chart, and meta.json if there is none; shows errors in a message box. Returns the written chart, without
  // fields that are used only while the game runs. The settings are saveMetaInChart and saveEventsInChart (true by
  // default), prettyPrint, overrideExistingMeta and folder. The chart editor saves through ChartFiles instead.
  static ChartData save(const String& songFolderPath, const ChartData& chart, const String& difficulty = "normal",
                        const Record& saveSettings = {});
  // Like the function above, but returns the error instead of showing it (null: saved). "written" receives the written
  // chart.
  HIDDEN static String save(const String& songFolderPath, const ChartData& chart, const String& difficulty,
                            const Record& saveSettings, ChartData& written);
  // Stores the old and the new shared events in the chart, like a write-ahead log. Call it before saving a chart
  // together with changed shared events. If the game ends after only the chart was written, parse() uses the new shared
  // events, so that events moved from one file to the other are neither lost nor duplicated.
  HIDDEN static void announceEvents(ChartData chart, const String& songName, const Array<ChartEvent>& events);
  static ChartData filterChartForSaving(const ChartData& chart, const Value& saveMetaInChart = {},
                                        const Value& saveEventsInChart = {});
  // Returns the number of a note type, and adds the name to the chart if it is new. 0 is the default note.
  static int addNoteType(const ChartData& chart, const String& noteTypeName);
  // Returns the id of the file with the voices of all singers. Null if the song has no voices, or if its strum lines
  // have separate voice files.
  HIDDEN static String sharedVoices(const ChartData& chart, const String& songName, const String& difficulty);
};

}  // namespace jivo::backend::chart
