#include "jivo/game/cutscenes/Cutscene.h"

#include "jivo/game/PlayState.h"

namespace jivo::game::cutscenes {

void Cutscene::construct(const Function& callback) {
  game = PlayState::instance;
  MusicBeatSubstate::construct();
  __callback = callback;
}

void Cutscene::update(double elapsed) { MusicBeatSubstate::update(elapsed); }

// A key and the end of an animation may both close it in one frame: the song must not start twice.
void Cutscene::close() {
  if (Function ended = std::exchange(__callback, Function())) ended();
  MusicBeatSubstate::close();
}

}  // namespace jivo::game::cutscenes
