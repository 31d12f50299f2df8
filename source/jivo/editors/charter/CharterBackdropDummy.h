#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::charter {

class CharterBackdropGroup;

// The empty grid as the mouse feels it: under everything else.
class CharterBackdropDummy : public ui::UISprite {
 public:
  using Self = CharterBackdropDummy;
  void construct(const Ref<CharterBackdropGroup>& parent);

  Ref<CharterBackdropGroup> parent;

  void draw() override;
  void updateButton() override;
};

}  // namespace jivo::editors::charter
