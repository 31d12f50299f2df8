/*
 * Offers to delete the save data, with a second screen between the choice and the deed. ask() adds
 * that screen to the same tree through parent, and its two options either close it or call
 * JivoSave::reset().
 */
#include "jivo/options/categories/MiscOptions.h"

#include "flixel/util/Alive.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/type/TextOption.h"
#include "jivo/savedata/JivoSave.h"

namespace jivo::options::categories {

using flixel::util::whileAlive;
using type::TextOption;

void MiscOptions::construct() {
  OptionsScreen::construct("Miscellaneous", "Use this menu to reset save data or engine settings.");
  add(make<TextOption>("Reset Save Data",
                       "Select this option to reset save data. This will remove all of your highscores.",
                       whileAlive(this, [this] { ask(); })));
}

// Asks for confirmation, because a single key press must not delete all highscores.
void MiscOptions::ask() {
  const Ref<OptionsScreen> question =
      make<OptionsScreen>("Reset Save Data", "This will remove all of your highscores.");
  // A raw pointer, because the callbacks are kept by options inside this screen, and a Ref in them
  // would make it own itself.
  OptionsScreen* const screen = question;
  const auto close = [screen] { screen->close(); };
  const auto remove = [this, screen] {
    const bool removed = savedata::JivoSave::reset();
    // Closed before the message is written, since onMenuChange() writes the default description,
    // which would replace it.
    if (removed) screen->close();
    (removed ? this : screen)->updateMenuDesc(removed ? "Your highscores are gone." : "They can't be removed.");
  };
  question->add(make<TextOption>("Keep Highscores", "", whileAlive(screen, close)));
  question->add(make<TextOption>("Remove Highscores", "", whileAlive(this, remove)));
  parent->add(question);
}

}  // namespace jivo::options::categories
