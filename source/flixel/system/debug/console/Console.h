// The parts of a command line: what was typed before, and what a line means.
#pragma once

#include "runtime/runtime.h"

namespace flixel::system::debug::console {

class ConsoleHistory : public Object {
 public:
  using Self = ConsoleHistory;
  void construct() {}

  static constexpr int MAX_LENGTH = 50;
  Array<String> commands = Array<String>::make();
  PROPERTY_READER(bool, isEmpty);
  virtual void addCommand(const String& command);  // once, at the end
  virtual String getPreviousCommand();             // further and further back
  virtual String getNextCommand();                 // and forward again, up to an empty line
  virtual void clear();
  bool get_isEmpty() { return commands.isEmpty(); }

 private:
  int index_ = 0;
};

// Understands names with points, what is to be written there, and calls with plain values:
//   FlxG.width     FlxG.camera.zoom = 2     FlxG.state.members.length     FlxG.camera.shake(0.1)
class Interp : public Object {
 public:
  using Self = Interp;
  void construct();
  Map<String, Value> variables = Map<String, Value>::make();  // FlxG is there
  virtual Value execute(const String& line);                  // throws what is wrong

 private:
  Value resolve(const String& path, Value* owner = nullptr, String* last = nullptr);
  Value literal(const String& text);
};

}  // namespace flixel::system::debug::console
