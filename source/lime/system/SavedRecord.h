// A record in a file that several games may have open: a charter plays in one window and edits in the other.
//
// Each game writes only what it has changed itself, into the file as it is by then. What both have changed is as the
// later one left it, unless "stays" says otherwise. What the others wrote is seen when the record is opened anew.
#pragma once

#include <string>

#include "runtime/SavedText.h"

namespace lime::system {

class SavedRecord {
 public:
  SavedText::Stays stays = nullptr;

  // An empty record where there is no file. False when there is one that can't be read: it is set aside under
  // another name, so that it can be rescued.
  bool open(const std::string& file, Record& data);
  // Throws why it couldn't; then the file is as it was.
  void write(const Record& data);
  // Everything, also what other games wrote meanwhile. Throws as write does.
  void erase();
  const std::string& path() const { return file_; }  // empty where it must not be written

 private:
  void replace(const std::string& text);

  std::string file_;
  std::string known_ = "{}";  // as which this game saw or left it last
};

}  // namespace lime::system
