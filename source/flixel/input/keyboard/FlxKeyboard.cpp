#include "flixel/input/keyboard/FlxKeyboard.h"

#include "flixel/FlxG.h"
#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"
#include "openfl/ui/Keyboard.h"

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
  if (enabled) handleKey(event->keyCode, true);
  if (preventDefaultKeys && preventDefaultKeys.contains(event->keyCode)) event->preventDefault();
}

// Also handled while the keyboard is disabled: otherwise a key that was pressed before would stay down.
void FlxKeyboard::onKeyUp(KeyboardEvent* event) { handleKey(event->keyCode, false); }

void FlxKeyboard::handleKey(int key, bool down) {
  setKey(key, down);
  if (const int sign = openfl::ui::Keyboard::secondCodeOf(key)) setKey(sign, down);
  if (key == FlxKey::PLUS) setKey('+', down);  // on layouts with a "+" key, older settings contain '+' as its code
}

// In a quick Ctrl+Z, Ctrl may be released before the next update, which would then see Z alone. So the release of Ctrl,
// and all key events after it, are queued until that update is done.
void FlxKeyboard::setKey(int key, bool down) {
  const bool isModifier = key == FlxKey::CONTROL || key == FlxKey::SHIFT || key == FlxKey::ALT;
  if (!queued_.empty() || (isModifier && !down && keyPressed_)) {
    queued_.emplace_back(key, down);
    return;
  }
  keyPressed_ |= down && !isModifier && !checkStatus(key, FlxInputState::PRESSED);
  setButton(key, down);
}

void FlxKeyboard::update() {
  updateButtons();
  keyPressed_ = false;
  for (const auto& [key, down] : std::exchange(queued_, {})) setKey(key, down);
}

void FlxKeyboard::reset() {
  for (const auto& [key, down] : std::exchange(queued_, {})) setButton(key, down);
  keyPressed_ = false;
  resetButtons();
}

void FlxKeyboard::onFocusLost() {
  reset();
  releaseButtons();
}

}  // namespace flixel::input::keyboard
