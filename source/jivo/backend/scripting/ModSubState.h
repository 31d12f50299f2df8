// What ModState is, over another screen.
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
  // Before it opens: whether no mod has such a file, or nothing in it can be read. The log says so.
  HIDDEN bool isMissing() const;

 private:
  Ref<Script> maker_;  // until it opens
};

}  // namespace jivo::backend::scripting
