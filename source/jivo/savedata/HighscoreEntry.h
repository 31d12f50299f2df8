// What a highscore belongs to.
#pragma once

#include "runtime/runtime.h"

namespace jivo::savedata {

// Ways to play a song that have scores of their own.
enum class HighscoreChange { CCoopMode, COpponentMode };

class HighscoreEntry : public EnumValue {
 public:
  static Ref<HighscoreEntry> HWeekEntry(const String& weekName, const String& difficulty) {
    return value<HighscoreEntry>(0, weekName, difficulty);
  }
  // The order of the changes counts.
  static Ref<HighscoreEntry> HSongEntry(const String& songName, const String& difficulty,
                                        const Array<HighscoreChange>& changes) {
    return value<HighscoreEntry>(1, songName, difficulty, shared(changes));
  }

 private:
  // Arrays are equal only to themselves, but entries with the same changes must be: they get the same array.
  static Array<HighscoreChange> shared(const Array<HighscoreChange>& changes);
};

}  // namespace jivo::savedata
