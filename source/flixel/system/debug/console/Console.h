// Parts of a debug console: the history of commands, and an interpreter for simple expressions.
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
  virtual void addCommand(const String& command);  // at the end; an earlier equal command is removed
  virtual String getPreviousCommand();             // goes back by one command at each call
  virtual String getNextCommand();                 // goes forward by one command; empty after the last command
  virtual void clear();
  bool get_isEmpty() { return commands.isEmpty(); }

 private:
  int index_ = 0;
};

// Evaluates member paths, assignments to them, and method calls whose arguments are literals or member paths:
//   FlxG.width     FlxG.camera.zoom = 2     FlxG.state.members.length     FlxG.camera.shake(0.1)
class Interp : public Object {
 public:
  using Self = Interp;
  void construct();
  Map<String, Value> variables = Map<String, Value>::make();  // contains FlxG from the start
  virtual Value execute(const String& line);                  // throws if the line is invalid

 private:
  Value resolve(const String& path, Value* owner = nullptr, String* last = nullptr);
  Value literal(const String& text);
};

}  // namespace flixel::system::debug::console
