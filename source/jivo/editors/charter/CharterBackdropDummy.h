#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::charter {

class CharterBackdropGroup;

// Invisible widget behind all other widgets of the grid. It is hovered if the mouse is on no other widget.
class CharterBackdropDummy : public ui::UISprite {
 public:
  using Self = CharterBackdropDummy;
  void construct(const Ref<CharterBackdropGroup>& parent);

  Ref<CharterBackdropGroup> parent;

  void draw() override;
  void updateButton() override;
};

}  // namespace jivo::editors::charter
