/*
 * Manages the list of cameras and runs the steps of a frame on them. The list, the display tree
 * and the default draw targets are kept in step: insert() and remove() change them together and
 * then send a signal. In a frame, lock() must come before anything is drawn, because it empties
 * the draw lists, and render() after it. reset() replaces all cameras with a single one.
 */
#include "flixel/system/frontEnds/CameraFrontEnd.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/system/Contain.h"
#include "openfl/display/DrawList.h"

namespace flixel::system::frontEnds {

Ref<FlxCamera> CameraFrontEnd::add(const Ref<FlxCamera>& newCamera, bool defaultDrawTarget) {
  return insert(newCamera, list.length(), defaultDrawTarget);
}

Ref<FlxCamera> CameraFrontEnd::insert(const Ref<FlxCamera>& newCamera, int position, bool defaultDrawTarget) {
  // A camera that is already in the list is returned as it is, without a second entry or signal.
  if (!newCamera || list.contains(newCamera)) return newCamera;
  if (FlxG::game) {
    // Z-order: the new camera is below the next camera in the list; the last camera is below the input container.
    Ref<FlxCamera> above = position >= 0 && position < list.length() ? list[position] : nullptr;
    openfl::display::DisplayObject* next =
        above ? above->flashSprite.get()
              : static_cast<openfl::display::DisplayObject*>(FlxG::game->_inputContainer.get());
    // The sprite takes the index of the one above it and pushes that one up. A negative index, for
    // a sprite that isn't a child of the game, becomes 0, the bottom.
    FlxG::game->addChildAt(newCamera->flashSprite, std::max(FlxG::game->getChildIndex(next), 0));
  }
  // The ID is the number of cameras before the insertion, whatever the position: a camera added to
  // two others gets 2.
  newCamera->ID = list.length();
  list.insert(position, newCamera);
  if (defaultDrawTarget) setDefaultDrawTarget(newCamera, true);
  cameraAdded->dispatch(newCamera);
  return newCamera;
}

void CameraFrontEnd::setDefaultDrawTarget(const Ref<FlxCamera>& camera, bool value) {
  Array<Ref<FlxCamera>>& targets = FlxCamera::_defaultCameras;
  // The array may still be null here, so it is created on first use. Below, a camera is added only
  // if it isn't a target yet.
  if (!targets) targets = Array<Ref<FlxCamera>>::make();
  if (!value)
    targets.remove(camera);
  else if (!targets.contains(camera))
    targets.push(camera);
}

void CameraFrontEnd::remove(const Ref<FlxCamera>& camera, bool destroy) {
  Ref<FlxCamera> leaving(camera);  // the argument may be a reference into the list, which changes below
  // A camera that isn't in the list is left alone: it is neither destroyed nor reported.
  if (!leaving || !list.remove(leaving)) return;
  setDefaultDrawTarget(leaving, false);
  if (leaving->flashSprite && leaving->flashSprite->parent)
    leaving->flashSprite->parent->removeChild(leaving->flashSprite);
  if (destroy) leaving->destroy();
  // Listeners are told last, so with "destroy" set they receive a camera whose destroy() has
  // already run.
  cameraRemoved->dispatch(leaving);
}

void CameraFrontEnd::reset(const Ref<FlxCamera>& newCamera) {
  if (!list) list = Array<Ref<FlxCamera>>::make();  // a script may have set it to null, but the next state needs it
  while (list.length() > 0) {
    // remove() returns at once for null, so a null entry has to be popped here; otherwise the loop
    // would never end.
    if (!list.last())
      list.pop();
    else
      remove(list.last());
  }
  // A new array, because sprites of the old state may still use the old array.
  FlxCamera::_defaultCameras = Array<Ref<FlxCamera>>::make();
  FlxG::camera = add(newCamera ? newCamera : make<FlxCamera>());
}

template <class Do>
void CameraFrontEnd::each(Do action) {
  // The loop variable is a reference of its own, which keeps the camera alive even if the action
  // removes it from the list.
  for (Ref<FlxCamera> camera : list)
    if (camera) action(*camera);
}

void CameraFrontEnd::flash(int color, double duration, const Function& onComplete, bool force) {
  each([&](FlxCamera& camera) { camera.flash(color, duration, onComplete, force); });
}
void CameraFrontEnd::fade(int color, double duration, bool fadeIn, const Function& onComplete, bool force) {
  each([&](FlxCamera& camera) { camera.fade(color, duration, fadeIn, onComplete, force); });
}
void CameraFrontEnd::shake(double intensity, double duration, const Function& onComplete, bool force, int axes) {
  each([&](FlxCamera& camera) { camera.shake(intensity, duration, onComplete, force, axes); });
}

// Reads only the main camera, whereas the setter changes all cameras in the list. Without a main
// camera, the result is opaque black.
int CameraFrontEnd::get_bgColor() { return FlxG::camera ? FlxG::camera->bgColor : static_cast<int>(0xff000000); }

int CameraFrontEnd::set_bgColor(int value) {
  each([&](FlxCamera& camera) { camera.bgColor = value; });
  return value;
}

template <class Do>
void CameraFrontEnd::eachOfFrame(const char* task, Do action) {
  // Each camera gets its own call of contain(), with the name of the task.
  each([&](FlxCamera& camera) { contain(&camera, task, [&] { action(camera); }); });
}

void CameraFrontEnd::update(double elapsed) {
  eachOfFrame("update", [&](FlxCamera& camera) {
    if (camera.exists && camera.active && !camera.paused) camera.update(elapsed);
  });
}

void CameraFrontEnd::lock() {
  eachOfFrame("draw", [](FlxCamera& camera) {
    // The list is emptied for hidden cameras too, so no drawing of an earlier frame is left over.
    // The background is filled first, to lie below everything drawn later.
    camera.list().clear();
    if (camera.exists && camera.visible) camera.fill(camera.bgColor);
  });
}

void CameraFrontEnd::render() {
  eachOfFrame("render", [](FlxCamera& camera) {
    // The sprite's visibility is set again in each frame, so changes to "exists" or "visible" take
    // effect here without any setter.
    camera.flashSprite->visible = camera.exists && camera.visible;
    if (camera.flashSprite->visible) camera.render();
  });
}

void CameraFrontEnd::resize() {
  eachOfFrame("onResize", [](FlxCamera& camera) { camera.onResize(); });
}

}  // namespace flixel::system::frontEnds
