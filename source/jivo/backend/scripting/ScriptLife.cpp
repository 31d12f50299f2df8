/*
 * Creates scripts for their owners, from the loaded mods or from a path that a script chose, and
 * ends them. A missing file shows up as a DummyScript, which addFromMods() leaves out and
 * chosenScript() returns, so that its caller needs no special case.
 */
#include "jivo/backend/scripting/ScriptLife.h"

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/system/Logs.h"

namespace jivo::backend::scripting {

void addFromMods(const Ref<ScriptPack>& pack, const String& name) {
  const Array<String> mods = assets::ModsFolder::getLoadedMods();
  for (int i = 0; i < mods.length(); ++i) {
    const String mod = mods[i];
    if (mods.indexOf(mod) < i) continue;  // already loaded: an add-on with the mod's name selects the same file
    const Ref<Script> script = Script::create(assets::Paths::script(name + "/LIB_"_s + mod));
    if (script.as<DummyScript>()) continue;
    script->remappedNames.set(script->fileName, mod + ":"_s + script->fileName);
    // Added before it is loaded, so that its top level can already use the parent, the public
    // variables and importScript.
    pack->add(script);
    script->load();
  }
}

Ref<Script> chosenScript(const String& owner, const String& path) {
  const Ref<Script> script = Script::create(assets::Paths::script(path));
  // An empty or null path means that no script was chosen, so it gives no warning.
  if (script.as<DummyScript>() && path && !path.isEmpty())
    system::Logs::trace(owner + ".script: there is no script \""_s + path + "\""_s, system::Level::WARNING);
  return script;
}

bool isBlank(const Ref<Script>& script) {
  const auto text = script.as<VScript>();
  // Without parsed text, a VScript or DummyScript is blank; another kind, such as a pack, is not.
  if (!text || !text->expr) return text || script.as<DummyScript>();
  // A file that contains only comments is parsed as an empty block.
  return text->expr->e->kind() == vscript::ExprDef::Kind::EBlock && text->expr->e->exprs(0).isEmpty();
}

void endScript(const Ref<Script>& script) {
  if (!script) return;
  // Comes first, while the script can still run.
  script->call("destroy"_s);
  script->destroy();
}

}  // namespace jivo::backend::scripting
