/*
 * Opens DebugOptionsScreen as the main screen of a tree menu, over a backdrop and with a
 * half-second fade from black.
 */
#include "jivo/editors/DebugOptions.h"

#include "flixel/FlxG.h"
#include "jivo/editors/DebugOptionsScreen.h"
#include "jivo/options/Backdrop.h"

namespace jivo::editors {

void DebugOptions::create() {
  TreeMenu::create();
  flixel::FlxG::camera->fade(0xff000000, 0.5, true);
  add(options::backdrop("menus/menuBGBlue"));
  main = make<DebugOptionsScreen>();
}

}  // namespace jivo::editors
