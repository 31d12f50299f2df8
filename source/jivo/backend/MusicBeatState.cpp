/*
 * Runs a screen together with its scripts and carries out the switch to the next one. create()
 * loads the scripts, and createPost() opens the transition that reveals the screen. Steps, beats
 * and measures go to the members first and then to the scripts. Leaving with a transition takes
 * two calls of switchTo(): the first opens a covering transition and returns false, and the
 * second, made by that transition, returns true. The static skip flags are shared by the old and
 * the new screen.
 */
#include "jivo/backend/MusicBeatState.h"

#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/scripting/events/DrawEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/GraphicCacheSprite.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/options/PlayerSettings.h"

namespace jivo::backend {

using options::PlayerSettings;
using system::Conductor;

void MusicBeatState::construct(bool scriptsAllowed, const String& scriptName) {
  graphicCache = make<system::GraphicCacheSprite>();
  FlxState::construct();
  this->scriptsAllowed = scriptsAllowed;
  this->scriptName = scriptName;
}

int MusicBeatState::get_curStep() { return Conductor::curStep; }
int MusicBeatState::get_curBeat() { return Conductor::curBeat; }
int MusicBeatState::get_curMeasure() { return Conductor::curMeasure; }
double MusicBeatState::get_curStepFloat() { return Conductor::curStepFloat; }
double MusicBeatState::get_curBeatFloat() { return Conductor::curBeatFloat; }
double MusicBeatState::get_curMeasureFloat() { return Conductor::curMeasureFloat; }
double MusicBeatState::get_songPos() { return Conductor::songPosition; }
Ref<system::Controls> MusicBeatState::get_controls() { return PlayerSettings::solo->controls; }
Ref<system::Controls> MusicBeatState::get_controlsP1() { return PlayerSettings::player1->controls; }
Ref<system::Controls> MusicBeatState::get_controlsP2() { return PlayerSettings::player2->controls; }

void MusicBeatState::loadScript() { screen::loadScripts(this, stateScripts, scriptsAllowed, scriptName); }

Value MusicBeatState::call(const String& name, const Array<Value>& args, const Value& defaultVal) {
  return stateScripts ? stateScripts->call(name, args) : defaultVal;
}

Ref<scripting::events::CancellableEvent> MusicBeatState::event(const String& name,
                                                               const Ref<scripting::events::CancellableEvent>& event) {
  if (stateScripts) stateScripts->call(name, scripting::OneArgument(event));
  return event;
}

void MusicBeatState::create() {
  // Comes first, because call("create") reaches no script until stateScripts is set.
  loadScript();
  // The offset is static, so a value left by the previous screen would carry over.
  system::framerate::Framerate::offset->y = 0;
  FlxState::create();
  call("create"_s);
}

void MusicBeatState::createPost() {
  FlxState::createPost();
  persistentUpdate = true;
  call("postCreate"_s);
  // A sub-state requested during creation takes precedence: opening the transition would replace
  // that request.
  if (!skipTransIn && !_requestedSubState) openSubState(make<MusicBeatTransition>());
  // Cleared only now, because the old screen's switchTo() needed skipTransOut and the line above
  // needed skipTransIn.
  skipTransIn = skipTransOut = false;
}

void MusicBeatState::tryUpdate(double elapsed) { screen::tryUpdate(*this, elapsed); }

void MusicBeatState::update(double elapsed) {
  screen::beforeUpdate(*this, elapsed);
  FlxState::update(elapsed);
}

void MusicBeatState::draw() {
  graphicCache->draw();
  auto event = scripting::EventManager::get<scripting::events::DrawEvent>()->recycle();
  // Both callbacks get the same event. Cancelling it in draw skips the members, but postDraw is
  // still called.
  this->event("draw"_s, event);
  if (!event->cancelled) FlxState::draw();
  this->event("postDraw"_s, event);
}

void MusicBeatState::stepHit(int curStep) {
  screen::notifyMembers(members, &screen::IBeatReceiver::stepHit, curStep);
  call("stepHit"_s, scripting::OneArgument(curStep));
}

void MusicBeatState::beatHit(int curBeat) {
  screen::notifyMembers(members, &screen::IBeatReceiver::beatHit, curBeat);
  call("beatHit"_s, scripting::OneArgument(curBeat));
}

void MusicBeatState::measureHit(int curMeasure) {
  screen::notifyMembers(members, &screen::IBeatReceiver::measureHit, curMeasure);
  call("measureHit"_s, scripting::OneArgument(curMeasure));
}

void MusicBeatState::openSubState(const Ref<flixel::FlxSubState>& subState) {
  if (screen::askScripts(*this, "onOpenSubState"_s, subState)) FlxState::openSubState(subState);
}

void MusicBeatState::resetSubState() {
  FlxState::resetSubState();
  screen::notifySubStateOpened(this);
}

// The scripts are asked at every call, so a switch with a transition can be vetoed twice: before
// the screen is covered, and after.
bool MusicBeatState::switchTo(const Ref<flixel::FlxState>& nextState) {
  if (!screen::askScripts(*this, "onStateSwitch"_s, nextState)) {
    // Restores the screen now, except in two cases: the script has requested another switch instead, or a transition is
    // open, which calls onSwitchVetoed() itself when it closes.
    if (!MusicBeatTransition::isLeaving()) onSwitchVetoed();
    return false;
  }
  // A screen that is still being created was never drawn: switch at once, without a transition.
  if (skipTransOut || !postCreated) return true;
  // A running transition with a newState is already covering the screen, as when it repeats the
  // request at its end. A revealing transition has no newState, so a covering one is opened in its
  // place.
  Ref<MusicBeatTransition> running = subState.as<MusicBeatTransition>();
  if (running && running->newState) return true;
  Ref<MusicBeatTransition> transition = make<MusicBeatTransition>(nextState);
  openSubState(transition);
  // Scripts can cancel openSubState(), so the result is checked. If the transition was accepted,
  // the screen stops updating, and its old persistentUpdate is kept in the transition in case of a
  // later veto.
  if (_requestedSubState.get() == transition.get())
    transition->resumesParentUpdate = std::exchange(persistentUpdate, false);
  else if (skipTransOut)
    return true;  // a script cancelled only the transition: switch without it
  else if (!MusicBeatTransition::isLeaving())
    onSwitchVetoed();
  return false;
}

void MusicBeatState::onSwitchVetoed() {
  // After a veto no new screen's createPost() clears the flags, and they would affect a later
  // switch.
  skipTransIn = skipTransOut = false;
  screen::forwardVeto(*this);
}

void MusicBeatState::onFocus() {
  FlxState::onFocus();
  call("onFocus"_s);
}

void MusicBeatState::onFocusLost() {
  FlxState::onFocusLost();
  call("onFocusLost"_s);
}

void MusicBeatState::onResize(int width, int height) {
  FlxState::onResize(width, height);
  screen::sendResizeEvent(*this, width, height);
}

double MusicBeatState::lerp(double v1, double v2, double ratio, bool fpsSensitive) {
  return screen::lerp(v1, v2, ratio, fpsSensitive);
}

void MusicBeatState::destroy() {
  FlxState::destroy();
  graphicCache->destroy();
  call("destroy"_s);
  // stateScripts is cleared before the pack is destroyed, so a call() made meanwhile finds null
  // and returns defaultVal. The local reference keeps the pack alive until then.
  if (Ref<scripting::ScriptPack> scripts = std::exchange(stateScripts, nullptr)) scripts->destroy();
}

}  // namespace jivo::backend
