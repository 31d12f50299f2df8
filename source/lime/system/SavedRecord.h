// A record in a file that several instances of the game may share: a mod author may play in one window and edit charts
// in the other.
//
// Each instance writes only its own changes, into the current version of the file (three-way merge). If two instances
// have changed the same value, the later write wins, unless "stays" decides otherwise. Only open() reads what others
// have changed.
#pragma once

#include <string>

#include "runtime/SavedText.h"

namespace lime::system {

class SavedRecord {
 public:
  SavedText::Stays stays = nullptr;

  // Reads the record; "data" is empty if there is no file. Returns false if the file can't be read: then the file is
  // renamed, so that the player can still rescue its contents.
  bool open(const std::string& file, Record& data);
  // Writes this instance's changes. If that fails, throws the reason and leaves the file unchanged.
  void write(const Record& data);
  // Deletes all values, also those that other instances have written. Throws like write().
  void erase();
  const std::string& path() const { return file_; }  // empty if the file must not be overwritten

 private:
  void replace(const std::string& text);

  std::string file_;
  std::string known_ = "{}";  // base of the merge: the record as this game last read or wrote it
};

}  // namespace lime::system
