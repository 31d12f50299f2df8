#include "jivo/backend/ScriptedScreen.h"

#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "vscript/Extension.h"

namespace jivo::backend::screen {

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
  scripting::addFromMods(pack, "data/states/"_s + file);
}

// Made by scripts alone, or by a class of theirs that has nothing else behind it. Such a class may read the keys
// without a function "update" among the scripts.
template <class Base, class Own, class Screen>
static bool isStuck(Screen& screen, int error) {
  const bool isOwnClass = dynamic_cast<vscript::IVScriptCustomBehaviour*>(&screen);
  Class* const type = isOwnClass ? screen.getClass()->base() : screen.getClass();
  if ((type != classOf<Base>() && type != classOf<Own>()) || MusicBeatTransition::isLeaving()) return false;
  if (scripting::newestError > error) return true;
  const Ref<ScriptPack>& scripts = screen.stateScripts;
  return !isOwnClass && scripts && !scripts->hears("update"_s) && !scripts->hears("preUpdate"_s) &&
         !scripts->hears("postUpdate"_s);
}

// The main menu may be what a mod has put this screen in the place of: then only another mod helps.
void leadOut(MusicBeatState& screen, int error) {
  const Ref<system::Controls> keys = screen.controls;
  if ((!keys->BACK && !keys->SWITCHMOD) || !isStuck<MusicBeatState, scripting::ModState>(screen, error)) return;
  if (keys->BACK)
    FlxG::switchState(make<menus::MainMenuState>());
  else if (opens(&screen, make<menus::ModSwitchMenu>()))
    screen.persistentUpdate = false;
}

void leadOut(MusicBeatSubstate& screen, int error) {
  if (screen.controls->BACK && isStuck<MusicBeatSubstate, scripting::ModSubState>(screen, error)) screen.close();
}

double lerp(double from, double to, double ratio, bool fpsSensitive) {
  return fpsSensitive ? from + (to - from) * ratio : utils::CoolUtil::fpsLerp(from, to, ratio);
}

}  // namespace jivo::backend::screen
