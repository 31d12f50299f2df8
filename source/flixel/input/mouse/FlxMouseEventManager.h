// Tells objects what the mouse does to them. Only the topmost one under the mouse hears of it, and those
// below it as long as each lets its "children" hear, too. Later ones lie above earlier ones.
//
// Usually through FlxMouseEvent, whose manager is always there:
//   FlxMouseEvent::add(sprite, onClick);
#pragma once

#include "flixel/FlxObject.h"
#include "flixel/input/mouse/FlxMouseButton.h"

namespace flixel::input::mouse {

class FlxMouseEventManager : public FlxBasic {
 public:
  static constexpr int maxDoubleClickDelay = 500;  // in milliseconds

  // All callbacks get the object.
  virtual void add(const Ref<FlxObject>& object, const Function& onMouseDown = {}, const Function& onMouseUp = {},
                   const Function& onMouseOver = {}, const Function& onMouseOut = {}, bool mouseChildren = false,
                   bool mouseEnabled = true, bool pixelPerfect = true, const Array<int>& mouseButtons = {});
  virtual void remove(const Ref<FlxObject>& object);
  virtual void removeAll() { entries_.clear(); }
  virtual void reorder();  // as the objects lie in the state now

#define CALLBACK(name) \
  void setMouse##name##Callback(const Ref<FlxObject>& object, const Function& callback) { set(object, name, callback); }
  CALLBACK(Down)
  CALLBACK(Up)
  CALLBACK(Click)
  CALLBACK(DoubleClick)
  CALLBACK(Over)
  CALLBACK(Out)
  CALLBACK(Move)
  CALLBACK(Wheel)
#undef CALLBACK
  void setObjectMouseEnabled(const Ref<FlxObject>& object, bool mouseEnabled);
  bool isObjectMouseEnabled(const Ref<FlxObject>& object);
  void setObjectMouseChildren(const Ref<FlxObject>& object, bool mouseChildren);
  bool isObjectMouseChildren(const Ref<FlxObject>& object);
  void setObjectPixelPerfect(const Ref<FlxObject>& object, bool pixelPerfect);
  void setObjectMouseButtons(const Ref<FlxObject>& object, const Array<int>& mouseButtons);

  void update(double elapsed) override;
  void destroy() override;

 private:
  enum Kind { Out, Over, Move, Down, Up, Click, DoubleClick, Wheel, kKinds };  // in the order of telling
  struct Entry {
    Ref<FlxObject> object;
    Function callbacks[kKinds];
    Array<int> buttons;
    bool children, enabled, pixelPerfect;
    bool over = false, down = false;
    int clicked = -maxDoubleClickDelay;  // when it last was
  };
  Entry* find(const Ref<FlxObject>& object);
  void set(const Ref<FlxObject>& object, Kind kind, const Function& callback);
  void tell(const Ref<FlxObject>& object, Kind kind);
  void pressed(Entry& entry, std::vector<std::pair<Ref<FlxObject>, Kind>>& news);
  static bool isUnderMouse(const Entry& entry);
  std::vector<Entry> entries_;
};

class FlxMouseEvent : public Object {
 public:
  static inline Ref<FlxMouseEventManager> globalManager;  // a plugin; forgets all when the state changes
  static void add(const Ref<FlxObject>& object, const Function& onMouseDown = {}, const Function& onMouseUp = {},
                  const Function& onMouseOver = {}, const Function& onMouseOut = {}, bool mouseChildren = false,
                  bool mouseEnabled = true, bool pixelPerfect = true, const Array<int>& mouseButtons = {});
  static void remove(const Ref<FlxObject>& object);
  static void removeAll();
};

}  // namespace flixel::input::mouse
