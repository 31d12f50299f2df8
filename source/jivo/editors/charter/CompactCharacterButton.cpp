/*
 * Builds a 200 by 40 button from the parts that fill() supplies, and arranges them again on each
 * update before calling UIButton::update directly.
 */
#include "jivo/editors/charter/CompactCharacterButton.h"

namespace jivo::editors::charter {

void CompactCharacterButton::construct(const String& character, const Array<String>& known,
                                       const Ref<ui::UIButtonList>& parent) {
  UIButton::construct(0, 0, "", nullptr, 200, 40);
  fill(character, known, parent, 0.2);
  arrange(6, 6);
}

void CompactCharacterButton::update(double elapsed) {
  arrange(6, 6);
  UIButton::update(elapsed);
}

}  // namespace jivo::editors::charter
