#include "flixel/input/keyboard/FlxKeyboard.h"

#include "flixel/FlxG.h"
#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"

namespace flixel::input::keyboard {

using openfl::events::KeyboardEvent;

void FlxKeyboard::construct() {
  pressed = make<FlxKeyList>(FlxInputState::PRESSED, Ref<FlxButtons>(this));
  released = make<FlxKeyList>(FlxInputState::RELEASED, Ref<FlxButtons>(this));
  justPressed = make<FlxKeyList>(FlxInputState::JUST_PRESSED, Ref<FlxButtons>(this));
  justReleased = make<FlxKeyList>(FlxInputState::JUST_RELEASED, Ref<FlxButtons>(this));
  if (Ref<openfl::display::Stage> stage = FlxG::stage) {
    stage->addEventListener(KeyboardEvent::KEY_DOWN, Function(this, &FlxKeyboard::onKeyDown));
    stage->addEventListener(KeyboardEvent::KEY_UP, Function(this, &FlxKeyboard::onKeyUp));
  }
}

void FlxKeyboard::destroy() {
  if (Ref<openfl::display::Stage> stage = FlxG::stage) {
    stage->removeEventListener(KeyboardEvent::KEY_DOWN, Function(this, &FlxKeyboard::onKeyDown));
    stage->removeEventListener(KeyboardEvent::KEY_UP, Function(this, &FlxKeyboard::onKeyUp));
  }
}

void FlxKeyboard::onKeyDown(KeyboardEvent* event) {
  if (enabled) setButton(event->keyCode, true);
  if (preventDefaultKeys && preventDefaultKeys.contains(event->keyCode)) event->preventDefault();
}

// Also while they are off, or a key that was down then would never come up.
void FlxKeyboard::onKeyUp(KeyboardEvent* event) { setButton(event->keyCode, false); }

}  // namespace flixel::input::keyboard
