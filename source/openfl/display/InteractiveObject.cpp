/*
 * Default answers to the mouse: the object itself as target, and the arrow as cursor.
 */
#include "openfl/display/InteractiveObject.h"

#include "openfl/ui/Mouse.h"

namespace openfl::display {

InteractiveObject* InteractiveObject::target(const RenderTransform& parent, double px, double py) {
  // The flags come first, so hidden or disabled objects skip the hit test.
  return visible && mouseEnabled && coversIn(parent, px, py) ? this : nullptr;
}

const String& InteractiveObject::hoverCursor() const { return ui::MouseCursor::ARROW; }

}  // namespace openfl::display
