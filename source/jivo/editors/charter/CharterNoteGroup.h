// All notes of the editor, the earliest first. Only those near the song's position are updated and drawn, and the
// selected ones; the grid's columns draw them.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

class CharterNoteGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterNoteGroup;

  Ref<CharterNote> __loopSprite;  // the one that is visited
  double max = 0;                 // how many steps away they are still visited
  bool __currentlyLooping = false;
  bool autoSort = true;
  int __lastSort = 0;

  static double getVar(const Ref<CharterNote>& note) { return note->step; }
  static double getVarForEachAdd(const Ref<CharterNote>& note) { return note->step + note->susLength; }
  static double getVarForEachRemove(const Ref<CharterNote>& note) { return note->step - note->susLength; }

  void update(double elapsed) override;
  void draw() override {}
  Ref<flixel::FlxBasic> add(const Ref<flixel::FlxBasic>& note) override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& note, bool splice = true) override;
  void forEach(const Function& function, bool recurse = false) override;
  virtual void sortNotes();
  void updateNoteIDs();
  void preallocate(int count);  // so many empty slots
};

}  // namespace jivo::editors::charter
