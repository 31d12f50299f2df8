// The player's highscores, each with its accuracy, misses and date.
#pragma once

#include "jivo/savedata/HighscoreEntry.h"
#include "runtime/RecordView.h"

namespace flixel::util {
class FlxSave;
}

namespace jivo::savedata {

class HighscoreRecord : public RecordView {
 public:
  using RecordView::RecordView;
  int score() const { return get<int>("score"_s); }
  double accuracy() const { return get<double>("accuracy"_s); }  // 0 to 1; -1 when nothing was rated
  int misses() const { return get<int>("misses"_s); }
  String date() const { return get<String>("date"_s); }  // null: never played
};

class JivoSave : public Object {
 public:
  // Sorted by entry: weeks, then songs, by name.
  static inline Map<Ref<HighscoreEntry>, HighscoreRecord> highscores =
      Map<Ref<HighscoreEntry>, HighscoreRecord>::make();
  static inline Ref<flixel::util::FlxSave> save;
  static inline bool __eventAdded = false;

  static void init();
  static void load();
  static void flush();
  // Deletes all highscores, including those that another instance of the game has saved. If the file can't be written,
  // keeps all highscores and returns false.
  HIDDEN static bool reset();

  // Names are case-insensitive. If there is no highscore yet, the record contains zeros.
  static HighscoreRecord getSongHighscore(const String& name, const String& difficulty,
                                          const Array<HighscoreChange>& changes = {});
  static HighscoreRecord getWeekHighscore(const String& name, const String& difficulty);
  // Replaces the stored highscore if the new record is better. Returns true if it was replaced.
  static bool setSongHighscore(const String& name, const String& difficulty, const HighscoreRecord& record,
                               const Array<HighscoreChange>& changes = {});
  static bool setWeekHighscore(const String& name, const String& difficulty, const HighscoreRecord& record);
  static HighscoreRecord safeGetHighscore(const Ref<HighscoreEntry>& entry);
  // Replaces the stored highscore if the new record is better, but doesn't write the file.
  static bool safeRegisterHighscore(const Ref<HighscoreEntry>& entry, const HighscoreRecord& record);
};

}  // namespace jivo::savedata
