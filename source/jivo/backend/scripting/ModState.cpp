#include "jivo/backend/scripting/ModState.h"

#include "flixel/FlxG.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/system/Logs.h"

namespace jivo::backend::scripting {
namespace {

using flixel::FlxG;

template <class Screen>
void remember(Screen& screen, const String& name, const Value& data) {
  if (name && name != Screen::lastName) {
    Screen::lastName = name;
    Screen::lastData = {};
  }
  if (!data.isNull()) Screen::lastData = data;
  screen.data = Screen::lastData;
}

// Without a script that could be read there is nothing to see. (A script's class that extends this one may need none.)
template <class Screen>
bool isEmpty(const Screen& screen) {
  if (!screen.stateScripts || screen.getClass() != classOf<Screen>()) return false;
  for (const Ref<Script>& script : screen.stateScripts->scripts)
    if (const Ref<VScript> known = script.as<VScript>(); !known || known->expr) return false;
  return true;
}

template <class Screen>
void complain(const Screen& screen) {
  const String name = screen.scriptName ? screen.scriptName : "ModState"_s;
  system::Logs::trace("There is no screen \""_s + name + "\": no mod has data/states/"_s + name + ".hx"_s,
                      system::Level::ERROR);
}

template <class Screen>
void complainIfMissing(const Screen& screen) {
  if (isEmpty(screen) && screen.stateScripts->scripts.isEmpty()) complain(screen);
}

}  // namespace

void ModState::construct(const String& name, const Value& data) {
  remember(*this, name, data);
  MusicBeatState::construct(true, lastName);
}

void ModState::loadScript() {
  const bool wasEmpty = isEmpty(*this);
  MusicBeatState::loadScript();
  complainIfMissing(*this);
  if (wasEmpty && !isEmpty(*this)) FlxG::resetState();  // the script has missed the screen's beginning
}

void ModSubState::construct(const String& name, const Value& data) {
  remember(*this, name, data);
  maker_ = Script::curScript;
  MusicBeatSubstate::construct(true, lastName);
}

void ModSubState::loadScript() {
  MusicBeatSubstate::loadScript();
  complainIfMissing(*this);
  // Who waits for a screen that isn't there has failed.
  if (const Ref<Script> maker = std::exchange(maker_, nullptr); maker && isEmpty(*this)) maker->countError();
}

bool ModSubState::isMissing() const {
  if (getClass() != classOf<ModSubState>() || length > 0) return false;
  bool isFound = false;
  for (const String& mod : assets::ModsFolder::getLoadedMods()) {
    const Ref<Script> script = Script::create(assets::Paths::script("data/states/"_s + scriptName + "/LIB_"_s + mod));
    if (!isBlank(script)) return false;
    isFound |= !script.as<DummyScript>();
  }
  if (!isFound) complain(*this);
  return true;
}

}  // namespace jivo::backend::scripting
