#include "jivo/options/categories/MiscOptions.h"

#include "jivo/options/type/TextOption.h"

namespace jivo::options::categories {

void MiscOptions::construct() {
  OptionsScreen::construct("Miscellaneous", "Use this menu to reset save data or engine settings.");
  // Left to mods: one press must never cost a player all scores.
  add(make<type::TextOption>("Reset Save Data",
                             "Select this option to reset save data. This will remove all of your highscores."));
}

}  // namespace jivo::options::categories
