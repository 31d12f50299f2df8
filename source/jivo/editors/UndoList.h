// Undo and redo history of an editor, newest change first. Also knows whether anything has changed since the last save.
//
//   undos->addToUndo(change);              // after making the change
//   if (Value change = undos->undo()) …    // the editor has to revert it
//   undos->save();                         // after writing the file
//
// A change can be any value: this class never looks into it.
#pragma once

#include <vector>

#include "runtime/runtime.h"

namespace jivo::editors {

class UndoList : public Object {
 public:
  using Self = UndoList;
  void construct() {}

  Array<Value> undoList = Array<Value>::make();
  Array<Value> redoList = Array<Value>::make();
  int savedLength = 0;
  PROPERTY_READER(bool, unsaved);
  bool get_unsaved();

  void addToUndo(const Value& change);
  Value undo();  // returns the change to revert, or null
  Value redo();
  void save();                           // marks the current state as saved; writes no file
  HIDDEN void unsave() { saved_ = -1; }  // unsaved until the next save(), even if all changes are undone
  HIDDEN int newest();                   // number of the newest change that isn't undone

 private:
  // Gives each new change a number. save() stores the newest number, by which the saved state is recognised later. The
  // change itself can't be used for this, because editors may replace changes in the lists. Neither can the list's
  // length, because it is the same after an undo and a new change.
  void numberNew();
  std::vector<int> numbers_, undone_;
  int last_ = 0, dropped_ = 0, saved_ = 0;
};

}  // namespace jivo::editors
