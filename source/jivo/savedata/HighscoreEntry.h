// Map key of a highscore: a week or a song, with its difficulty.
#pragma once

#include "runtime/runtime.h"

namespace jivo::savedata {

// Play modes of a song that have highscores of their own.
enum class HighscoreChange { CCoopMode, COpponentMode };

class HighscoreEntry : public EnumValue {
 public:
  static Ref<HighscoreEntry> HWeekEntry(const String& weekName, const String& difficulty) {
    return value<HighscoreEntry>(0, weekName, difficulty);
  }
  // Two entries are different if their "changes" are in a different order.
  static Ref<HighscoreEntry> HSongEntry(const String& songName, const String& difficulty,
                                        const Array<HighscoreChange>& changes) {
    return value<HighscoreEntry>(1, songName, difficulty, shared(changes));
  }

 private:
  // Returns the interned array with these changes: arrays are compared by identity, but entries with equal changes must
  // be equal.
  static Array<HighscoreChange> shared(const Array<HighscoreChange>& changes);
};

}  // namespace jivo::savedata
