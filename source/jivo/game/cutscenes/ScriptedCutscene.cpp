/*
 * Runs a cutscene whose behaviour lives in a script. The script is loaded during construction,
 * gets its "create" call when the cutscene is created, and then hears of updates, beats and steps
 * beside the calls of Cutscene. Videos and dialogues open as substates, and the type of subState
 * tells which of them is playing.
 */
#include "jivo/game/cutscenes/ScriptedCutscene.h"

#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/game/cutscenes/VideoCutscene.h"

namespace jivo::game::cutscenes {

using backend::scripting::endScript;
using backend::scripting::OneArgument;
using backend::scripting::Script;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::ConsoleColor;

void ScriptedCutscene::construct(const String& scriptPath, const Function& callback) {
  Cutscene::construct(callback);
  this->scriptPath = scriptPath;
  script = Script::create(scriptPath);
  // The shared variables and the parent are set before load(), so code that runs while the script
  // loads can already use them.
  if (game && game->scripts) script->setPublicMap(game->scripts->publicVariables);
  script->setParent(this);
  script->load();
}

void ScriptedCutscene::create() {
  Cutscene::create();
  script->call("create"_s);
  // A blank script would never call close(), so the cutscene reports the path and closes itself.
  if (!backend::scripting::isBlank(script)) return;
  Logs::trace("Could not find script for scripted cutscene at "_s + scriptPath, Level::ERROR, ConsoleColor::RED);
  close();
}

void ScriptedCutscene::update(double elapsed) {
  script->call("update"_s, OneArgument(elapsed));
  Cutscene::update(elapsed);
  script->call("postUpdate"_s, OneArgument(elapsed));
}

void ScriptedCutscene::loadScript() {
  Cutscene::loadScript();
  if (postCreated) script->reload();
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
  // Drawing stops only if play() returns true; otherwise this cutscene stays visible.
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
