// All notes of the editor, sorted by step. Only notes near the playhead are updated and drawn. CharterBackdropGroup
// draws them, each in the column of its strum line.
#pragma once

#include <vector>

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

class CharterNoteGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterNoteGroup;

  Ref<CharterNote> __loopSprite;  // current note of forEach, otherwise null
  double max = 0;                 // distance from the playhead, in steps, up to which notes are updated and drawn
  bool __currentlyLooping = false;
  bool autoSort = true;  // false while many notes are added or removed; call sortNotes afterwards
  int __lastSort = 0;

  static double getVar(const Ref<CharterNote>& note) { return note->step; }
  static double getVarForEachAdd(const Ref<CharterNote>& note) { return note->step + note->susLength; }
  static double getVarForEachRemove(const Ref<CharterNote>& note) { return note->step - note->susLength; }

  void destroy() override;
  void update(double elapsed) override;
  void draw() override {}
  Ref<flixel::FlxBasic> add(const Ref<flixel::FlxBasic>& note) override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& note, bool splice = true) override;
  // Calls the function for the notes near the playhead, then for all selected notes, wherever they are.
  void forEach(const Function& function, bool recurse = false) override;
  // Calls "visit" for the notes on the screen, the selected notes last. The function may add and remove notes.
  template <class Visit>
  HIDDEN void visitSeen(Visit visit) {
    this->visit(false, visit);
  }
  // All notes at this position. An opened chart may have several, but the editor never adds a second note there,
  // because two notes would look like one.
  HIDDEN std::vector<Ref<CharterNote>> notesAt(double step, int strumLineID, int id) const;
  // Graphic and animation that all notes share, because a chart may have tens of thousands of notes.
  HIDDEN Ref<flixel::FlxSprite> sharedSprite;
  virtual void sortNotes();
  void updateNoteIDs();
  void preallocate(int count);  // replaces the members by this number of empty slots

 private:
  template <class Visit>
  void visit(bool allSelected, Visit visit) {
    std::vector<Ref<CharterNote>> notes = std::exchange(found_, {});
    gather(notes, allSelected);
    const bool looping = std::exchange(__currentlyLooping, true);
    for (const Ref<CharterNote>& note : notes) visit(note.get());
    __currentlyLooping = looping;
    notes.clear();
    found_ = std::move(notes);  // keeps the allocated memory for the next call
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
