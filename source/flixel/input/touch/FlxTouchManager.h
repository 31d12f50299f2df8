// FlxG.touches: the fingers on the screen.
#pragma once

#include "flixel/input/FlxInput.h"
#include "flixel/input/FlxPointer.h"
#include "flixel/input/IFlxInputManager.h"

namespace lime::ui {
class Touch;
}

namespace flixel::input::touch {

// One finger: FlxPointer holds its position and "input" its pressed state. The events change both
// right away, while update() moves the state on from "just pressed" or "just released".
class FlxTouch : public FlxPointer {
 public:
  using Self = FlxTouch;
  void construct(double x = 0, double y = 0, int pointID = 0);

  // The id that Lime gave the finger; getByID() matches later events by it.
  int touchPointID = 0;
  Ref<FlxInput> input = make<FlxInput>();
  Ref<math::FlxBasePoint> justPressedPosition = math::FlxPoint::get();  // in the view of FlxG.camera
  // -1 from recycle() until update() sees the press, then the game's ticks at that update.
  int justPressedTimeInTicks = -1;
  PROPERTY_READER(bool, justReleased);
  PROPERTY_READER(bool, released);
  PROPERTY_READER(bool, pressed);
  PROPERTY_READER(bool, justPressed);

  virtual void update();
  virtual void recycle(double x, double y, int pointID);
  bool get_justReleased() { return input->justReleased; }
  bool get_released() { return input->released; }
  bool get_pressed() { return input->pressed; }
  bool get_justPressed() { return input->justPressed; }
  HIDDEN void move(double x, double y);  // x and y are fractions of the window's size, 0 to 1
};

// Listens to Lime's touch events from construct() until destroy().
class FlxTouchManager : public Object, public IFlxInputManager {
 public:
  using Self = FlxTouchManager;
  void construct();

  static constexpr int maxTouchPoints = 10;
  Array<Ref<FlxTouch>> list = Array<Ref<FlxTouch>>::make();  // fingers on the screen, and fingers just lifted

  Ref<FlxTouch> getByID(int touchPointID);
  // New touches are appended, so this is the one that has been in the list longest; null if there
  // is none.
  Ref<FlxTouch> getFirst() { return list.length() > 0 ? list[0] : nullptr; }
  // An array that is passed in loses its old contents and is returned; without one, a new array is
  // made.
  Array<Ref<FlxTouch>> justStarted(const Array<Ref<FlxTouch>>& touches = {}) {
    return gather(touches, FlxInputState::JUST_PRESSED);
  }
  Array<Ref<FlxTouch>> justReleased(const Array<Ref<FlxTouch>>& touches = {}) {
    return gather(touches, FlxInputState::JUST_RELEASED);
  }
  void reset() override;
  void update() override;
  void onFocus() override {}
  // Later move or end events of these fingers find no touch and are ignored.
  void onFocusLost() override { reset(); }
  void destroy() override;

 private:
  // Compares the state exactly: PRESSED would leave out touches that are JUST_PRESSED.
  Array<Ref<FlxTouch>> gather(const Array<Ref<FlxTouch>>& touches, int state);
  void onStart(const Ref<lime::ui::Touch>& touch);
  void onMove(const Ref<lime::ui::Touch>& touch);
  void onEnd(const Ref<lime::ui::Touch>& touch);
};

}  // namespace flixel::input::touch
