// Checks all active action sets in every frame, so that the callbacks of their actions run.
#pragma once

#include "flixel/input/IFlxInputManager.h"
#include "flixel/input/actions/FlxActionSet.h"

namespace flixel::input::actions {

class FlxActionManager : public Object, public IFlxInputManager {
 public:
  using Self = FlxActionManager;
  void construct() {}

  bool resetOnStateSwitch = false;  // removes all sets at a state switch
  PROPERTY_READER(int, numSets);

  // Returns the set's index; -1 if it was added before.
  virtual int addSet(const Ref<FlxActionSet>& set);
  virtual bool removeSet(const Ref<FlxActionSet>& set, bool destroy = true);
  virtual bool addAction(const Ref<FlxAction>& action, int actionSet = 0);
  virtual bool removeAction(const Ref<FlxAction>& action, int actionSet);
  int getSetIndex(const String& name);
  Ref<FlxActionSet> getSet(int index) { return index >= 0 ? sets_[index] : nullptr; }
  // Activates this set and deactivates all others.
  virtual void activateSet(int actionSet);
  void reset() override;
  void update() override;
  void onFocus() override {}
  void onFocusLost() override {}
  void destroy() override;
  int get_numSets() { return sets_.length(); }

 private:
  Array<Ref<FlxActionSet>> sets_ = Array<Ref<FlxActionSet>>::make();
};

}  // namespace flixel::input::actions
