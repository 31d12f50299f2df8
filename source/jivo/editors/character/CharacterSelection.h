#pragma once

#include "jivo/editors/EditorTreeMenu.h"

namespace jivo::editors::character {

// List of characters to edit: those of the mods, or those of the game if no mod has any.
class CharacterSelection : public EditorTreeMenu {
 public:
  using Self = CharacterSelection;

  void create() override;
  void createPost() override;
};

}  // namespace jivo::editors::character
