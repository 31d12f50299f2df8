#pragma once

#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::charter {

class CharterEvent;

// Button that follows the mouse beside the grid. It opens the dialog to add an event there, or to edit the marker under
// the mouse.
class CharterEventAdd : public ui::UISliceSprite {
 public:
  using Self = CharterEventAdd;
  void construct();

  Ref<ui::UIText> text;
  double sprAlpha = 0;
  double step = 0;
  Ref<CharterEvent> curCharterEvent;  // the marker to edit; null: add a new marker

  void update(double elapsed) override;
  void updateButton() override;
  void onHovered() override;
  virtual void updatePos(double step);
  virtual void updateEdit(const Ref<CharterEvent>& event);

 private:
  bool pressedHere_ = false;
};

}  // namespace jivo::editors::charter
