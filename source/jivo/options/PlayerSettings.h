// Controls of one player, and the three shared instances. "solo" reacts to the keys of both players; menus and songs
// for one player use it.
#pragma once

#include "flixel/util/FlxTypedSignal.h"
#include "jivo/backend/system/Controls.h"

namespace jivo::options {

using backend::system::Controls;
using backend::system::KeyboardScheme;

class PlayerSettings : public Object {
 public:
  int id = 0;
  Ref<Controls> controls;

  static inline int numPlayers = 0;
  static inline int numAvatars = 0;
  static inline Ref<PlayerSettings> solo;
  static inline Ref<PlayerSettings> player1;
  static inline Ref<PlayerSettings> player2;
  // These signals aren't used by the engine.
  static inline Ref<flixel::util::FlxTypedSignal> onAvatarAdd = make<flixel::util::FlxTypedSignal>();
  static inline Ref<flixel::util::FlxTypedSignal> onAvatarRemove = make<flixel::util::FlxTypedSignal>();

  void construct(int id, const Ref<KeyboardScheme>& scheme = nullptr);
  virtual void setKeyboardScheme(const Ref<KeyboardScheme>& scheme) { controls->setKeyboardScheme(scheme); }

  // Creates the missing instances, and assigns the connected gamepads to players 1 and 2.
  static void init();
  static void reset();  // sets player1 and player2 to null
};

}  // namespace jivo::options
