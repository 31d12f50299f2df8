// The notes of a line, the latest first. Walking starts at the end and stops at the first note that is more
// than "limit" ahead of the song, so a frame costs only what is near. Notes may go while the group is walked,
// and what is called for one of them may walk the group itself.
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
  HIDDEN void addInOrder(const Ref<Note>& note);  // to a group that is sorted

  void update(double elapsed) override;
  void draw() override;
  Ref<FlxBasic> remove(const Ref<FlxBasic>& note, bool splice = false) override;
  void forEach(const Function& function, bool recurse = false) override;
  void forEachAlive(const Function& function, bool recurse = false) override;
  virtual Ref<Note> get(int id);  // counted from the earliest

 private:
  // A walk that is under way. An inner one takes over "i" and gives it back.
  class Cursor {
   public:
    explicit Cursor(NoteGroup* group);
    ~Cursor();
    Cursor(const Cursor&) = delete;
    void shift(int from, int by);  // the notes from there on moved

   private:
    NoteGroup* group_;
    Cursor* outer_;
    int next_;  // of the outer one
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

  template <class Wanted, class Visit>
  void walk(Wanted wanted, Visit visit) {
    Ref<NoteGroup> held(this);
    Cursor cursor(this);
    while (i >= 0 && members) {
      __loopSprite = members.object()->at(i--).to<Ref<Note>>();
      Ref<Note> note = __loopSprite;
      if (!note || !note->exists || !wanted(note.get())) continue;
      if (note->strumTime - __time > limit) return;
      visit(note);
    }
  }
  Cursor* cursor_ = nullptr;
};

}  // namespace jivo::game
