/*
 * Builds a menu with a leading row for new characters and one row for each name from
 * dialog::names. create() hands the rows to an OptionsScreen, and createPost() moves the selection
 * there, so it needs create() to have run. Accepting a character's row switches the state to a
 * CharacterEditor for that name.
 */
#include "jivo/editors/character/CharacterSelection.h"

#include "flixel/FlxG.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/game/Character.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/type/IconOption.h"
#include "jivo/options/type/NewOption.h"

namespace jivo::editors::character {

using game::Character;
using options::type::OptionType;

void CharacterSelection::create() {
  bgType = "charter";
  EditorTreeMenu::create();
  auto notYet = [this] {
    dialog::showMessage(
        this, "New Character: Feature Not Implemented!",
        "This feature isnt implemented yet. Please wait for more vte updates to have this functional.\n\n\n"
        "Until then, copy the file of another character.");
  };
  // The callback uses this menu to show its message, so whileAlive ties it to the menu's lifetime.
  Array<Ref<OptionType>> rows{
      make<options::type::NewOption>("New Character", "New Character", flixel::util::whileAlive(this, notYet))};
  // Each callback captures its own copy of the name, because the loop variable is gone when a row
  // is accepted.
  for (const String& name : dialog::names<Character>())
    rows.push(make<options::type::IconOption>(
        name, "Press ACCEPT to edit this character.", Character::getIconFromCharName(name),
        Function([name] { flixel::FlxG::switchState(make<CharacterEditor>(name)); })));
  main = make<options::OptionsScreen>("Character Editor", "Select a character to edit", rows);
  backend::utils::DiscordUtil::call("onEditorTreeLoaded", {"Character Editor"});
}

void CharacterSelection::createPost() {
  EditorTreeMenu::createPost();
  // Row 0 is the entry for a new character; the existing characters start at row 1.
  main->changeSelection(1, true);
}

}  // namespace jivo::editors::character
