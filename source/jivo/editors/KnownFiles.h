// The files that an editor has open, as it read or wrote them last. What another program has written there since is
// lost only where the player says so.
//
//   files.know(path);                         // it was just read
//   const String why = files.write(path, text);
//   if (files.isSaved(this, why, again)) …    // else the screen says why, or asks, and then does it "again"
#pragma once

#include <map>
#include <string>

#include "flixel/FlxState.h"

namespace jivo::editors {

class KnownFiles {
 public:
  void know(const String& path);
  // "Save as" went elsewhere: the player may want to keep this one as it is. Null, or the text that says the same.
  void spare(const String& path, const String& same);
  bool isSpared(const String& path) const;
  String check(const String& path);                        // why it can't be written over unasked, or null
  String refusal(const String& path);                      // why it can't be written at all, or null
  String write(const String& path, const Value& content);  // why it couldn't, or null
  bool isSaved(const Ref<flixel::FlxState>& screen, const String& why, const Function& again);
  bool isToAsk(const String& why) const { return why && why == why_; }  // whether a check said so
  static bool isSame(const String& path, const String& other);
  int writes = 0;  // so far

 private:
  std::map<std::string, size_t> contents_;  // hashes
  std::map<std::string, String> spared_;
  String asked_, why_;  // the last that a check refused
};

}  // namespace jivo::editors
