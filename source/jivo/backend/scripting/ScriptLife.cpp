#include "jivo/backend/scripting/ScriptLife.h"

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"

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

void endScript(const Ref<Script>& script) {
  if (!script) return;
  script->call("destroy"_s);
  script->destroy();
}

}  // namespace jivo::backend::scripting
