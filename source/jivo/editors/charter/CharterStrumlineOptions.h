/*
 * Declares the menu button of a strum line's head, which keeps a reference to that line and
 * rebuilds its entries whenever it opens.
 */
#pragma once

#include "jivo/editors/ui/UITopMenuButton.h"

namespace jivo::editors::charter {

class CharterStrumline;

class CharterStrumlineOptions : public ui::UITopMenuButton {
 public:
  using Self = CharterStrumlineOptions;
  void construct(const Ref<CharterStrumline>& parent);

  Ref<CharterStrumline> strLine;

  void update(double elapsed) override;
  void openContextMenu() override;
};

}  // namespace jivo::editors::charter
