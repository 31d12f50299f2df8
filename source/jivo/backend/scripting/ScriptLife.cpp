#include "jivo/backend/scripting/ScriptLife.h"

#include "flixel/FlxG.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/system/Logs.h"

namespace jivo::backend::scripting {

void addFromMods(const Ref<ScriptPack>& pack, const String& name) {
  for (const String& mod : assets::ModsFolder::getLoadedMods()) {
    const Ref<Script> script = Script::create(assets::Paths::script(name + "/LIB_"_s + mod));
    if (script.as<DummyScript>()) continue;
    script->remappedNames.set(script->fileName, mod + ":"_s + script->fileName);
    pack->add(script);
    script->load();
  }
}

Ref<Script> chosenScript(const String& owner, const String& path) {
  const Ref<Script> script = Script::create(assets::Paths::script(path));
  if (script.as<DummyScript>() && path && !path.isEmpty())
    system::Logs::trace(owner + ".script: there is no script \""_s + path + "\""_s, system::Level::WARNING);
  return script;
}

bool isBlank(const Ref<Script>& script) {
  const auto text = script.as<VScript>();
  if (!text || !text->expr) return text || script.as<DummyScript>();
  // Comments alone make a block without anything in it.
  return text->expr->e->kind() == vscript::ExprDef::Kind::EBlock && text->expr->e->exprs(0).isEmpty();
}

bool leadsOn() {
  for (Ref<flixel::FlxState> screen = flixel::FlxG::state; screen; screen = screen->subState)
    if (screen->_requestSubStateReset) return true;
  return MusicBeatTransition::isDue();
}

static std::string dead;

static std::string nameOf(const MusicBeatSubstate& screen) {
  return screen.getClass()->name().str() + ":" + (screen.scriptName ? screen.scriptName.str() : "");
}

void giveUp(MusicBeatSubstate& screen) {
  dead = nameOf(screen);
  if (const auto own = dynamic_cast<ModSubState*>(&screen); own && own->maker) own->maker->countError();
}

void forgetDead() { dead.clear(); }

bool dropsDead() {
  for (Ref<flixel::FlxState> screen = flixel::FlxG::state; screen; screen = screen->subState)
    if (const auto next = screen->_requestedSubState.as<MusicBeatSubstate>(); next && nameOf(*next) == dead) {
      screen->_requestedSubState = nullptr;
      return true;
    }
  return false;
}

bool strands(const Ref<Script>& script, int error) { return script->failedSince(error) && !leadsOn(); }

bool update(const Ref<Script>& script, double elapsed) {
  const int error = newestError;
  script->call("update"_s, OneArgument(elapsed));
  return leadsOn() || (newestError == error && script->get("update"_s).to<Function>());
}

void endScript(const Ref<Script>& script) {
  if (!script) return;
  script->call("destroy"_s);
  script->destroy();
}

}  // namespace jivo::backend::scripting
