/*
 * Keeps both histories and gives each change a number, so that a saved state can be recognised.
 * "numbers_" runs oldest first, opposite to "undoList": its last number belongs to undoList[0].
 */
#include "jivo/editors/UndoList.h"

#include "jivo/options/Options.h"

namespace jivo::editors {

// Updates "numbers_" after scripts have changed "undoList" directly.
void UndoList::numberNew() {
  // If scripts have shortened the list, the newest numbers are cut off, and added changes get
  // fresh ones.
  numbers_.resize(std::min<size_t>(numbers_.size(), undoList.length()));
  while (numbers_.size() < static_cast<size_t>(undoList.length())) numbers_.push_back(++last_);
}

int UndoList::newest() {
  numberNew();
  return numbers_.empty() ? dropped_ : numbers_.back();
}

void UndoList::addToUndo(const Value& change) {
  numberNew();
  redoList = Array<Value>::make();
  undone_.clear();
  undoList.unshift(change);
  numbers_.push_back(++last_);
  const int most = std::max(options::Options::maxUndos, 0);
  while (undoList.length() > most) {
    undoList.pop();
    // Once everything is undone, newest() returns this number. With maxUndos 2, three changes
    // leave 1 here, so a save made before them doesn't match.
    dropped_ = numbers_.front();
    numbers_.erase(numbers_.begin());
  }
}

Value UndoList::undo() {
  if (undoList.isEmpty()) return {};
  undone_.push_back(newest());
  numbers_.pop_back();
  redoList.unshift(undoList.shift());
  return redoList[0];
}

Value UndoList::redo() {
  if (redoList.isEmpty()) return {};
  numberNew();
  numbers_.push_back(undone_.empty() ? ++last_ : undone_.back());
  if (!undone_.empty()) undone_.pop_back();
  undoList.unshift(redoList.shift());
  return undoList[0];
}

void UndoList::save() {
  savedLength = undoList.length();
  saved_ = newest();
}

bool UndoList::get_unsaved() { return newest() != saved_; }

}  // namespace jivo::editors
