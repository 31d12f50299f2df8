#include "jivo/game/cutscenes/ScriptedCutscene.h"

#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/game/cutscenes/VideoCutscene.h"

namespace jivo::game::cutscenes {

using backend::scripting::endScript;
using backend::scripting::kAlways;
using backend::scripting::OneArgument;
using backend::scripting::Script;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::ConsoleColor;

// A misspelt name is no error, but nobody will end a scene that consists of functions which aren't called. The song's
// scripts may call public ones.
static bool runs(const Ref<Script>& script) {
  for (const String& name : {"new"_s, "create"_s, "update"_s, "postUpdate"_s, "beatHit"_s, "stepHit"_s})
    if (script->get(name).to<Function>()) return true;
  using Kind = vscript::ExprDef::Kind;
  const auto acts = [](const Ref<vscript::Expr>& each) {
    return each->e->kind() == Kind::EFunction ? each->e->get<bool>(4) : each->e->kind() != Kind::EImport;
  };
  const auto text = script.as<backend::scripting::VScript>();
  if (!text || text->expr->e->kind() != Kind::EBlock) return !text || acts(text->expr);
  for (const Ref<vscript::Expr>& each : text->expr->e->exprs(0))
    if (acts(each)) return true;
  return false;
}

void ScriptedCutscene::construct(const String& scriptPath, const Function& callback) {
  Cutscene::construct(callback);
  this->scriptPath = scriptPath;
  script = Script::create(scriptPath);
  if (game && game->scripts) script->setPublicMap(game->scripts->publicVariables);
  script->setParent(this);
  script->load();
}

void ScriptedCutscene::create() {
  Cutscene::create();
  script->call("create"_s);
  if (backend::scripting::isBlank(script)) {
    Logs::trace("Could not find script for scripted cutscene at "_s + scriptPath, Level::ERROR, ConsoleColor::RED);
    close();
  } else if (!runs(script)) {
    Logs::trace(scriptPath + ": nothing happens here without a function create()"_s, Level::WARNING);
    heldSince_ = kAlways;
  }
}

void ScriptedCutscene::update(double elapsed) {
  const bool readsKeys = backend::scripting::update(script, elapsed);
  Cutscene::update(elapsed);
  script->call("postUpdate"_s, OneArgument(elapsed));
  // After an error its close() may never come.
  if ((controls->BACK || (controls->ACCEPT && !readsKeys)) && backend::scripting::strands(script, heldSince_)) close();
}

void ScriptedCutscene::loadScript() {
  Cutscene::loadScript();
  if (!postCreated) return;
  script->reload();
  heldSince_ = kAlways;  // create() doesn't run again
}

void ScriptedCutscene::beatHit(int curBeat) {
  Cutscene::beatHit(curBeat);
  script->call("beatHit"_s, {curBeat});
}

void ScriptedCutscene::stepHit(int curStep) {
  Cutscene::stepHit(curStep);
  script->call("stepHit"_s, {curStep});
}

void ScriptedCutscene::startVideo(const String& path, const Function& callback) {
  if (make<VideoCutscene>(path, callback)->play(this)) persistentDraw = false;
}

void ScriptedCutscene::startDialogue(const String& path, const Function& callback) {
  persistentDraw = true;
  make<DialogueCutscene>(path, callback)->play(this);
}

bool ScriptedCutscene::get_isVideoPlaying() { return static_cast<bool>(subState.as<VideoCutscene>()); }
bool ScriptedCutscene::get_isDialoguePlaying() { return static_cast<bool>(subState.as<DialogueCutscene>()); }

void ScriptedCutscene::destroy() {
  endScript(script);
  Cutscene::destroy();
}

}  // namespace jivo::game::cutscenes
