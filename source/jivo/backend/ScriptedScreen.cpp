#include "jivo/backend/ScriptedScreen.h"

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

static bool isOfScriptClass(flixel::FlxState& screen) {
  return dynamic_cast<vscript::IVScriptCustomBehaviour*>(&screen);
}

// Whether nobody else reads the keys: scripts alone made it, or a class of theirs with nothing else behind it.
template <class Base, class Own>
static bool isTheirs(flixel::FlxState& screen) {
  Class* const type = isOfScriptClass(screen) ? screen.getClass()->base() : screen.getClass();
  return type == classOf<Base>() || type == classOf<Own>();
}

// An object of a script's class may be all that a screen consists of, and read the keys for it.
static bool hasLiveObjects(flixel::FlxState& screen) {
  bool found = false;
  const auto look = [&](const Ref<flixel::FlxBasic>& member) {
    const auto made = dynamic_cast<vscript::IVScriptCustomBehaviour*>(member.get());
    const auto scope = made ? made->scriptScope() : nullptr;
    found |= scope && scope->ownVariable("update"_s);
  };
  screen.forEach(look, true);
  return found;
}

bool isStuck(flixel::FlxState& screen, const Ref<ScriptPack>& scripts, int error) {
  if (scripting::newestError > error) return true;
  if (hasLiveObjects(screen)) return false;
  const auto hears = [&](const String& name) { return scripts && scripts->hears(name); };
  return !isOfScriptClass(screen) && !hears("update"_s) && !hears("preUpdate"_s) && !hears("postUpdate"_s);
}

// A mod may have put this screen in the main menu's place, at every start. Then only another mod helps, and that key
// counts as soon as something has gone wrong. So does Tab: the player may have left that control without a key, and the
// options are out of reach here.
void leadOut(MusicBeatState& screen, int error) {
  if (!isTheirs<MusicBeatState, scripting::ModState>(screen) || scripting::leadsOn()) return;
  const Ref<system::Controls> keys = screen.controls;
  const bool otherMod = keys->SWITCHMOD || FlxG::keys->justPressed->check(flixel::input::keyboard::FlxKey::TAB);
  if (keys->BACK && isStuck(screen, screen.stateScripts, error)) return FlxG::switchState(make<menus::MainMenuState>());
  if (otherMod && (isStuck(screen, screen.stateScripts, error) || screen.stateScripts->failedSince(0)) &&
      opens(&screen, make<menus::ModSwitchMenu>()))
    screen.persistentUpdate = false;
}

void leadOut(MusicBeatSubstate& screen, int error) {
  if (std::exchange(screen.isNew, false) || !screen.controls->BACK || scripting::leadsOn()) return;
  const Ref<ScriptPack> scripts = screen.stateScripts;
  if (!isTheirs<MusicBeatSubstate, scripting::ModSubState>(screen) || !isStuck(screen, scripts, error)) return;
  if (scripting::newestError > error || (scripts && scripts->failedSince(0))) scripting::giveUp(screen);
  screen.close();
}

void introduce(flixel::FlxState* opener) {
  const Ref<flixel::FlxSubState> next = opener->subState;
  if (next && (isOfScriptClass(*next) || isTheirs<MusicBeatSubstate, scripting::ModSubState>(*next)))
    ++scripting::answers;
  const Ref<MusicBeatSubstate> opened = next.as<MusicBeatSubstate>();
  if (!opened) return;
  opened->parent = opener;
  opened->isNew = true;
  opened->onSubstateOpen();
}

double lerp(double from, double to, double ratio, bool fpsSensitive) {
  return fpsSensitive ? from + (to - from) * ratio : utils::CoolUtil::fpsLerp(from, to, ratio);
}

}  // namespace jivo::backend::screen
