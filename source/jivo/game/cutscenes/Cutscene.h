// Base class of the sub-states that play before or after a song, over the play state or over another cutscene.
//
// The caller continues in the callback, which close() calls. So every cutscene must end with close(), even if it has
// nothing to show.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::game {
class PlayState;
}

namespace jivo::game::cutscenes {

class Cutscene : public backend::MusicBeatSubstate {
 public:
  using Self = Cutscene;
  void construct(const Function& callback);

  Function __callback;  // called when the cutscene ends, and then set to null
  Ref<PlayState> game;  // the play state in which the cutscene was created, or null

  void update(double elapsed) override;
  void close() override;
  // Opens the cutscene over a screen. If a script vetoes it, the cutscene ends at once, and the result is false.
  HIDDEN bool play(const Ref<flixel::FlxState>& screen);
};

}  // namespace jivo::game::cutscenes
