// What plays before or after a song, over the play state or over another cutscene.
//
// Whoever opens one goes on in its callback, so every cutscene ends in close(), also one that found nothing to
// show.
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

  Function __callback;  // the opener's; gone once it was called
  Ref<PlayState> game;  // the one that was open then, or null

  void update(double elapsed) override;
  void close() override;
  // Over that screen. Where a script refuses it, it is over at once, and the result is false.
  HIDDEN bool play(const Ref<flixel::FlxState>& screen);
};

}  // namespace jivo::game::cutscenes
