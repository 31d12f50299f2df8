// Everything that interrupts a song: the pause, screens that open over it, a window that loses the focus.
#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/StateEvent.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/menus/AltPauseState.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/PlaytestingWarningSubstate.h"
#include "jivo/options/TreeMenu.h"

namespace jivo::game {

using backend::MusicBeatTransition;
using backend::scripting::EventManager;
using backend::scripting::events::CancellableEvent;
using backend::scripting::events::StateEvent;
using editors::SaveWarning;
using flixel::FlxG;
using flixel::sound::FlxSound;

void PlayState::pauseGame() {
  if (!send(scripts, "onGamePause", make<CancellableEvent>())) return;
  if (allowAltPause && FlxG::random->float_(0, 100) < 0.1) {
    paused = true;  // so that openSubState() pauses the music when the transition opens
    FlxG::switchState(make<menus::AltPauseState>());
  }
  if (!MusicBeatTransition::isLeaving()) pauseUnderSubState(make<menus::PauseSubState>());
  updatePresence();
}

// Opens a sub-state that pauses the song. If a script vetoes it, nothing changes and the result is false.
bool PlayState::pauseUnderSubState(const Ref<flixel::FlxSubState>& menu, bool drawsSong) {
  const bool updated = std::exchange(persistentUpdate, false), drawn = std::exchange(persistentDraw, drawsSong),
             wasPaused = std::exchange(paused, true);
  if (backend::screen::tryOpenSubState(this, menu)) return true;
  persistentUpdate = updated;
  persistentDraw = drawn;
  paused = wasPaused;
  return false;
}

// Asks what to do about the unsaved changes of a playtest. Also called when another screen, such as the options, has
// replaced the song during a pause.
void PlayState::saveWarn(bool closingWindow) {
  if (editors::ui::UIState::state) return;  // the options or an editor is open: SaveWarning shows its own dialog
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
  // openSubState() doesn't pause the music if a script cancels its event.
  if (plays && FlxG::sound->music) FlxG::sound->music->pause();
}

void PlayState::openSubState(const Ref<flixel::FlxSubState>& subState) {
  auto event = send(scripts, "onSubstateOpen", EventManager::get<StateEvent>()->recycle(subState));
  if (!postCreated) skipTransIn = true;
  if (!event) {
    // A script that cancels all sub-states, to prevent menus over the song, also cancels the transition to another
    // screen. The player must still be able to leave the song, so the next screen opens without a transition.
    const Ref<MusicBeatTransition> transition = subState.as<MusicBeatTransition>();
    if (transition && transition->newState && !_requestedSubState) skipTransOut = true;
    return;
  }
  MusicBeatState::openSubState(subState);
  if (!paused || _requestedSubState.get() != subState.get()) return;
  if (auto& music = FlxG::sound->music) {
    eachTrack([](const Ref<FlxSound>& track) { track->pause(); }, kVocals);
    music->pause();
  }
  if (startTimer && !startTimer->finished) startTimer->active = false;
}

void PlayState::closeSubState() {
  if (!send(scripts, "onSubstateClose", EventManager::get<StateEvent>()->recycle(subState))) return;
  const Ref<MusicBeatTransition> transition = subState.as<MusicBeatTransition>();
  // Doesn't resume the song when the transition to another screen closes. If a script vetoes the switch,
  // onSwitchVetoed() resumes the song.
  const bool leaves = transition && transition->newState;
  if (paused && !leaves && !MusicBeatTransition::isSwitchPending()) resumeSong();
  MusicBeatState::closeSubState();
}

void PlayState::resumeSong() {
  if (FlxG::sound->music && !startingSong) resyncVocals();
  if (startTimer && !startTimer->finished) startTimer->active = true;
  paused = false;
  updatePresence();
}

bool PlayState::switchTo(const Ref<flixel::FlxState>& nextState) {
  const bool goes = MusicBeatState::switchTo(nextState);
  if (goes || MusicBeatTransition::isLeaving()) {
    if (settingsOfSong_.empty()) settingsOfSong_ = settingsBefore_.recapture();
    settingsBefore_.release();  // a script's time scale of 0 would stall the transition
    // Calls release() again at the end of the frame, because some scripts set these fields in every frame.
    FlxG::signals->postUpdate->addOnce([song = Ref(this)] {
      if (!song->settingsOfSong_.empty()) song->settingsBefore_.release();
    });
  }
  return goes;
}

// Reopens what was open over the song: the game over or the pause menu. If the song has ended, pausing is allowed
// again, because the player can leave only from the pause menu.
void PlayState::onSwitchVetoed() {
  std::exchange(settingsOfSong_, {}).restore();
  MusicBeatState::onSwitchVetoed();
  smoothTransitionData = nullptr;
  options::TreeMenu::forgetOpener();
  FlxG::cameras->remove(std::exchange(dimCamera, nullptr));
  if (_endSongCalled) {
    inCutscene = false;
    canPause = true;
  }
  if (subState || _requestedSubState) return;
  const bool waits = std::exchange(paused, false);
  if (dying_) return gameOver();
  if (waits && !pauseUnderSubState(make<menus::PauseSubState>())) resumeSong();
}

void PlayState::onFocus() {
  if (!paused && FlxG::autoPause && !startingSong && !_endSongCalled)
    eachTrack([](const Ref<FlxSound>& track) { track->resume(); });
  scripts->call("onFocus");
  updatePresence();
  MusicBeatState::onFocus();
}

void PlayState::onFocusLost() {
  if (!paused && FlxG::autoPause) eachTrack([](const Ref<FlxSound>& track) { track->pause(); });
  scripts->call("onFocusLost");
  updatePresence();
  MusicBeatState::onFocusLost();
}

// Updates the rich presence. Scripts may have replaced the function, or set it to null.
void PlayState::updatePresence() {
  if (updateDiscordPresence) updateDiscordPresence();
}

String PlayState::getIconRPC() { return SONG.meta().icon(); }

}  // namespace jivo::game
