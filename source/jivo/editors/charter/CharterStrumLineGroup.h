#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterStrumline.h"

namespace jivo::editors::charter {

// The heads of all strum lines, from left to right. They can be dragged into another order unless they are locked.
class CharterStrumLineGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterStrumLineGroup;

  Array<Ref<CharterStrumline>> __pastStrumlines;  // order before the current change; null if nothing is being changed
  Ref<CharterStrumline> draggingObj;
  double draggingOffset = 0;
  bool draggable = false;
  PROPERTY_READER(bool, isDragging);

  void update(double elapsed) override;
  void draw() override;
  virtual bool get_isDragging() { return draggingObj != nullptr; }
  virtual void snapStrums();
  virtual void orderStrumline(const Ref<CharterStrumline>& strumLine, int newID);
  virtual void finishDrag(bool addToUndo = true);
  void fixEvents();  // updates the strum line indices in events, which refer to the order in __pastStrumlines

  HIDDEN Ref<CharterStrumline> at(int index) const;  // null if no strum line has this index
};

}  // namespace jivo::editors::charter
