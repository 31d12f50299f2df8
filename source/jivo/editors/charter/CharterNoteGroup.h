// All notes of the editor, the earliest first. Only those near the song's position are updated and drawn; the grid's
// columns draw them.
#pragma once

#include <vector>

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

class CharterNoteGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterNoteGroup;

  Ref<CharterNote> __loopSprite;  // the one that is visited
  double max = 0;                 // how many steps away they are still visited
  bool __currentlyLooping = false;
  bool autoSort = true;  // false while many are added or removed, until sortNotes
  int __lastSort = 0;

  static double getVar(const Ref<CharterNote>& note) { return note->step; }
  static double getVarForEachAdd(const Ref<CharterNote>& note) { return note->step + note->susLength; }
  static double getVarForEachRemove(const Ref<CharterNote>& note) { return note->step - note->susLength; }

  void destroy() override;
  void update(double elapsed) override;
  void draw() override {}
  Ref<flixel::FlxBasic> add(const Ref<flixel::FlxBasic>& note) override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& note, bool splice = true) override;
  // Those near the song's position, then all that are selected.
  void forEach(const Function& function, bool recurse = false) override;
  // What is on the screen, selected or not. The group may change meanwhile.
  template <class Visit>
  HIDDEN void visitSeen(Visit visit) {
    this->visit(false, visit);
  }
  // All that stand there. Two look like one, so the editor never puts a second.
  HIDDEN std::vector<Ref<CharterNote>> standingAt(double step, int strumLineID, int id) const;
  HIDDEN Ref<flixel::FlxSprite> look;  // shared by tens of thousands: their picture and animation
  virtual void sortNotes();
  void updateNoteIDs();
  void preallocate(int count);  // so many empty slots

 private:
  template <class Visit>
  void visit(bool allSelected, Visit visit) {
    std::vector<Ref<CharterNote>> notes = std::exchange(found_, {});
    gather(notes, allSelected);
    const bool looping = std::exchange(__currentlyLooping, true);
    for (const Ref<CharterNote>& note : notes) visit(note.get());
    __currentlyLooping = looping;
    notes.clear();
    found_ = std::move(notes);  // keeps the room
  }
  void gather(std::vector<Ref<CharterNote>>& notes, bool allSelected);
  double centre() const;  // of the view, in steps
  CharterNote* noteAt(int index) const;
  int firstFrom(double step) const;
  int find(const CharterNote* note) const;
  std::vector<Ref<CharterNote>> found_;
  unsigned visits_ = 0;
};

}  // namespace jivo::editors::charter
