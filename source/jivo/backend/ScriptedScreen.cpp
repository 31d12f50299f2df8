/*
 * Finds and loads the scripts of a screen, and holds the interpolation shared by screens.
 */
#include "jivo/backend/ScriptedScreen.h"

#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::backend::screen {

String scriptFile(const flixel::FlxState& screen, const String& name) {
  const std::string_view type = screen.getClass()->name().view();
  // Without a dot rfind() gives npos, and npos + 1 is 0, so the whole name is kept; "a.b.Menu"
  // gives "Menu".
  return name ? name : String(type.substr(type.rfind('.') + 1));
}

void loadScripts(flixel::FlxState* screen, Ref<ScriptPack>& scripts, bool allowed, const String& name) {
  // The pack is made even if scripts aren't allowed, so callers get one either way.
  if (!scripts) {
    scripts = make<ScriptPack>(screen->getClass()->name());
    scripts->setParent(screen);
  }
  if (!allowed) return;
  Ref<ScriptPack> pack = scripts;  // keeps the pack alive if a script destroys the screen
  if (!pack->scripts.isEmpty()) return pack->reload();
  scripting::addFromMods(pack, "data/states/"_s + scriptFile(*screen, name));
}

double lerp(double from, double to, double ratio, bool fpsSensitive) {
  // With true the ratio counts per call: 0 to 10 at 0.1 gives 1, then 1.9.
  return fpsSensitive ? from + (to - from) * ratio : utils::CoolUtil::fpsLerp(from, to, ratio);
}

}  // namespace jivo::backend::screen
