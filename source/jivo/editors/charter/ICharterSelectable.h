#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::charter {

// What can be selected and dragged on the grid: notes and events. Each has "step", "selected" and "draggable".
class ICharterSelectable {
 public:
  virtual bool handleSelection(const Ref<ui::UISliceSprite>& selectionBox) = 0;  // whether it lies in the box
  virtual void handleDrag(const Ref<flixel::FlxBasePoint>& change) = 0;          // by x steps and y lanes
  HIDDEN virtual double place() const = 0;                                       // its step
  HIDDEN virtual bool mayBeDragged() const = 0;
  HIDDEN virtual void select(bool selected) = 0;
  HIDDEN const int creationIndex = ++made_;  // of two in one place the older one comes first, also after it was away

 protected:
  ~ICharterSelectable() = default;
  static void tint(flixel::FlxSprite* sprite, bool selected);

 private:
  static inline int made_ = 0;
};

}  // namespace jivo::editors::charter
