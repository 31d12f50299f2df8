// Base class of all objects in a state. An object is updated while "exists" and "active" are true, and drawn while
// "exists" and "visible" are. kill() only clears "exists" and "alive", so that revive() can restore the object.
//
// An object without cameras of its own is drawn by the cameras of its group, or if the group has none, by the default
// cameras.
#pragma once

#include "flixel/FlxType.h"
#include "runtime/runtime.h"

namespace flixel {

class FlxCamera;

class FlxBasic : public Object {
 public:
  using Self = FlxBasic;
  // Frees the object only at the end of the frame, because its own update() may drop the last reference to it.
  FlxBasic() { freeAfterFrame(); }
  void construct() {}

  virtual void destroy();
  virtual void kill();
  virtual void revive();
  virtual void update(double elapsed);
  virtual void draw();

  PROPERTY(bool, active) = true;
  PROPERTY(bool, visible) = true;
  PROPERTY(bool, alive) = true;
  PROPERTY(bool, exists) = true;
  // True from destroy() until revive(). "exists" isn't enough, because scripts may set "exists" to false for a while
  // without destroying the object.
  HIDDEN bool destroyed = false;
  int ID = -1;  // not used by this class
  int flixelType = FlxType::NONE;
  // Null: the current default cameras. An empty list: not drawn.
  PROPERTY_FULL(Array<Ref<FlxCamera>>, cameras);
  PROPERTY_ACCESSORS(Ref<FlxCamera>, camera);  // the first of "cameras"; setting it replaces the list

  virtual bool set_active(bool value) { return active.value = value; }
  virtual bool set_visible(bool value) { return visible.value = value; }
  virtual bool set_alive(bool value) { return alive.value = value; }
  virtual bool set_exists(bool value) { return exists.value = value; }
  virtual Ref<FlxCamera> get_camera();
  virtual Ref<FlxCamera> set_camera(const Ref<FlxCamera>& value);
  virtual Array<Ref<FlxCamera>> get_cameras();
  virtual Array<Ref<FlxCamera>> set_cameras(const Array<Ref<FlxCamera>>& value);
  String toString() override;
};

}  // namespace flixel
