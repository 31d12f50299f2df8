/*
 * Draws one centered text. The font is set before screenCenter(), because it changes the size of
 * the text and so its centered position.
 */
#include "jivo/menus/StartState.h"

#include "flixel/text/FlxText.h"
#include "jivo/backend/assets/Paths.h"

namespace jivo::menus {

void StartState::create() {
  MusicBeatState::create();
  skipTransIn = true;  // there was nothing before it
  Ref<flixel::text::FlxText> name = make<flixel::text::FlxText>(0, 0, 0, "VANTOR ENGINE"_s, 96);
  name->font = backend::assets::Paths::font("vcr.ttf");
  name->screenCenter();
  add(name);
}

}  // namespace jivo::menus
