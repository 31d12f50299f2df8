// What an editor can undo and redo, newest first, and whether anything changed since it was saved.
//
//   undos->addToUndo(change);              // after it was made
//   if (Value change = undos->undo()) …    // takes it back
//   undos->save();                         // after the file was written
//
// The records are the editor's own: the list never looks inside one.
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
  Value undo();  // null when there is nothing
  Value redo();
  void save();
  HIDDEN void unsave() { saved_ = -1; }  // whatever is undone
  HIDDEN int newest();                   // the number of the last change

 private:
  // Records get replaced and lengths come back, so each change has a number, the newest last.
  void numberNew();
  std::vector<int> numbers_, undone_;
  int last_ = 0, dropped_ = 0, saved_ = 0;
};

}  // namespace jivo::editors
