#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::charter {

class CharterBackdropGroup;

// Invisible widget behind all others on the grid: hovered if the mouse is on none of them.
class CharterBackdropDummy : public ui::UISprite {
 public:
  using Self = CharterBackdropDummy;
  void construct(const Ref<CharterBackdropGroup>& parent);

  Ref<CharterBackdropGroup> parent;

  void draw() override;
  void updateButton() override;
};

}  // namespace jivo::editors::charter
