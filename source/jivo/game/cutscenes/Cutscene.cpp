#include "jivo/game/cutscenes/Cutscene.h"

#include "jivo/backend/ScriptedScreen.h"
#include "jivo/game/PlayState.h"

namespace jivo::game::cutscenes {

void Cutscene::construct(const Function& callback) {
  game = PlayState::instance;
  MusicBeatSubstate::construct();
  __callback = callback;
}

void Cutscene::update(double elapsed) { MusicBeatSubstate::update(elapsed); }

// Calls the callback only once: a key press and the end of an animation may both close the cutscene in one frame, and
// the song must not start twice.
void Cutscene::close() {
  if (Function ended = std::exchange(__callback, Function())) ended();
  MusicBeatSubstate::close();
}

bool Cutscene::play(const Ref<flixel::FlxState>& screen) {
  if (backend::screen::tryOpenSubState(screen, this)) return true;
  const Function ended = std::exchange(__callback, Function());
  destroy();
  if (ended) ended();
  return false;
}

}  // namespace jivo::game::cutscenes
