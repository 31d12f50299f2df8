#pragma once

#include "jivo/editors/EditorTreeMenu.h"

namespace jivo::editors::character {

// Which character to edit: those of the mods, or the game's own where no mod has any.
class CharacterSelection : public EditorTreeMenu {
 public:
  using Self = CharacterSelection;

  void create() override;
  void createPost() override;
};

}  // namespace jivo::editors::character
