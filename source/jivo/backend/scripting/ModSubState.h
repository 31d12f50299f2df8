// Sub-state that consists only of scripts: see ModState.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::backend::scripting {

class ModSubState : public MusicBeatSubstate {
 public:
  using Self = ModSubState;
  void construct(const String& name = nullptr, const Value& data = {});

  static inline String lastName;
  static inline Value lastData;
  Value data;

  void loadScript() override;
  void update(double elapsed) override;
};

}  // namespace jivo::backend::scripting
