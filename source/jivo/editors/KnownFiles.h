// The files that an editor has open, as it read or wrote them last. What stands there otherwise, such as another
// program's changes, is lost only where the player says so.
//
//   files.know(path);                                    // it was just read
//   const Refusal refusal = files.save({{path, text}});  // all are checked before the first one is written
//   if (refusal) files.resolveRefusal(this, refusal, retry);  // shows why, or asks whether to overwrite and retries
#pragma once

#include <map>
#include <string>
#include <vector>

#include "flixel/FlxState.h"

namespace jivo::editors {

// What a file is to hold.
struct Draft {
  String path, text;
};

// Why something isn't saved; false where it is.
struct Refusal {
  String why;
  String file = nullptr;  // that the player may allow to write over
  explicit operator bool() const { return static_cast<bool>(why); }
};

class KnownFiles {
 public:
  void know(const String& path);
  // From now on the player is asked, and told why, before this file is written over: "Save as" went elsewhere, perhaps
  // to keep it as it is. "Same" is a text that says what it holds, if there is one: a draft of that isn't due.
  void guard(const String& path, const String& same, const String& why = kElsewhere);
  bool isGuarded(const String& path) const;
  String doubt(const String& path) const;     // what the player is asked, or null
  bool needsWrite(const Draft& draft) const;  // whether there is anything to write

  Refusal save(std::vector<Draft> drafts);
  // Shows the error on the screen or, if the player may overwrite the file, asks and then calls "retry".
  void resolveRefusal(const Ref<flixel::FlxState>& screen, const Refusal& refusal, const Function& retry);
  static bool isSame(const String& path, const String& other);
  int writes = 0;  // so far

 private:
  static inline const String kElsewhere = "You saved this elsewhere, but what is open is still ";
  struct File {
    size_t content = 0;  // its hash
    String doubt, same;
  };
  std::map<std::string, File> files_;
};

}  // namespace jivo::editors
