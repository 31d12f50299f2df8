// Saves the files of an editor, and detects conflicts with other programs: it keeps a hash of each file's content, as
// the editor last read or wrote it. If the file has changed since, the player has to agree before the editor overwrites
// it.
//
//   files.recordContent(path);                           // after reading it
//   const Refusal refusal = files.save({{path, text}});  // checks all files before it writes the first one
//   if (refusal) files.resolveRefusal(this, refusal, retry);  // shows why, or asks whether to overwrite and retries
#pragma once

#include <map>
#include <string>
#include <vector>

#include "flixel/FlxState.h"

namespace jivo::editors {

// Path and new content of a file that is to be written.
struct Draft {
  String path, text;
};

// The reason why files weren't saved. Converts to false if all files were saved.
struct Refusal {
  String why;
  String file = nullptr;  // the file that the player may decide to overwrite, or null
  explicit operator bool() const { return static_cast<bool>(why); }
};

class KnownFiles {
 public:
  void recordContent(const String& path);
  // After this call, save() refuses to overwrite the file until the player agrees. Used after "Save as" to another
  // file, because the player may want to keep the old file as it is. "why" is shown in the question; the default text
  // fits "Save as". "same" is the editor's current text if the file already contains all changes, else null. As long as
  // the text to save is equal to "same", save() skips the file.
  void guard(const String& path, const String& same, const String& why = kElsewhere);
  bool isGuarded(const String& path) const;
  String whyConfirm(const String& path) const;  // why the player must confirm overwriting this file, or null
  bool needsWrite(const Draft& draft) const;    // false if the file is guarded and there is no change to write

  Refusal save(std::vector<Draft> drafts);
  // If the player may overwrite the file, asks whether to do so, and calls "retry" if the answer is yes. Otherwise
  // shows the error on the screen.
  void resolveRefusal(const Ref<flixel::FlxState>& screen, const Refusal& refusal, const Function& retry);
  static bool isSame(const String& path, const String& other);
  int writes = 0;  // number of files written so far

 private:
  static inline const String kElsewhere = "You saved this elsewhere, but what is open is still ";
  struct File {
    size_t content = 0;  // hash of the file's text
    String guardReason, same;
  };
  std::map<std::string, File> files_;
};

}  // namespace jivo::editors
