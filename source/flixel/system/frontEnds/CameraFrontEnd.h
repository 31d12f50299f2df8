// FlxG.cameras: the list of all cameras, in drawing order, and the list of the default cameras.
#pragma once

#include "flixel/FlxCamera.h"
#include "flixel/util/FlxTypedSignal.h"

namespace flixel::system::frontEnds {

class CameraFrontEnd : public Object {
 public:
  using Self = CameraFrontEnd;

  Array<Ref<FlxCamera>> list = Array<Ref<FlxCamera>>::make();
  // Cameras that draw all objects without cameras of their own. Changes take effect at once.
  PROPERTY_ACCESSORS(Array<Ref<FlxCamera>>, defaults);
  PROPERTY_ACCESSORS(int, bgColor);  // setting it changes all cameras
  Ref<util::FlxTypedSignal> cameraAdded = make<util::FlxTypedSignal>();
  Ref<util::FlxTypedSignal> cameraRemoved = make<util::FlxTypedSignal>();
  Ref<util::FlxTypedSignal> cameraResized = make<util::FlxTypedSignal>();

  // Adds a camera above all others. If "defaultDrawTarget" is false, the camera only shows objects that list it in
  // "cameras".
  virtual Ref<FlxCamera> add(const Ref<FlxCamera>& newCamera, bool defaultDrawTarget = true);
  virtual Ref<FlxCamera> insert(const Ref<FlxCamera>& newCamera, int position, bool defaultDrawTarget = true);
  virtual void setDefaultDrawTarget(const Ref<FlxCamera>& camera, bool value);
  virtual void remove(const Ref<FlxCamera>& camera, bool destroy = true);
  // Destroys all cameras. FlxG.camera becomes "newCamera" or, if that is null, a new camera.
  virtual void reset(const Ref<FlxCamera>& newCamera = nullptr);
  void flash(int color = -1, double duration = 1, const Function& onComplete = {}, bool force = false);
  void fade(int color = static_cast<int>(0xff000000), double duration = 1, bool fadeIn = false,
            const Function& onComplete = {}, bool force = false);
  void shake(double intensity = 0.05, double duration = 0.5, const Function& onComplete = {}, bool force = true,
             int axes = 0x11);

  Array<Ref<FlxCamera>> get_defaults() { return FlxCamera::_defaultCameras; }
  Array<Ref<FlxCamera>> set_defaults(const Array<Ref<FlxCamera>>& value) { return FlxCamera::_defaultCameras = value; }
  int get_bgColor();
  int set_bgColor(int value);

  HIDDEN void update(double elapsed);
  // lock() starts the drawing of a frame, render() ends it.
  HIDDEN void lock();
  HIDDEN void render();
  HIDDEN void resize();

 private:
  template <class Do>
  void each(Do action);
  template <class Do>
  void eachOfFrame(const char* task, Do action);  // an error in one camera doesn't affect the others
};

}  // namespace flixel::system::frontEnds
