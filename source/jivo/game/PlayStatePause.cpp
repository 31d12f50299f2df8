// Everything that interrupts a song: the pause, screens that open over it, a window that loses the focus.
#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/StateEvent.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/menus/AltPauseState.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/PlaytestingWarningSubstate.h"

namespace jivo::game {

using backend::scripting::EventManager;
using backend::scripting::events::CancellableEvent;
using backend::scripting::events::StateEvent;
using editors::SaveWarning;
using flixel::FlxG;
using flixel::sound::FlxSound;

void PlayState::pauseGame() {
  if (!send(scripts, "onGamePause", make<CancellableEvent>())) return;
  persistentUpdate = false;
  persistentDraw = paused = true;
  if (allowAltPause && FlxG::random->float_(0, 100) < 0.1) FlxG::switchState(make<menus::AltPauseState>());
  if (!backend::MusicBeatTransition::isLeaving()) openSubState(make<menus::PauseSubState>());
  updateDiscordPresence();
}

// Also over a screen that took the song's place.
void PlayState::saveWarn(bool closingWindow) {
  if (editors::ui::UIState::state) return;  // the options ask as editors do
  const bool plays = !subState;
  if (plays) paused = true;
  auto button = [&](const char* label, int color, void (*act)(bool)) {
    return Record{{"label", label}, {"color", color}, {"onClick", Function([=](Value) { act(closingWindow); })}};
  };
  SaveWarning::ask(make<menus::PlaytestingWarningSubstate>(
                       closingWindow,
                       Array<Record>{button(closingWindow ? "Exit Game" : "Exit To Menu", 0xff0000, SaveWarning::leave),
                                     button(closingWindow ? "Save & Exit Game" : "Save & Exit To Menu", 0xffff00,
                                            SaveWarning::saveAndLeave),
                                     Record{{"label", "Cancel"}, {"color", 0xffffff}}}),
                   closingWindow);
  if (plays && FlxG::sound->music) FlxG::sound->music->pause();  // where a script refused it, nobody has yet
}

void PlayState::openSubState(const Ref<flixel::FlxSubState>& subState) {
  auto event = send(scripts, "onSubstateOpen", EventManager::get<StateEvent>()->recycle(subState));
  if (!postCreated) skipTransIn = true;
  if (!event) return;
  if (paused) {
    if (auto& music = FlxG::sound->music) {
      eachTrack([](const Ref<FlxSound>& track) { track->pause(); }, kVocals);
      music->pause();
    }
    if (startTimer && !startTimer->finished) startTimer->active = false;
  }
  MusicBeatState::openSubState(subState);
}

void PlayState::closeSubState() {
  if (!send(scripts, "onSubstateClose", EventManager::get<StateEvent>()->recycle(subState))) return;
  if (paused) {
    if (FlxG::sound->music && !startingSong) resyncVocals();
    if (startTimer && !startTimer->finished) startTimer->active = true;
    paused = false;
    updateDiscordPresence();
  }
  MusicBeatState::closeSubState();
}

void PlayState::onFocus() {
  if (!paused && FlxG::autoPause && !startingSong && !_endSongCalled)
    eachTrack([](const Ref<FlxSound>& track) { track->resume(); });
  scripts->call("onFocus");
  updateDiscordPresence();
  MusicBeatState::onFocus();
}

void PlayState::onFocusLost() {
  if (!paused && FlxG::autoPause) eachTrack([](const Ref<FlxSound>& track) { track->pause(); });
  scripts->call("onFocusLost");
  updateDiscordPresence();
  MusicBeatState::onFocusLost();
}

String PlayState::getIconRPC() { return SONG.meta().icon(); }

}  // namespace jivo::game
