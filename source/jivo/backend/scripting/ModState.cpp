/*
 * Implements the screen and the sub-state that consist only of scripts, with shared templates for
 * both. construct() settles name and data before the base class gets the name, loadScript()
 * reports a screen without scripts, and update() lets the player leave an empty one. Each class
 * remembers its last name and data in static fields of its own.
 */
#include "jivo/backend/scripting/ModState.h"

#include "flixel/FlxG.h"
#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/menus/MainMenuState.h"

namespace jivo::backend::scripting {
namespace {

using flixel::FlxG;

template <class Screen>
void setNameAndData(Screen& screen, const String& name, const Value& data) {
  // Another name drops the old data, so that a screen never gets the data of a different one.
  // Without a name, or with the same one, the data stays.
  if (name && name != Screen::lastName) {
    Screen::lastName = name;
    Screen::lastData = {};
  }
  if (!data.isNull()) Screen::lastData = data;
  screen.data = Screen::lastData;
}

// Whether no script could be loaded: then the screen shows nothing, and no script can close it. False for script
// classes that extend the screen, because they may need no other scripts.
template <class Screen>
bool isEmpty(const Screen& screen) {
  if (!screen.stateScripts || screen.getClass() != classOf<Screen>()) return false;
  for (const Ref<Script>& script : screen.stateScripts->scripts)
    if (const Ref<VScript> known = script.as<VScript>(); !known || known->expr) return false;
  return true;
}

template <class Screen>
void complainIfMissing(const Screen& screen) {
  // A script that is listed but has no expr also makes the screen empty, yet it is not reported as
  // missing here.
  if (!isEmpty(screen) || !screen.stateScripts->scripts.isEmpty()) return;
  const String name = screen::scriptFile(screen, screen.scriptName);
  system::Logs::trace("There is no screen \""_s + name + "\": no mod has data/states/"_s + name + ".hx"_s,
                      system::Level::ERROR);
}

}  // namespace

void ModState::construct(const String& name, const Value& data) {
  setNameAndData(*this, name, data);
  MusicBeatState::construct(true, lastName);
}

void ModState::loadScript() {
  // Without stateScripts isEmpty() is false, so only a reload that fills an empty screen restarts
  // it.
  const bool wasEmpty = isEmpty(*this);
  MusicBeatState::loadScript();
  complainIfMissing(*this);
  if (wasEmpty && !isEmpty(*this)) FlxG::resetState();  // restarts, so that the new script's create() is called
}

void ModState::update(double elapsed) {
  MusicBeatState::update(elapsed);
  if (controls->BACK && isEmpty(*this)) FlxG::switchState(make<menus::MainMenuState>());
}

void ModSubState::construct(const String& name, const Value& data) {
  setNameAndData(*this, name, data);
  MusicBeatSubstate::construct(true, lastName);
}

void ModSubState::loadScript() {
  MusicBeatSubstate::loadScript();
  complainIfMissing(*this);
}

void ModSubState::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (controls->BACK && isEmpty(*this)) close();
}

}  // namespace jivo::backend::scripting
