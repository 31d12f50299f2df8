// Common code of MusicBeatState and MusicBeatSubstate, for .cpp files only. The members that scripts use are declared
// in both classes, or scripts wouldn't find them.
#pragma once

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/system/Contain.h"
#include "jivo/backend/MusicBeatSubstate.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/events/ResizeEvent.h"
#include "jivo/backend/scripting/events/StateEvent.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"

namespace jivo::backend::screen {

using flixel::FlxG;
using scripting::EventManager;
using scripting::ScriptPack;
using scripting::events::ResizeEvent;
using scripting::events::StateEvent;
using system::interfaces::IBeatReceiver;

// Name of a screen's script files: "name", or the name of the screen's class if that is null.
String scriptFile(const flixel::FlxState& screen, const String& name);

// Loads a screen's scripts from all mods, or reloads them.
void loadScripts(flixel::FlxState* screen, Ref<ScriptPack>& scripts, bool allowed, const String& name);

// Reports a beat, step or measure to all members that are an IBeatReceiver. The receivers may add and remove members.
template <class Members>
void notifyMembers(const Members& members, void (IBeatReceiver::*hit)(int), int number) {
  for (int i = 0; members && i < members.length(); ++i) {
    Ref<flixel::FlxBasic> member = members[i];
    if (auto* receiver = dynamic_cast<IBeatReceiver*>(member.get()))
      flixel::system::contain(member, "beat", [&] { (receiver->*hit)(number); });
  }
}

template <class Screen>
void tryUpdate(Screen& screen, double elapsed) {
  // F5 reloads the scripts (hot reload), even while a sub-state pauses the screen.
  if (FlxG::keys->justPressed->check(flixel::input::keyboard::FlxKey::F5)) screen.loadScript();
  if (screen.persistentUpdate || !screen.subState) {
    screen.call("preUpdate"_s, scripting::OneArgument(elapsed));
    // An error in the screen's update must not prevent sub-states from opening and closing.
    flixel::system::contain(&screen, "update", [&] { screen.update(elapsed); });
    screen.call("postUpdate"_s, scripting::OneArgument(elapsed));
  }
  if (screen._requestSubStateReset) {
    screen._requestSubStateReset = false;
    screen.resetSubState();
  }
  if (Ref<flixel::FlxSubState> open = screen.subState)
    flixel::system::contain(open, "update", [&] { open->tryUpdate(elapsed); });
}

template <class Screen>
void beforeUpdate(Screen& screen, double elapsed) {
  screen.call("update"_s, scripting::OneArgument(elapsed));
}

// Sends the event "hook" before another state or sub-state opens. False if a script vetoes it.
template <class Screen>
bool askScripts(Screen& screen, const String& hook, const Ref<flixel::FlxState>& next) {
  Ref<StateEvent> event = EventManager::get<StateEvent>()->recycle(next);
  screen.event(hook, event);
  return !event->cancelled;
}

// Opens a sub-state. False if a script vetoed it and didn't open another one instead.
inline bool tryOpenSubState(const Ref<flixel::FlxState>& screen, const Ref<flixel::FlxSubState>& next) {
  const Ref<flixel::FlxSubState> before = screen->_requestedSubState;
  screen->openSubState(next);
  return screen->_requestedSubState.get() != before.get();
}

// Tells the open sub-state that a script vetoed the state switch.
inline void forwardVeto(const flixel::FlxState& screen) {
  if (Ref<MusicBeatSubstate> above = screen.subState.as<MusicBeatSubstate>()) above->onSwitchVetoed();
}

inline void notifySubStateOpened(flixel::FlxState* opener) {
  if (Ref<MusicBeatSubstate> opened = opener->subState.as<MusicBeatSubstate>()) {
    opened->parent = opener;
    opened->onSubstateOpen();
  }
}

template <class Screen>
void sendResizeEvent(Screen& screen, int width, int height) {
  screen.event("onResize"_s, EventManager::get<ResizeEvent>()->recycle(width, height, {}, {}));
}

double lerp(double from, double to, double ratio, bool fpsSensitive);

}  // namespace jivo::backend::screen
