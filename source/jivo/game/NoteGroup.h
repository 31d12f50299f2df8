// The notes of a line, the latest first. Walking starts at the end and stops at the first note that is more
// than "limit" ahead of the song, so a frame costs only what is near. Notes may go while the group is walked.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/game/Note.h"

namespace jivo::game {

using flixel::FlxBasic;

class NoteGroup : public flixel::group::FlxTypedGroup {
 public:
  Ref<Note> __loopSprite;  // the one visited
  int i = 0;               // the next one
  bool __currentlyLooping = false;
  double __time = -1;   // of the song when the last walk began
  double limit = 1500;  // milliseconds
  Null<double> __forcedSongPos;

  double __getSongPos();
  void preallocate(int count);  // so many empty slots
  void addNotes(const Array<Ref<Note>>& notes);
  void sortNotes();

  void update(double elapsed) override;
  void draw() override;
  Ref<FlxBasic> remove(const Ref<FlxBasic>& note, bool splice = false) override;
  void forEach(const Function& function, bool recurse = false) override;
  void forEachAlive(const Function& function, bool recurse = false) override;
  virtual Ref<Note> get(int id);  // counted from the earliest
};

}  // namespace jivo::game
