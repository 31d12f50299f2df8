/*
 * Gives a sub-state the same script callbacks and clock events as a screen, with the help of the
 * same shared functions. create() loads the scripts before calling them, and clock events reach
 * the members first, then the scripts. Opening a nested sub-state, switching the state and closing
 * each ask the scripts first, and a veto stops the action. destroy() gives the scripts one last
 * callback and then drops them.
 */
#include "jivo/backend/MusicBeatSubstate.h"

#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/options/PlayerSettings.h"

namespace jivo::backend {

using options::PlayerSettings;
using scripting::events::CancellableEvent;
using system::Conductor;

void MusicBeatSubstate::construct(bool scriptsAllowed, const String& scriptName) {
  FlxSubState::construct();
  // Only stored here: loadScript() uses both in create(), so they can still be changed until then.
  this->scriptsAllowed = scriptsAllowed;
  this->scriptName = scriptName;
}

// The clock getters read the conductor's static values at each access, so a sub-state and the
// screen below it see the same position.
int MusicBeatSubstate::get_curStep() { return Conductor::curStep; }
int MusicBeatSubstate::get_curBeat() { return Conductor::curBeat; }
int MusicBeatSubstate::get_curMeasure() { return Conductor::curMeasure; }
double MusicBeatSubstate::get_curStepFloat() { return Conductor::curStepFloat; }
double MusicBeatSubstate::get_curBeatFloat() { return Conductor::curBeatFloat; }
double MusicBeatSubstate::get_curMeasureFloat() { return Conductor::curMeasureFloat; }
double MusicBeatSubstate::get_songPos() { return Conductor::songPosition; }
Ref<system::Controls> MusicBeatSubstate::get_controls() { return PlayerSettings::solo->controls; }
Ref<system::Controls> MusicBeatSubstate::get_controlsP1() { return PlayerSettings::player1->controls; }
Ref<system::Controls> MusicBeatSubstate::get_controlsP2() { return PlayerSettings::player2->controls; }

void MusicBeatSubstate::loadScript() { screen::loadScripts(this, stateScripts, scriptsAllowed, scriptName); }

Value MusicBeatSubstate::call(const String& name, const Array<Value>& args, const Value& defaultVal) {
  return stateScripts ? stateScripts->call(name, args) : defaultVal;
}

// The caller gets its own event back and reads "cancelled" from it after the scripts have run;
// without scripts it returns unchanged.
Ref<CancellableEvent> MusicBeatSubstate::event(const String& name, const Ref<CancellableEvent>& event) {
  if (stateScripts) stateScripts->call(name, scripting::OneArgument(event));
  return event;
}

void MusicBeatSubstate::create() {
  loadScript();
  FlxSubState::create();
  call("create"_s);
}

// Unlike MusicBeatState, this opens no transition and leaves persistentUpdate as it is.
void MusicBeatSubstate::createPost() {
  FlxSubState::createPost();
  call("postCreate"_s);
}

void MusicBeatSubstate::tryUpdate(double elapsed) { screen::tryUpdate(*this, elapsed); }

void MusicBeatSubstate::update(double elapsed) {
  screen::beforeUpdate(*this, elapsed);
  FlxSubState::update(elapsed);
}

void MusicBeatSubstate::stepHit(int curStep) {
  screen::notifyMembers(members, &screen::IBeatReceiver::stepHit, curStep);
  call("stepHit"_s, {curStep});
}

void MusicBeatSubstate::beatHit(int curBeat) {
  screen::notifyMembers(members, &screen::IBeatReceiver::beatHit, curBeat);
  call("beatHit"_s, {curBeat});
}

void MusicBeatSubstate::measureHit(int curMeasure) {
  screen::notifyMembers(members, &screen::IBeatReceiver::measureHit, curMeasure);
  call("measureHit"_s, {curMeasure});
}

void MusicBeatSubstate::openSubState(const Ref<flixel::FlxSubState>& subState) {
  if (screen::askScripts(*this, "onOpenSubState"_s, subState)) FlxSubState::openSubState(subState);
}

void MusicBeatSubstate::resetSubState() {
  FlxSubState::resetSubState();
  // Must follow the base call, which makes the requested sub-state the current one.
  screen::notifySubStateOpened(this);
}

// The && stops at a script's veto, so the base class is asked only if the scripts agree. No
// transition is started here, unlike in MusicBeatState.
bool MusicBeatSubstate::switchTo(const Ref<flixel::FlxState>& nextState) {
  return screen::askScripts(*this, "onStateSwitch"_s, nextState) && FlxSubState::switchTo(nextState);
}

void MusicBeatSubstate::onSwitchVetoed() { screen::forwardVeto(*this); }

// Closes the sub-state unless a script cancels the event. The event is a new object each time: a script may close
// another sub-state meanwhile, which would change a reused event.
void MusicBeatSubstate::close() {
  Ref<CancellableEvent> event = make<CancellableEvent>();
  this->event("onClose"_s, event);
  // A cancelled close leaves the sub-state open, and onClosePost isn't called.
  if (event->cancelled) return;
  FlxSubState::close();
  call("onClosePost"_s);
}

void MusicBeatSubstate::onFocus() {
  FlxSubState::onFocus();
  call("onFocus"_s);
}

void MusicBeatSubstate::onFocusLost() {
  FlxSubState::onFocusLost();
  call("onFocusLost"_s);
}

void MusicBeatSubstate::onResize(int width, int height) {
  FlxSubState::onResize(width, height);
  screen::sendResizeEvent(*this, width, height);
}

double MusicBeatSubstate::lerp(double v1, double v2, double ratio, bool fpsSensitive) {
  return screen::lerp(v1, v2, ratio, fpsSensitive);
}

void MusicBeatSubstate::destroy() {
  FlxSubState::destroy();
  // The base class has already been destroyed when this callback runs, but the scripts are still
  // loaded.
  call("destroy"_s);
  if (Ref<scripting::ScriptPack> scripts = std::exchange(stateScripts, nullptr)) scripts->destroy();
}

}  // namespace jivo::backend
