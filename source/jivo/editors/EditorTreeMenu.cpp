/*
 * Fades in from black and lets a backdrop drift diagonally behind the tree menu.
 */
#include "jivo/editors/EditorTreeMenu.h"

#include "flixel/FlxG.h"
#include "flixel/addons/display/FlxBackdrop.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/menus/MainMenuState.h"

namespace jivo::editors {

using flixel::FlxG;

void EditorTreeMenu::create() {
  TreeMenu::create();
  FlxG::camera->fade(0xff000000, 0.5, true);
  bg = make<flixel::addons::display::FlxBackdrop>();
  // Reads bgType at this moment, so a subclass has to set it before calling this method.
  bg->loadGraphic(backend::assets::Paths::image("editors/bgs/"_s + bgType));
  bg->antialiasing = true;
  add(bg);
}

void EditorTreeMenu::update(double elapsed) {
  TreeMenu::update(elapsed);
  // 125 pixels per second at any frame rate: 2 pixels in a frame of 16 ms.
  const double way = elapsed * 125;
  bg->x += way;
  bg->y += way;
}

void EditorTreeMenu::exit() { FlxG::switchState(make<menus::MainMenuState>()); }

}  // namespace jivo::editors
