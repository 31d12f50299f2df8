// FlxG.keys: the states of all keys.
//
//   if (FlxG::keys->justPressed->F5) ...      by name
//   if (FlxG::keys->pressed->check(code)) ... by code
#pragma once

#include "flixel/input/IFlxInputManager.h"
#include "flixel/input/keyboard/FlxKeyList.h"

namespace openfl::events {
class KeyboardEvent;
}

namespace flixel::input::keyboard {

class FlxKeyboard : public FlxButtons, public IFlxInputManager {
 public:
  using Self = FlxKeyboard;
  void construct();

  bool enabled = true;
  Array<int> preventDefaultKeys;
  Ref<FlxKeyList> pressed, released, justPressed, justReleased;

  virtual void onKeyDown(openfl::events::KeyboardEvent* event);
  virtual void onKeyUp(openfl::events::KeyboardEvent* event);
  void reset() override;
  void update() override;
  void onFocus() override {}
  void onFocusLost() override;  // releases all keys: their real release is reported to another window
  void destroy() override;

 private:
  void handleKey(int key, bool down);  // calls setKey() for all codes of the key: on French keyboards, 6 is also "-"
  void setKey(int key, bool down);
  std::vector<std::pair<int, bool>> queued_;  // delayed key events for the next frame: key, pressed
  bool keyPressed_ = false;                   // a key other than Ctrl, Shift or Alt went down since the last update
};

}  // namespace flixel::input::keyboard
