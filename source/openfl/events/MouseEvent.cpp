/*
 * Fills, copies and describes mouse events. Most fields pass through construct(), which clone()
 * uses as well; the stage position doesn't, so it takes a separate step.
 */
#include "openfl/events/MouseEvent.h"

#include "openfl/display/InteractiveObject.h"

namespace openfl::events {

void MouseEvent::construct(const String& type, bool bubbles, bool cancelable, double localX, double localY,
                           const Ref<display::InteractiveObject>& relatedObject, bool ctrlKey, bool altKey,
                           bool shiftKey, bool buttonDown, int delta, bool commandKey, int clickCount) {
  Event::construct(type, bubbles, cancelable);
  this->localX = localX;
  this->localY = localY;
  this->relatedObject = relatedObject;
  // One argument sets both fields, so they are equal after construction. There is no separate
  // parameter for controlKey.
  this->ctrlKey = controlKey = ctrlKey;
  this->altKey = altKey;
  this->shiftKey = shiftKey;
  this->buttonDown = buttonDown;
  this->delta = delta;
  this->commandKey = commandKey;
  this->clickCount = clickCount;
}

Ref<Event> MouseEvent::clone() {
  Ref<MouseEvent> copy = make<MouseEvent>(type, bubbles, cancelable, localX, localY, relatedObject, ctrlKey, altKey,
                                          shiftKey, buttonDown, delta, commandKey, clickCount);
  // construct() has no parameters for the stage position; without these two lines the copy would
  // have it at 0, 0.
  copy->stageX = stageX;
  copy->stageY = stageY;
  return copy;
}

String MouseEvent::toString() {
  return describe("MouseEvent", {{"localX", localX}, {"localY", localY}, {"buttonDown", buttonDown}, {"delta", delta}});
}

}  // namespace openfl::events
