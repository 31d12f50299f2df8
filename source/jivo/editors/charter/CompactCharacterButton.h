#pragma once

#include "jivo/editors/charter/CharacterButton.h"

namespace jivo::editors::charter {

// Smaller CharacterButton for the cards of new strum lines (StrumLineButton).
class CompactCharacterButton : public CharacterButton {
 public:
  using Self = CompactCharacterButton;
  void construct(const String& char_, const Array<String>& charFileList, const Ref<ui::UIButtonList>& parent);

  void update(double elapsed) override;
};

}  // namespace jivo::editors::charter
