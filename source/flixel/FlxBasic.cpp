/*
 * Holds the default life cycle and camera handling of objects. The life cycle methods only set
 * flags; updating and drawing do nothing until a subclass overrides them.
 */
#include "flixel/FlxBasic.h"

#include "flixel/FlxCamera.h"

namespace flixel {

void FlxBasic::destroy() {
  destroyed = true;
  exists = false;
  // revive() doesn't restore this list, so a revived object uses the default cameras.
  cameras.value = nullptr;
}

void FlxBasic::kill() {
  alive = false;
  exists = false;
}

void FlxBasic::revive() {
  destroyed = false;
  alive = true;
  exists = true;
}

void FlxBasic::update(double) {}
void FlxBasic::draw() {}

// Looked up at each call, so an object without its own list follows changes of the default
// cameras.
Array<Ref<FlxCamera>> FlxBasic::get_cameras() { return cameras.value ? cameras.value : FlxCamera::_defaultCameras; }

Array<Ref<FlxCamera>> FlxBasic::set_cameras(const Array<Ref<FlxCamera>>& value) { return cameras.value = value; }

Ref<FlxCamera> FlxBasic::get_camera() {
  Array<Ref<FlxCamera>> all = get_cameras();
  return all ? all[0] : nullptr;
}

// Replaces the list instead of changing it, because other objects may share the list and must keep their cameras.
Ref<FlxCamera> FlxBasic::set_camera(const Ref<FlxCamera>& value) {
  cameras = value ? Array<Ref<FlxCamera>>{value} : Array<Ref<FlxCamera>>();
  return value;
}

String FlxBasic::toString() {
  return "(active: "_s + Value(active).toString() + " | visible: "_s + Value(visible).toString() + " | alive: "_s +
         Value(alive).toString() + " | exists: "_s + Value(exists).toString() + ")"_s;
}

}  // namespace flixel
