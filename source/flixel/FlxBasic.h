// Everything that lives in a state: it is updated while it exists and is active, and drawn while it
// exists and is visible. Killing clears "exists" and keeps the rest, so that it can be revived.
//
// Where nothing else is said an object draws on the cameras of the group that draws it, and without
// those on the default ones.
#pragma once

#include "flixel/FlxType.h"
#include "runtime/runtime.h"

namespace flixel {

class FlxCamera;

class FlxBasic : public Object {
 public:
  using Self = FlxBasic;
  FlxBasic() { freeAfterFrame(); }  // an object may be dropped by its own update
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
  // Unlike "exists", which anybody may switch off for a while, this is the end, until it is revived.
  HIDDEN bool destroyed = false;
  int ID = -1;  // free for its owner
  int flixelType = FlxType::NONE;
  // Null: the default ones of the moment. An empty list: drawn nowhere.
  PROPERTY_FULL(Array<Ref<FlxCamera>>, cameras);
  PROPERTY_ACCESSORS(Ref<FlxCamera>, camera);  // the first of them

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
