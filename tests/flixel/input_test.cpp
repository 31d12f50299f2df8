/*
 * Puts made-up window and gamepad events into a running game and reads back what its keys, mouse,
 * gamepads, actions, volume and buttons make of them. Window events go in through `stage` and
 * gamepad events through lime's event objects; `frame()` then lets the game take them in before
 * the expectations look. The order of sending and `frame()` calls is therefore what the tests are
 * about: a just pressed state has passed one frame later, and a few events sent before a single
 * frame have to be sorted out by the game. The tables of foreign keyboards use real xkb keymaps in
 * place of a running X server.
 */
#include <SDL2/SDL_keyboard.h>
#include <xkbcommon/xkbcommon.h>

#include <functional>
#include <memory>

#include "flixel/Game.h"
#include "flixel/input/actions/FlxActionManager.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/InputFrontEnd.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/ui/FlxButton.h"
#include "lime/ui/Gamepad.h"
#include "lime/ui/KeyCode.h"
#include "lime/ui/Keys.h"
#include "openfl/events/MouseEvent.h"
#include "openfl/ui/Keyboard.h"

namespace flixel {
namespace {

using input::FlxInputDeviceID;
using input::FlxInputState;
using input::actions::FlxAction;
using input::actions::FlxActionDigital;
using input::gamepad::FlxGamepadInputID;
using input::keyboard::FlxKey;
using lime::ui::KeyCode;

// The base constructor runs first, then an empty state is started, so a test can send events at
// once.
struct InputTest : GameTest {
  InputTest() { start(make<FlxState>()); }
  // Takes the window's code, such as 'a' or KeyCode::LEFT_CTRL. The expectations use FlxKey codes,
  // so the translation between the two is under test as well.
  void key(int code, bool down) { stage->key(code, 0, down); }
  // Announces a new pad the way the system would and returns the device, through which a test then
  // sends buttons and axes.
  Ref<lime::ui::Gamepad> plugIn() {
    // The manager is taken down and built again once there is an event to listen to; otherwise the
    // dispatch below would not reach it. A second call finds the event and skips this, so a pad
    // that is already plugged in stays.
    if (!lime::ui::Gamepad::onConnect) {
      lime::ui::Gamepad::onConnect = make<lime::app::Event>();
      FlxG::gamepads->destroy();
      FlxG::gamepads->construct();
    }
    auto device = make<lime::ui::Gamepad>();
    device->name = "Pad";
    lime::ui::Gamepad::onConnect->dispatch(device);
    return device;
  }
};

// Follows one key through new press, holding and release, with one frame between the steps.
TEST_F(InputTest, KeysByNameAndCode) {
  key('a', true);
  frame();
  EXPECT_TRUE(FlxG::keys->justPressed->A);
  EXPECT_TRUE(FlxG::keys->pressed->check(FlxKey::A));
  EXPECT_EQ(FlxG::keys->firstJustPressed(), FlxKey::A);
  EXPECT_TRUE(FlxG::keys->pressed->ANY);
  frame();
  EXPECT_FALSE(FlxG::keys->justPressed->A);
  EXPECT_TRUE(FlxG::keys->pressed->A);
  // With the key merely held there is no new press to report, which is told as -1.
  EXPECT_EQ(FlxG::keys->firstJustPressed(), -1);
  key('a', false);
  frame();
  EXPECT_TRUE(FlxG::keys->justReleased->A);
  EXPECT_TRUE(FlxG::keys->released->A);
  EXPECT_TRUE(FlxG::keys->pressed->NONE);
  // Numbers below zero or far too large must answer false, not read beyond the known keys.
  for (int wild : {-99, 5, 100000}) EXPECT_FALSE(FlxG::keys->pressed->check(wild));
  // What goes up while the window is away is never told.
  key('a', true);
  // This frame makes the key count as held. No release is sent afterwards, so losing the window
  // has to be what lets it go.
  frame();
  stage->activate(false);
  stage->activate(true);
  frame();
  EXPECT_FALSE(FlxG::keys->pressed->A);
}

// As macro keys and remote desktops do it.
TEST_F(InputTest, AQuickShortcutIsNoLetterAlone) {
  // Ctrl either comes in the same frame as the letter or has been held for one already; the
  // outcome must be the same.
  for (const bool heldBefore : {false, true}) {
    key(KeyCode::LEFT_CTRL, true);
    if (heldBefore) frame();
    key('a', true);
    key('a', false);
    key(KeyCode::LEFT_CTRL, false);
    key('b', true);
    // Five or so events meet in this one frame. A must show up together with Ctrl although both
    // are up again by now, and B, struck after Ctrl was let go, has to wait for the next frame.
    // Were all taken at once, A would look like a plain letter.
    frame();
    EXPECT_TRUE(FlxG::keys->justPressed->A);
    EXPECT_TRUE(FlxG::keys->pressed->CONTROL);
    EXPECT_FALSE(FlxG::keys->pressed->B);
    frame();
    EXPECT_TRUE(FlxG::keys->justPressed->B) << "what came after it came without it";
    EXPECT_TRUE(FlxG::keys->justReleased->CONTROL);
    // Leaves the keyboard with nothing held for the second round.
    key('b', false);
    frame();
  }
}

// Screens with something to type in switch the keys off meanwhile.
TEST_F(InputTest, TypingPlaysNothing) {
  // A is held before the keys are switched off, so that its release falls into the time when
  // nobody listens.
  key('a', true);
  frame();
  FlxG::keys->enabled = false;
  // The 0 also mutes the sound, as VolumeKeys shows, so typing one must leave `muted` alone.
  key('0', true);
  frame();
  EXPECT_FALSE(FlxG::keys->pressed->check(FlxKey::ZERO));
  key('0', false);
  key('a', false);
  frame();
  EXPECT_FALSE(FlxG::sound->muted);
  FlxG::keys->enabled = true;
  frame();
  EXPECT_FALSE(FlxG::keys->pressed->A) << "let go meanwhile";
}

// What X11 has on the keys of a layout.
lime::ui::Symbols symbolsOf(const char* layout) {
  // The deleters give the xkb objects back. The context may go at the end of this function,
  // because a keymap keeps its own reference to it; the keymap itself lives as long as the
  // returned function, which holds a copy of `keys`.
  const std::shared_ptr<xkb_context> context(xkb_context_new(XKB_CONTEXT_NO_FLAGS), xkb_context_unref);
  const xkb_rule_names names{"evdev", "pc105", layout, nullptr, nullptr};
  const std::shared_ptr<xkb_keymap> keys(xkb_keymap_new_from_names(context.get(), &names, XKB_KEYMAP_COMPILE_NO_FLAGS),
                                         xkb_keymap_unref);
  // `key` is an X keycode. `shift` serves as the level within the first layout: false is level 0,
  // the plain sign, and true is level 1, the shifted one.
  return [keys](int key, bool shift) {
    const xkb_keysym_t* symbols = nullptr;
    const int count = xkb_keymap_key_get_syms_by_level(keys.get(), static_cast<xkb_keycode_t>(key), 0, shift, &symbols);
    // A key may carry several symbols, of which the first counts. Without one the answer is 0,
    // which is xkb's own value for no symbol.
    return count > 0 ? *symbols : 0;
  };
}

// `place` is a position on the keyboard, named after the sign an American one has there. On "de"
// the place called Y carries a Z, so the game must hear Z.
TEST_F(InputTest, AKeyIsWhatIsOnIt) {
  const struct {
    const char* layout;
    SDL_Scancode place;
    int code;
    const char* name;
  } keys[] = {
      {"us", SDL_SCANCODE_MINUS, FlxKey::MINUS, "MINUS"},
      {"us", SDL_SCANCODE_EQUALS, FlxKey::PLUS, "PLUS"},
      {"us(dvorak)", SDL_SCANCODE_APOSTROPHE, FlxKey::MINUS, "MINUS"},
      {"us(dvorak)", SDL_SCANCODE_S, FlxKey::O, "O"},
      {"de", SDL_SCANCODE_Y, FlxKey::Z, "Z"},
      {"de", SDL_SCANCODE_RIGHTBRACKET, FlxKey::PLUS, "PLUS"},
      {"de", SDL_SCANCODE_SLASH, FlxKey::MINUS, "MINUS"},
      {"de", SDL_SCANCODE_SEMICOLON, 0xf6, "Ö"},
      {"de", SDL_SCANCODE_GRAVE, '^', "^"},  // these two wait for a letter
      {"de", SDL_SCANCODE_EQUALS, 0xb4, "´"},
      {"de", SDL_SCANCODE_BACKSLASH, 0, "#"},  // 0: no other key's code
      {"fr", SDL_SCANCODE_Q, FlxKey::A, "A"},
      {"fr", SDL_SCANCODE_RIGHTBRACKET, 0, "$"},
      {"fr", SDL_SCANCODE_SLASH, 0, "!"},
      {"fr", SDL_SCANCODE_7, FlxKey::SEVEN, "SEVEN"},
      {"it", SDL_SCANCODE_RIGHTBRACKET, FlxKey::PLUS, "PLUS"},
      {"es", SDL_SCANCODE_RIGHTBRACKET, FlxKey::PLUS, "PLUS"},
      {"es", SDL_SCANCODE_GRAVE, 0, "º"},
      {"se", SDL_SCANCODE_MINUS, FlxKey::PLUS, "PLUS"},
      {"dk", SDL_SCANCODE_GRAVE, 0, "½"},
      {"ch", SDL_SCANCODE_RIGHTBRACKET, 0xa8, "¨"},
      {"latam", SDL_SCANCODE_LEFTBRACKET, 0xb4, "´"},
      {"latam", SDL_SCANCODE_APOSTROPHE, 0, "{"},
      {"latam", SDL_SCANCODE_EQUALS, 0, "¿"},
      {"tr", SDL_SCANCODE_EQUALS, FlxKey::MINUS, "MINUS"},
      {"tr", SDL_SCANCODE_GRAVE, 0, "\""},
      {"jp", SDL_SCANCODE_LEFTBRACKET, '@', "@"},
      {"hu", SDL_SCANCODE_GRAVE, FlxKey::ZERO, "ZERO"},
      {"hu", SDL_SCANCODE_0, 0xf6, "Ö"},
      {"gr", SDL_SCANCODE_Q, FlxKey::Q, "Q"},  // other alphabets: what an American keyboard has there
      {"ru", SDL_SCANCODE_Z, FlxKey::Z, "Z"},
      {"ru", SDL_SCANCODE_SLASH, FlxKey::SLASH, "SLASH"},
      {"il", SDL_SCANCODE_W, FlxKey::W, "W"},
  };
  for (const auto& [layout, place, code, name] : keys) {
    // The key code handed in is the same for all rows and names no key, so the result can come
    // only from the place and the layout's symbols.
    const SDL_Keysym pressed{place, SDLK_SCANCODE_MASK, 0, 0};
    const int heard = openfl::ui::Keyboard::fromWindowKey(lime::ui::keyOf(pressed, symbolsOf(layout)));
    EXPECT_EQ(FlxKey::toString(heard), name) << layout;
    // Rows with a code must match it exactly. For 0 the number is left open but must not belong to
    // a named key: the German # has to be called "#" and still not be mistaken for one of
    // FlxKey's.
    if (code)
      EXPECT_EQ(heard, code) << layout << name;
    else
      EXPECT_FALSE(FlxKey::toStringMap.exists(heard)) << layout << name;
  }
  EXPECT_EQ(openfl::ui::Keyboard::secondCodeOf(FlxKey::F2), 0) << "has the number of the letter q";
}

// They are the 6, the 1 and the semicolon as well.
TEST_F(InputTest, TheSignOnAKeyChangesTheVolumeToo) {
  // One step of volume is 0.1 and each row starts at 0.5, so 0.4 means the key turned it down, 0.6
  // up, and 0.5 that it did nothing. The French 6 carries a minus unshifted and gives 0.4; the
  // Swiss 1 carries a plus only with Shift, so it gives 0.6 with it and 0.5 without.
  const struct {
    const char* layout;
    SDL_Scancode place;
    SDL_Keymod with;
    int code;
    double volume;
  } strikes[] = {{"fr", SDL_SCANCODE_6, KMOD_NONE, FlxKey::SIX, 0.4},
                 {"us", SDL_SCANCODE_6, KMOD_NONE, FlxKey::SIX, 0.5},
                 {"ch", SDL_SCANCODE_1, KMOD_LSHIFT, FlxKey::ONE, 0.6},
                 {"ch", SDL_SCANCODE_1, KMOD_NONE, FlxKey::ONE, 0.5},
                 {"us", SDL_SCANCODE_1, KMOD_LSHIFT, FlxKey::ONE, 0.5},
                 {"jp", SDL_SCANCODE_SEMICOLON, KMOD_LSHIFT, FlxKey::SEMICOLON, 0.6}};
  for (const auto& [layout, place, with, code, volume] : strikes) {
    // Set anew for each row, or the steps of the rows before would add up.
    FlxG::sound->volume = 0.5;
    // The cast is needed because braces refuse to narrow the SDL_Keymod to the 16 bits of the
    // field.
    const int struck = lime::ui::keyOf({place, 0, static_cast<Uint16>(with), 0}, symbolsOf(layout));
    key(struck, true);
    frame();
    // Changing the volume must not swallow the key: it still counts as the digit or semicolon it
    // is.
    EXPECT_TRUE(FlxG::keys->justPressed->check(code)) << layout;
    key(struck, false);
    frame();
    EXPECT_EQ(FlxG::sound->volume, volume) << layout;
  }
}

TEST_F(InputTest, VolumeKeys) {
  // A step up from 0.95 would give 1.05, so this shows that the volume stops at 1. The step down
  // then starts from there and ends at 0.9.
  FlxG::sound->volume = 0.95;
  // One frame down and one frame up, so that the press is seen and the next tap is a new one.
  auto tap = [&](int code) {
    key(code, true);
    frame();
    key(code, false);
    frame();
  };
  tap('=');
  EXPECT_EQ(FlxG::sound->volume, 1);
  tap('-');
  EXPECT_EQ(FlxG::sound->volume, 0.9);
  key(KeyCode::LEFT_CTRL, true);
  tap('-');
  key(KeyCode::LEFT_CTRL, false);
  // Events held back behind the shortcut get time to come through, so a late minus would still
  // show in the volume.
  for (int i = 0; i < 2; ++i) frame();
  EXPECT_EQ(FlxG::sound->volume, 0.9) << "a shortcut";
  tap('0');
  EXPECT_TRUE(FlxG::sound->muted);
  // With `keysAllowed` off the same key must leave the sound muted.
  FlxG::sound->keysAllowed = false;
  tap('0');
  EXPECT_TRUE(FlxG::sound->muted);
  FlxG::sound->keysAllowed = true;
  FlxG::sound->muted = false;
  FlxG::sound->volume = 1;
}

TEST_F(InputTest, TheMouseInEveryView) {
  auto& mouse = *FlxG::mouse;
  // The camera covers 100 to 300 across and 50 to 150 down, so (200, 100) is its middle. Zooming
  // happens around the middle, which therefore stays at half the camera's size, (100, 50), at a
  // zoom of 2 as well. Measured from the corner it would be (50, 25). The scroll of 1000 is added
  // for the world position, giving 1100.
  auto camera = make<FlxCamera>(100, 50, 200, 100);
  FlxG::cameras->add(camera);
  camera->zoom = 2;
  camera->scroll->set(1000, 0);
  stage->mouseMove(200, 100);  // the middle of that camera
  stage->mouseButton(0, true);
  // Turns of the wheel within one frame add up to 2, and a frame without them goes back to 0.
  stage->mouseWheel(1);
  stage->mouseWheel(1);
  frame();
  EXPECT_EQ(mouse.screenX, 200);
  EXPECT_EQ(mouse.wheel, 2);
  EXPECT_TRUE(mouse.justPressed);
  EXPECT_TRUE(mouse.pressed);
  auto point = mouse.getScreenPosition(camera);
  EXPECT_EQ(point->x, 100);
  EXPECT_EQ(point->y, 50);
  // The point from before is handed in again to take the result.
  mouse.getWorldPosition(camera, point);
  EXPECT_EQ(point->x, 1100);
  stage->mouseMove(203, 100);
  stage->mouseButton(0, false);
  frame();
  EXPECT_EQ(mouse.wheel, 0);
  EXPECT_EQ(mouse.deltaScreenX, 3);
  EXPECT_TRUE(mouse.justReleased);
  EXPECT_TRUE(mouse.released);
  EXPECT_FALSE(mouse.justReleasedRight);
}

TEST_F(InputTest, ActionsAnswerOncePerFrame) {
  auto action = make<FlxActionDigital>("jump");
  // Two inputs for the same key are separate objects and both are kept, while adding the same
  // object a second time changes nothing.
  auto first = action->addKey(FlxKey::A, FlxInputState::JUST_PRESSED);
  action->addKey(FlxKey::A, FlxInputState::JUST_PRESSED);
  EXPECT_EQ(action->inputs.length(), 2);
  action->add(first);
  EXPECT_EQ(action->inputs.length(), 2);
  EXPECT_FALSE(action->check());
  key('a', true);
  frame();
  EXPECT_TRUE(action->check());
  EXPECT_TRUE(action->check());
  // `_check` is the answer remembered for this frame. Clearing it makes later checks say no,
  // although the key is still newly pressed.
  action->_check = false;  // somebody has dealt with it
  EXPECT_FALSE(action->check());
  frame();
  EXPECT_FALSE(action->check());
  // The key is only held by now, so a yes can come only from the remembered answer and not from
  // asking the inputs again.
  action->_check = true;
  EXPECT_TRUE(action->check());
  // No time passes in this frame, yet it must end the remembered answer like any other.
  frame(0);  // within the same millisecond
  EXPECT_FALSE(action->check());
  // False leaves the removed input alive for its other users.
  action->remove(first, false);
  EXPECT_FALSE(first->destroyed);
}

TEST_F(InputTest, GamepadsAndTheirSticks) {
  int connected = 0;
  // The listener has to be there first, since plugIn() announces the pad before it returns.
  FlxG::gamepads->deviceConnected->add([&] { ++connected; });
  Ref<lime::ui::Gamepad> device = plugIn();
  EXPECT_EQ(connected, 1);
  EXPECT_EQ(FlxG::gamepads->numActiveGamepads, 1);
  // `any` listens to all pads and `second` to the one with ID 1. The single pad here has ID 0, so
  // `second` must stay silent.
  auto any = make<FlxActionDigital>("any"), second = make<FlxActionDigital>("second pad");
  any->addGamepad(FlxGamepadInputID::LEFT_STICK_DIGITAL_UP, FlxInputState::JUST_PRESSED, FlxInputDeviceID::ALL);
  second->addGamepad(FlxGamepadInputID::LEFT_STICK_DIGITAL_UP, FlxInputState::PRESSED, 1);
  device->onButtonDown->dispatch(lime::ui::GamepadButton::START);
  // Negative is up. The one axis value feeds both the analog reading and the digital direction.
  device->onAxisMove->dispatch(lime::ui::GamepadAxis::LEFT_Y, -0.8);
  frame();
  auto pad = FlxG::gamepads->getByID(0);
  EXPECT_TRUE(pad->justPressed->START);
  EXPECT_EQ(FlxG::gamepads->lastActive, pad);
  EXPECT_TRUE(any->check());
  EXPECT_FALSE(second->check());
  EXPECT_DOUBLE_EQ(pad->analog->value->LEFT_STICK_Y, -0.8);
  // Coming down from 0.8 to 0.45 must not let the direction go. At 0.1 it is released, and the
  // analog value reads exactly 0.
  device->onAxisMove->dispatch(lime::ui::GamepadAxis::LEFT_Y, -0.45);  // a shaking thumb
  frame();
  EXPECT_TRUE(pad->pressed->LEFT_STICK_DIGITAL_UP);
  device->onAxisMove->dispatch(lime::ui::GamepadAxis::LEFT_Y, -0.1);
  frame();
  EXPECT_TRUE(pad->justReleased->LEFT_STICK_DIGITAL_UP);
  EXPECT_EQ(pad->analog->value->LEFT_STICK_Y, 0);
  // START was never let go, so the disconnection itself has to release it.
  device->onDisconnect->dispatch();
  EXPECT_FALSE(FlxG::gamepads->getByID(0));
  EXPECT_FALSE(pad->pressed->START);
  // The new device gets the same gamepad object as the one before, so whoever kept `pad` can go on
  // using it.
  lime::ui::Gamepad::onConnect->dispatch(make<lime::ui::Gamepad>());
  EXPECT_EQ(FlxG::gamepads->getByID(0), pad);  // its player goes on
}

// Keys repeat and sticks tremble: one press must not go through several screens. Shift stays Shift, though.
TEST_F(InputTest, WhatIsHeldOverAChangeOfScreensIsNoNewPress) {
  Ref<lime::ui::Gamepad> device = plugIn();
  // Grows by 0.01 with each hold, so that the held stick sends a new value every time, as a
  // trembling one would. Six holds take it to 0.86 at most.
  double tilt = 0.8;
  const struct {
    const char* what;
    std::function<void(bool)> hold;
    std::function<bool(int)> is;
  } cases[] = {
      {"key", [&](bool down) { key('a', down); }, [](int state) { return FlxG::keys->checkStatus(FlxKey::A, state); }},
      {"stick",
       [&](bool down) { device->onAxisMove->dispatch(lime::ui::GamepadAxis::LEFT_Y, down ? tilt += 0.01 : 0.1); },
       [](int state) { return FlxG::gamepads->anyHasState(FlxGamepadInputID::LEFT_STICK_DIGITAL_DOWN, state); }},
      {"button",
       [&](bool down) { (down ? device->onButtonDown : device->onButtonUp)->dispatch(lime::ui::GamepadButton::START); },
       [](int state) { return FlxG::gamepads->anyHasState(FlxGamepadInputID::START, state); }}};
  for (const auto& one : cases)
    for (const bool byScript : {false, true}) {
      one.hold(true);
      frame();
      EXPECT_TRUE(one.is(FlxInputState::JUST_PRESSED)) << one.what;
      // A script's reset and a real change of state must treat held input alike.
      byScript ? FlxG::inputs->reset() : start(make<FlxState>());
      EXPECT_FALSE(one.is(FlxInputState::JUST_PRESSED)) << one.what;
      // Sent again without a release in between, which is a repeat: the input counts as pressed
      // but not as newly pressed. Only after the release below is it new again.
      one.hold(true);
      frame();
      EXPECT_FALSE(one.is(FlxInputState::JUST_PRESSED)) << one.what;
      EXPECT_TRUE(one.is(FlxInputState::PRESSED)) << one.what;
      one.hold(false);
      frame();
      EXPECT_FALSE(one.is(FlxInputState::PRESSED)) << one.what;
      one.hold(true);
      frame();
      EXPECT_TRUE(one.is(FlxInputState::JUST_PRESSED)) << one.what;
      one.hold(false);
      frame();
    }
  // A click belongs to what was under it.
  stage->mouseButton(0, true);
  frame();
  // Unlike keys and pads, the mouse isn't held over. The new screen sees neither the press nor the
  // release that belongs to it.
  start(make<FlxState>());
  EXPECT_FALSE(FlxG::mouse->pressed);
  stage->mouseButton(0, false);
  frame();
  EXPECT_FALSE(FlxG::mouse->justReleased);
}

// What comes up while nothing is told, or waits for its turn, must not leave the key deaf.
TEST_F(InputTest, AKeyThatCameUpUnseenCountsTheNextTime) {
  const std::pair<const char*, std::function<void()>> cases[] = {{"in another window",
                                                                  [&] {
                                                                    key('a', true);
                                                                    frame();
                                                                    stage->activate(false);
                                                                    stage->activate(true);
                                                                  }},
                                                                 {"behind a shortcut", [&] {
                                                                    // No frame runs between these events, so A's press
                                                                    // and release are still waiting behind the shortcut
                                                                    // when reset() comes. A must not be left marked as
                                                                    // held.
                                                                    key(KeyCode::LEFT_CTRL, true);
                                                                    key('b', true);
                                                                    key(KeyCode::LEFT_CTRL, false);
                                                                    key('a', true);
                                                                    key('a', false);
                                                                    key('b', false);
                                                                    FlxG::inputs->reset();
                                                                  }}};
  for (const auto& [what, comesUp] : cases) {
    comesUp();
    frame();
    EXPECT_FALSE(FlxG::keys->pressed->ANY) << what;
    // If the game still believed the key to be down, this would pass for a repeat and
    // `justPressed` would stay false.
    key('a', true);
    frame();
    EXPECT_TRUE(FlxG::keys->justPressed->A) << what;
    key('a', false);
    frame();
  }
}

TEST_F(InputTest, AWornStickIsNoPlayer) {
  Ref<lime::ui::Gamepad> played = plugIn(), worn = plugIn();
  // A constant drift of 0.3, never taken back, while the other pad is really played.
  worn->onAxisMove->dispatch(lime::ui::GamepadAxis::LEFT_X, 0.3);
  frame();
  played->onButtonDown->dispatch(lime::ui::GamepadButton::START);
  frame();
  EXPECT_TRUE(FlxG::gamepads->lastActive->justPressed->START);
  // START is merely held now, and the drifting stick must still not take over as the last active
  // pad.
  frame();
  EXPECT_EQ(FlxG::gamepads->lastActive, FlxG::gamepads->getByID(0));
}

TEST_F(InputTest, AButtonMayRemoveItself) {
  int clicks = 0;
  // Declared ahead of its making, because the click function refers to the variable itself and
  // clears it.
  Ref<ui::FlxButton> button;
  button = make<ui::FlxButton>(10.0, 10.0, "Close", [&] {
    ++clicks;
    FlxG::get_state()->remove(button, true);
    // The button is destroyed and the test's reference dropped while its own click is being
    // handled, so the button's code must cope with that on return.
    button->destroy();
    button = nullptr;
  });
  FlxG::get_state()->add(button);
  stage->mouseMove(20, 20);
  frame();
  EXPECT_EQ(button->status, ui::FlxButtonState::HIGHLIGHT);
  stage->mouseButton(0, true);
  frame();
  EXPECT_EQ(button->status, ui::FlxButtonState::PRESSED);
  stage->mouseMove(300, 300);  // let go elsewhere: no click
  frame();
  stage->mouseButton(0, false);
  frame();
  EXPECT_EQ(clicks, 0);
  stage->mouseMove(20, 20);
  stage->mouseButton(0, true);
  frame();
  stage->mouseButton(0, false);
  frame();
  EXPECT_EQ(clicks, 1);
  // Runs the state once more without the button, to catch anything that still reaches for it.
  frame();
}

}  // namespace
}  // namespace flixel
