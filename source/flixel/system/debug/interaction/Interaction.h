// Debug plugin to change objects of the running game with the mouse:  FlxG.plugins.add(new Interaction());
//
// Selected objects are outlined. One tool is active at a time. In addition, the Pointer tool always works, so that
// objects can be selected.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/system/debug/interaction/tools/Tool.h"

namespace flixel::system::debug::interaction {

class Interaction : public FlxBasic {
 public:
  using Self = Interaction;
  void construct();

  Array<Ref<FlxObject>> selectedItems = Array<Ref<FlxObject>>::make();
  Array<Ref<tools::Tool>> tools = Array<Ref<tools::Tool>>::make();
  Ref<tools::Tool> activeTool;
  virtual void addTool(const Ref<tools::Tool>& tool);
  virtual void setActiveTool(const Ref<tools::Tool>& tool);
  Ref<tools::Tool> getTool(const String& name);
  virtual void clearSelection() { selectedItems.clear(); }
  // The topmost object at a world position; null if there is none.
  Ref<FlxObject> findItemAt(double x, double y, const Ref<group::FlxTypedGroup>& group = nullptr);
  void update(double elapsed) override;
  void draw() override;
  void destroy() override;
};

}  // namespace flixel::system::debug::interaction
