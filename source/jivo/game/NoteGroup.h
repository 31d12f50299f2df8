// The notes of a strum line, sorted by time, the latest first.
//
// Loops run from the end of the list, and stop at the first note that is more than "limit" ahead of the song, so that a
// frame processes only nearby notes. Notes may be added and removed during a loop, and loops may be nested.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/game/Note.h"

namespace jivo::game {

using flixel::FlxBasic;

class NoteGroup : public flixel::group::FlxTypedGroup {
 public:
  Ref<Note> __loopSprite;  // the current note of the running loop
  int i = 0;               // index of the next note in the loop
  bool __currentlyLooping = false;
  double __time = -1;   // song position when the last loop began
  double limit = 1500;  // milliseconds ahead of the song: loops stop at later notes
  Null<double> __forcedSongPos;

  double __getSongPos();
  void preallocate(int count);  // replaces all members by this many empty slots
  void addNotes(const Array<Ref<Note>>& notes);
  void sortNotes();
  HIDDEN void addInOrder(const Ref<Note>& note);  // the group must be sorted

  void update(double elapsed) override;
  void draw() override;
  Ref<FlxBasic> remove(const Ref<FlxBasic>& note, bool splice = false) override;
  void forEach(const Function& function, bool recurse = false) override;
  void forEachAlive(const Function& function, bool recurse = false) override;
  virtual Ref<Note> get(int id);  // 0 is the earliest note

 private:
  // State of a running loop. A nested loop uses "i", too, and restores it when it ends.
  class Cursor {
   public:
    explicit Cursor(NoteGroup* group);
    ~Cursor();
    Cursor(const Cursor&) = delete;
    void shift(int from, int by);  // adjusts running loops when a note is inserted (by: 1) or removed (-1) at "from"

   private:
    NoteGroup* group_;
    Cursor* outer_;
    int next_;  // saved "i" of the outer loop, restored when this loop ends
  };
  class Looping {
   public:
    explicit Looping(NoteGroup* group) : group_(group), before_(std::exchange(group->__currentlyLooping, true)) {}
    ~Looping() { group_->__currentlyLooping = before_; }
    Looping(const Looping&) = delete;

   private:
    NoteGroup* group_;
    bool before_;
  };

  template <class Filter, class Visit>
  void walk(Filter filter, Visit visit) {
    Ref<NoteGroup> held(this);
    Cursor cursor(this);
    while (i >= 0 && members) {
      __loopSprite = members.object()->at(i--).to<Ref<Note>>();
      Ref<Note> note = __loopSprite;
      if (!note || !note->exists || !filter(note.get())) continue;
      if (note->strumTime - __time > limit) return;
      visit(note);
    }
  }
  Cursor* cursor_ = nullptr;
};

}  // namespace jivo::game
