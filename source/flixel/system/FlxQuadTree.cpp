/*
 * Holds two objects or groups and two callbacks from load() until execute() passes them to
 * FlxG::overlap.
 */
#include "flixel/system/FlxQuadTree.h"

#include "flixel/FlxG.h"

namespace flixel::system {

Ref<FlxQuadTree> FlxQuadTree::recycle(double, double, double, double, const Ref<FlxQuadTree>&) {
  return make<FlxQuadTree>();
}

void FlxQuadTree::load(const Ref<FlxBasic>& objectOrGroup1, const Ref<FlxBasic>& objectOrGroup2,
                       const Function& notifyCallback, const Function& processCallback) {
  first_ = objectOrGroup1;
  second_ = objectOrGroup2;
  notify_ = notifyCallback;
  process_ = processCallback;
}

bool FlxQuadTree::execute() { return FlxG::overlap(first_, second_, notify_, process_); }

// The omitted arguments default to empty, so this releases both objects and both callbacks.
void FlxQuadTree::destroy() { load(nullptr); }

}  // namespace flixel::system
