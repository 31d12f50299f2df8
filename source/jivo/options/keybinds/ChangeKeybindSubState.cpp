/*
 * Polls the keyboard each frame until a new key press ends the wait, then closes and reports the
 * result through one of two callbacks.
 */
#include "jivo/options/keybinds/ChangeKeybindSubState.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/system/Controls.h"

namespace jivo::options::keybinds {

using flixel::FlxG;
using flixel::input::keyboard::FlxKey;

void ChangeKeybindSubState::construct(const Function& callback, const Function& cancelCallback) {
  this->callback = callback;
  this->cancelCallback = cancelCallback;
  MusicBeatSubstate::construct();
}

void ChangeKeybindSubState::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (stillPressed && controls->ACCEPT) return;
  stillPressed = false;
  const int key = FlxG::keys->firstJustPressed();
  // Back counts only without a new key press, so a keyboard key that means Back can be bound too.
  if (key <= 0) {
    if (FlxG::mouse->justReleasedRight || controls->BACK) close();
    return;
  }
  close();
  // Shift+Escape binds Escape itself.
  if (key == FlxKey::ESCAPE && !FlxG::keys->pressed->SHIFT)
    cancelCallback();
  else
    callback(key);
}

}  // namespace jivo::options::keybinds
