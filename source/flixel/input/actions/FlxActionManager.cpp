/*
 * Owns the list of action sets and passes the frame update on to them. Sets are addressed by their
 * position in this list, so an index obtained earlier may no longer fit after a set was removed.
 */
#include "flixel/input/actions/FlxActionManager.h"

namespace flixel::input::actions {

// push() returns the new length, so the first set gets 1 - 1 = 0.
int FlxActionManager::addSet(const Ref<FlxActionSet>& set) { return sets_.contains(set) ? -1 : sets_.push(set) - 1; }

bool FlxActionManager::removeSet(const Ref<FlxActionSet>& set, bool destroy) {
  if (!sets_.remove(set)) return false;
  if (destroy) set->destroy();
  return true;
}

bool FlxActionManager::addAction(const Ref<FlxAction>& action, int actionSet) {
  // A negative index yields null, and the result is then false.
  Ref<FlxActionSet> set = getSet(actionSet);
  return set && set->add(action);
}

bool FlxActionManager::removeAction(const Ref<FlxAction>& action, int actionSet) {
  Ref<FlxActionSet> set = getSet(actionSet);
  return set && set->remove(action);
}

int FlxActionManager::getSetIndex(const String& name) {
  for (int i = 0; i < sets_.length(); ++i)
    if (sets_[i]->name == name) return i;
  return -1;
}

void FlxActionManager::activateSet(int actionSet) {
  // An index that matches no set, such as -1, deactivates all of them.
  for (int i = 0; i < sets_.length(); ++i) sets_[i]->active = i == actionSet;
}

void FlxActionManager::update() {
  for (const Ref<FlxActionSet>& set : sets_) set->update();
}

void FlxActionManager::reset() {
  // Unless the option is set, the sets survive the reset.
  if (resetOnStateSwitch) destroy();
}

void FlxActionManager::destroy() {
  for (const Ref<FlxActionSet>& set : sets_) set->destroy();
  sets_.clear();
}

}  // namespace flixel::input::actions
