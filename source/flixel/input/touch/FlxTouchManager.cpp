/*
 * Keeps a FlxTouch for each finger that Lime reports. The events find a touch by the finger's id
 * and press, move or release it; update() then steps its state, stores where and when a press
 * began, and pushes a swipe on release. A lifted touch stays in the list while it is "just
 * released" and is removed by the update after that.
 */
#include "flixel/input/touch/FlxTouchManager.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/FlxSwipe.h"
#include "lime/ui/Touch.h"
#include "openfl/display/Stage.h"

namespace flixel::input::touch {

using lime::ui::Touch;

void FlxTouch::construct(double x, double y, int pointID) { recycle(x, y, pointID); }

void FlxTouch::recycle(double x, double y, int pointID) {
  touchPointID = pointID;
  // Clears the state of an earlier finger before the new press.
  input->reset();
  input->press();
  justPressedTimeInTicks = -1;
  setGlobalScreenPositionUnsafe(x, y);
}

// Converts from window to game coordinates: the game may be smaller than the window.
void FlxTouch::move(double windowX, double windowY) {
  Ref<openfl::display::Stage> stage = FlxG::stage;
  if (stage)
    setGlobalScreenPositionUnsafe(windowX * stage->stageWidth - FlxG::game->x,
                                  windowY * stage->stageHeight - FlxG::game->y);
}

void FlxTouch::update() {
  input->update();
  updatePositions();
  if (get_justPressed()) {
    justPressedPosition->set(screenX, screenY);
    justPressedTimeInTicks = FlxG::game->ticks;
  } else if (get_justReleased()) {
    FlxG::swipes.push(
        make<FlxSwipe>(touchPointID, justPressedPosition->clone(), getScreenPosition(), justPressedTimeInTicks));
  }
}

void FlxTouchManager::construct() {
  Touch::onStart->add(Function(this, &FlxTouchManager::onStart));
  Touch::onMove->add(Function(this, &FlxTouchManager::onMove));
  Touch::onEnd->add(Function(this, &FlxTouchManager::onEnd));
  Touch::onCancel->add(Function(this, &FlxTouchManager::onEnd));
}

void FlxTouchManager::destroy() {
  Touch::onStart->remove(Function(this, &FlxTouchManager::onStart));
  Touch::onMove->remove(Function(this, &FlxTouchManager::onMove));
  Touch::onEnd->remove(Function(this, &FlxTouchManager::onEnd));
  Touch::onCancel->remove(Function(this, &FlxTouchManager::onEnd));
  list.clear();
}

Ref<FlxTouch> FlxTouchManager::getByID(int touchPointID) {
  for (Ref<FlxTouch> touch : list)
    if (touch->touchPointID == touchPointID) return touch;
  return nullptr;
}

void FlxTouchManager::onStart(const Ref<Touch>& finger) {
  Ref<FlxTouch> touch = getByID(finger->id);
  if (!touch) {
    // Lifted touches count towards the limit until update() has removed them.
    if (list.length() >= maxTouchPoints) return;
    list.push(touch = make<FlxTouch>(0, 0, finger->id));
  }
  // A new touch is already pressed by recycle(). This is for an id that is still in the list, such
  // as a finger that was lifted and came back before its touch was removed.
  touch->input->press();
  touch->move(finger->x, finger->y);
}

void FlxTouchManager::onMove(const Ref<Touch>& finger) {
  if (Ref<FlxTouch> touch = getByID(finger->id)) touch->move(finger->x, finger->y);
}

void FlxTouchManager::onEnd(const Ref<Touch>& finger) {
  // Moves first, so that the swipe ends where the finger was lifted.
  onMove(finger);
  if (Ref<FlxTouch> touch = getByID(finger->id)) touch->input->release();
}

void FlxTouchManager::update() {
  // Goes backwards, so that removeAt() doesn't make the loop skip a touch.
  for (int i = list.length() - 1; i >= 0; --i) {
    // Read before update() changes the state. A touch is removed only if it was "just released"
    // before and is still up afterwards; one that was pressed again in between stays.
    const bool gone = list[i]->get_justReleased();
    list[i]->update();
    if (gone && list[i]->get_released()) list.removeAt(i);
  }
}

// Releases the touches before it removes them: objects such as FlxAnalog keep a reference to the touch that holds them,
// and would otherwise stay pressed.
void FlxTouchManager::reset() {
  for (Ref<FlxTouch> touch : list) touch->input->reset();
  list.clear();
}

Array<Ref<FlxTouch>> FlxTouchManager::gather(const Array<Ref<FlxTouch>>& touches, int state) {
  Array<Ref<FlxTouch>> found = touches ? touches : Array<Ref<FlxTouch>>::make();
  found.clear();
  for (Ref<FlxTouch> touch : list)
    if (touch->input->current == state) found.push(touch);
  return found;
}

}  // namespace flixel::input::touch
