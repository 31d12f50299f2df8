#include "jivo/menus/ModsState.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/system/CleanEngine.h"
#include "jivo/backend/system/Main.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "jivo/options/Backdrop.h"

namespace jivo::menus {

void ModsState::open() {
  backend::scripting::GlobalScript::end();
  flixel::FlxG::game->forceState(make<ModsState>());
}

void ModsState::create() {
  FlxState::create();
  backend::system::cleanEngine();
  // Deletes all static variables of scripts. Otherwise, if the player closes the list and the current mod restarts,
  // MainState would keep those that are numbers, strings or booleans.
  backend::scripting::Script::staticVariables = Map<String, Value>::make();
  backend::system::Main::refreshAssets();  // reloads the menu font, which cleanEngine() has reset
  add(options::backdrop("menus/menuBG"));
  const auto list = make<ModSwitchMenu>(false);
  list->closeCallback = Function(&backend::assets::ModsFolder::reloadMods);  // no mod chosen: restart the current one
  openSubState(list);
}

}  // namespace jivo::menus
