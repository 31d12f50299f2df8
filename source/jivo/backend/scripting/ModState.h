// A screen made of scripts alone: those of "data/states/NAME" do everything. Where there are none the player can go
// back.
#pragma once

#include "jivo/backend/MusicBeatState.h"

namespace jivo::backend::scripting {

class ModState : public MusicBeatState {
 public:
  using Self = ModState;
  // Without a name it is the last one again, with its data: so a screen can be reset.
  void construct(const String& name = nullptr, const Value& data = {});

  static inline String lastName;
  static inline Value lastData;
  Value data;  // for the scripts, from whoever opened the screen

  void loadScript() override;
  void update(double elapsed) override;
};

}  // namespace jivo::backend::scripting
