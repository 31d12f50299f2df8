// FlxG.mouse: position, buttons and wheel of the mouse, and its cursor.
#pragma once

#include "flixel/input/FlxPointer.h"
#include "flixel/input/IFlxInputManager.h"
#include "flixel/input/mouse/FlxMouseButton.h"
#include "flixel/system/replay/FrameRecord.h"

namespace openfl::display {
class Bitmap;
class BitmapData;
class Sprite;
class Stage;
}  // namespace openfl::display
namespace openfl::events {
class MouseEvent;
}

namespace flixel::input::mouse {

class FlxMouse : public FlxPointer, public IFlxInputManager {
 public:
  using Self = FlxMouse;
  // "cursorContainer" is the parent of the cursor's bitmap, above the game.
  void construct(const Ref<openfl::display::Sprite>& cursorContainer = {});

  bool enabled = true;
  int wheel = 0;  // notches turned in this frame; up is positive
  Ref<openfl::display::Sprite> cursorContainer;
  PROPERTY(bool, visible) = true;
  PROPERTY(bool, useSystemCursor) = false;
  Ref<FlxMouseButton> _leftButton, _middleButton, _rightButton;
  HIDDEN const Ref<FlxMouseButton>& button(int ID) const {  // "ID" is a FlxMouseButtonID
    return ID == FlxMouseButtonID::MIDDLE ? _middleButton : ID == FlxMouseButtonID::RIGHT ? _rightButton : _leftButton;
  }

  PROPERTY_READER(bool, justMoved);
  PROPERTY_READER(int, deltaX);
  PROPERTY_READER(int, deltaY);
  PROPERTY_READER(int, deltaScreenX);
  PROPERTY_READER(int, deltaScreenY);
  PROPERTY_READER(int, pressedTimeInTicks);  // milliseconds since the left mouse button went down; 0 while it is up
  PROPERTY_READER(int, justPressedTimeInTicks);
#define BUTTON(suffix, button)                                   \
  PROPERTY_READER(bool, pressed##suffix);                        \
  PROPERTY_READER(bool, justPressed##suffix);                    \
  PROPERTY_READER(bool, released##suffix);                       \
  PROPERTY_READER(bool, justReleased##suffix);                   \
  bool get_pressed##suffix() { return button->pressed; }         \
  bool get_justPressed##suffix() { return button->justPressed; } \
  bool get_released##suffix() { return button->released; }       \
  bool get_justReleased##suffix() { return button->justReleased; }
  BUTTON(, _leftButton)
  BUTTON(Middle, _middleButton)
  BUTTON(Right, _rightButton)
#undef BUTTON

  // Sets the cursor's bitmap: an asset id, a BitmapData or a FlxSprite. Null: the system's cursor.
  virtual void load(const Value& graphic = {}, double scale = 1, int xOffset = 0, int yOffset = 0);
  virtual void unload();
  void reset() override;
  void update() override;
  void onFocus() override { reset(); }
  void onFocusLost() override;
  void destroy() override;

  // For replays: position, left mouse button and wheel.
  Ref<system::replay::MouseRecord> record();
  void playback(const Ref<system::replay::MouseRecord>& record);

  virtual bool set_visible(bool value);
  virtual bool set_useSystemCursor(bool value);
  bool get_justMoved() { return get_deltaX() || get_deltaY(); }
  int get_deltaX() { return x - prevX_; }
  int get_deltaY() { return y - prevY_; }
  int get_deltaScreenX() { return screenX - prevScreenX_; }
  int get_deltaScreenY() { return screenY - prevScreenY_; }
  int get_pressedTimeInTicks();
  int get_justPressedTimeInTicks() { return _leftButton->justPressedTimeInTicks; }

 private:
  void onButton(openfl::events::MouseEvent* event);
  void onWheel(openfl::events::MouseEvent* event);
  void listen(openfl::display::Stage* stage, bool on);
  void showCursor();
  void rememberPosition();
  Ref<openfl::display::Bitmap> cursor_;
  int wheelSum_ = 0;
  int prevX_ = 0, prevY_ = 0, prevScreenX_ = 0, prevScreenY_ = 0;
};

}  // namespace flixel::input::mouse
