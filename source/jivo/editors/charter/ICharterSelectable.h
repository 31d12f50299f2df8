#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::editors::charter {

// A marker: a note or event on the grid, which can be selected and dragged. Subclasses have the fields "step",
// "selected" and "draggable".
class ICharterSelectable {
 public:
  virtual bool handleSelection(const Ref<ui::UISliceSprite>& selectionBox) = 0;  // whether the marker is in the box
  // Moves the marker by change->x steps (vertically) and change->y lanes (horizontally).
  virtual void handleDrag(const Ref<flixel::FlxBasePoint>& change) = 0;
  HIDDEN virtual double getStep() const = 0;
  HIDDEN virtual bool mayBeDragged() const = 0;
  HIDDEN virtual void select(bool selected) = 0;
  HIDDEN const int creationIndex = ++made_;  // sort key for markers at the same position; survives delete and undo

 protected:
  ~ICharterSelectable() = default;
  static void tint(flixel::FlxSprite* sprite, bool selected);

 private:
  static inline int made_ = 0;
};

}  // namespace jivo::editors::charter
