// Screen that consists only of scripts: the files "data/states/NAME" of all mods. If there are none, the player can
// leave it with the key for "back".
#pragma once

#include "jivo/backend/MusicBeatState.h"

namespace jivo::backend::scripting {

class ModState : public MusicBeatState {
 public:
  using Self = ModState;
  // Without a name, the name and the data of the last ModState are used, because FlxG::resetState() passes no
  // arguments.
  void construct(const String& name = nullptr, const Value& data = {});

  static inline String lastName;
  static inline Value lastData;
  Value data;  // for the scripts, from the code that opened the screen

  void loadScript() override;
  void update(double elapsed) override;
};

}  // namespace jivo::backend::scripting
