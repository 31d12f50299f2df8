// Calls callbacks when the mouse is over an object or clicks on it. Only the topmost object under the mouse gets
// events. If its "mouseChildren" is true, the next object below it gets them as well, and so on. Objects that were
// added later count as being on top of earlier ones.
//
// Usually used through FlxMouseEvent, which creates its own manager:
//   FlxMouseEvent::add(sprite, onClick);
#pragma once

#include "flixel/FlxObject.h"
#include "flixel/input/mouse/FlxMouseButton.h"

namespace flixel::input::mouse {

class FlxMouseEventManager : public FlxBasic {
 public:
  static constexpr int maxDoubleClickDelay = 500;  // in milliseconds

  // All callbacks are called with the object.
  virtual void add(const Ref<FlxObject>& object, const Function& onMouseDown = {}, const Function& onMouseUp = {},
                   const Function& onMouseOver = {}, const Function& onMouseOut = {}, bool mouseChildren = false,
                   bool mouseEnabled = true, bool pixelPerfect = true, const Array<int>& mouseButtons = {});
  virtual void remove(const Ref<FlxObject>& object);
  virtual void removeAll() { entries_.clear(); }
  virtual void reorder();  // sorts the objects by their current z-order in the state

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
  enum Kind { Out, Over, Move, Down, Up, Click, DoubleClick, Wheel, kKinds };  // callbacks run in this order
  struct Entry {
    Ref<FlxObject> object;
    Function callbacks[kKinds];
    Array<int> buttons;
    bool children, enabled, pixelPerfect;
    bool over = false, down = false;
    int clicked = -maxDoubleClickDelay;  // time of the last click, in milliseconds
  };
  Entry* find(const Ref<FlxObject>& object);
  void set(const Ref<FlxObject>& object, Kind kind, const Function& callback);
  void callListener(const Ref<FlxObject>& object, Kind kind);
  void addButtonEvents(Entry& entry, std::vector<std::pair<Ref<FlxObject>, Kind>>& events);
  static bool isUnderMouse(const Entry& entry);
  std::vector<Entry> entries_;
};

class FlxMouseEvent : public Object {
 public:
  static inline Ref<FlxMouseEventManager> globalManager;  // a plugin, created lazily; a state switch empties it
  static void add(const Ref<FlxObject>& object, const Function& onMouseDown = {}, const Function& onMouseUp = {},
                  const Function& onMouseOver = {}, const Function& onMouseOut = {}, bool mouseChildren = false,
                  bool mouseEnabled = true, bool pixelPerfect = true, const Array<int>& mouseButtons = {});
  static void remove(const Ref<FlxObject>& object);
  static void removeAll();
};

}  // namespace flixel::input::mouse
