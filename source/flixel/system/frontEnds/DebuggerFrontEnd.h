// FlxG.debugger, FlxG.console and FlxG.watch, for scripts of mods that still call them. The calls have no effect,
// because the engine has no debugger window.
#pragma once

#include "runtime/runtime.h"

namespace flixel::system::frontEnds {

class DebuggerFrontEnd : public Object {
 public:
  int precision = 3;  // decimal places in debug texts
  bool drawDebug = false;
  bool visible = false;
  Array<int> toggleKeys;

  virtual void track(const Value&, const String& = nullptr) {}
  virtual void toggleDrawDebug() { drawDebug = !drawDebug; }
};

class ConsoleFrontEnd : public Object {
 public:
  bool autoPause = true;

  virtual void registerObject(const String&, const Value&) {}
  virtual void registerFunction(const String&, const Function&, const String& = nullptr) {}
  virtual void registerClass(Class*) {}
  virtual void registerEnum(const Value&) {}
  virtual void removeByAlias(const String&) {}
  virtual void removeClass(Class*) {}
};

class WatchFrontEnd : public Object {
 public:
  virtual void add(const Value&, const String&, const String& = nullptr) {}
  virtual void remove(const Value&, const String& = nullptr) {}
  virtual void addQuick(const String&, const Value&) {}
  virtual void removeQuick(const String&) {}
  virtual void addExpression(const String&, const String& = nullptr) {}
  virtual void removeExpression(const String&) {}
  virtual void addFunction(const String&, const Function&) {}
  virtual void removeFunction(const String&) {}
  virtual void addMouse() {}
  virtual void removeMouse() {}
};

}  // namespace flixel::system::frontEnds
