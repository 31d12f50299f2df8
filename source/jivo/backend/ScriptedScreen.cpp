#include "jivo/backend/ScriptedScreen.h"

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::backend::screen {

using scripting::Script;

void loadScripts(flixel::FlxState* screen, Ref<ScriptPack>& scripts, bool allowed, const String& name) {
  String className = screen->getClass()->name();
  if (!scripts) {
    scripts = make<ScriptPack>(className);
    scripts->setParent(screen);
  }
  if (!allowed) return;
  Ref<ScriptPack> pack = scripts;  // a script may end the screen
  if (!pack->scripts.isEmpty()) return pack->reload();
  String file = name ? name : String(className.view().substr(className.view().rfind('.') + 1));
  for (const String& mod : assets::ModsFolder::getLoadedMods()) {
    Ref<Script> script = Script::create(assets::Paths::script("data/states/"_s + file + "/LIB_"_s + mod));
    if (script.as<scripting::DummyScript>()) continue;
    script->remappedNames.set(script->fileName, mod + ":"_s + script->fileName);
    pack->add(script);
    script->load();
  }
}

double lerp(double from, double to, double ratio, bool fpsSensitive) {
  return fpsSensitive ? from + (to - from) * ratio : utils::CoolUtil::fpsLerp(from, to, ratio);
}

}  // namespace jivo::backend::screen
