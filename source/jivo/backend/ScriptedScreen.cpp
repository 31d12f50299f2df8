#include "jivo/backend/ScriptedScreen.h"

#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::backend::screen {

void loadScripts(flixel::FlxState* screen, Ref<ScriptPack>& scripts, bool allowed, const String& name) {
  String className = screen->getClass()->name();
  if (!scripts) {
    scripts = make<ScriptPack>(className);
    scripts->setParent(screen);
  }
  if (!allowed) return;
  Ref<ScriptPack> pack = scripts;  // keeps the pack alive if a script destroys the screen
  if (!pack->scripts.isEmpty()) return pack->reload();
  String file = name ? name : String(className.view().substr(className.view().rfind('.') + 1));
  scripting::addFromMods(pack, "data/states/"_s + file);
}

double lerp(double from, double to, double ratio, bool fpsSensitive) {
  return fpsSensitive ? from + (to - from) * ratio : utils::CoolUtil::fpsLerp(from, to, ratio);
}

}  // namespace jivo::backend::screen
