#pragma once

#include "jivo/editors/EditorTreeMenu.h"

namespace jivo::editors::character {

// List of characters to edit: the characters of the mods, or the game's characters if no mod contains any.
class CharacterSelection : public EditorTreeMenu {
 public:
  using Self = CharacterSelection;

  void create() override;
  void createPost() override;
};

}  // namespace jivo::editors::character
