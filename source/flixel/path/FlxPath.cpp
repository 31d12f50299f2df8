#include "flixel/path/FlxPath.h"

#include <cmath>

#include "flixel/FlxObject.h"
#include "flixel/math/FlxAngle.h"

namespace flixel::path {

using math::FlxBasePoint;

Ref<FlxPath> FlxPath::start(const Ref<FlxObject>& newObject, const Array<Ref<FlxBasePoint>>& newNodes, double newSpeed,
                            int mode, bool autoRotate) {
  object = newObject;
  if (newNodes) nodes = newNodes;
  speed = std::fabs(newSpeed);
  mode_ = mode;
  autoRotate_ = autoRotate;
  bool back = mode == FlxPathType::BACKWARD || mode == FlxPathType::LOOP_BACKWARD;
  step_ = back ? -1 : 1;
  nodeIndex = back ? nodes.length() - 1 : 0;
  finished = false;
  active = object && nodes.length() > 0;
  return this;
}

Ref<FlxPath> FlxPath::add(double x, double y) {
  nodes.push(math::FlxPoint::get(x, y));
  return this;
}

// The next point; false when the last one was reached.
bool FlxPath::advance() {
  int next = nodeIndex + step_, last = nodes.length() - 1;
  if (next < 0 || next > last) {
    if (last == 0) return false;
    if (mode_ == FlxPathType::YOYO)
      next = nodeIndex + (step_ = -step_);
    else if (mode_ == FlxPathType::LOOP_FORWARD || mode_ == FlxPathType::LOOP_BACKWARD)
      next = next < 0 ? last : 0;
    else
      return false;
  }
  nodeIndex = next;
  return true;
}

void FlxPath::update(double elapsed) {
  if (!active || !object || !object->scrollFactor) return;
  double middleX = autoCenter ? object->width / 2 : 0, middleY = autoCenter ? object->height / 2 : 0;
  double x = object->x + middleX, y = object->y + middleY, way = speed * elapsed;
  // Short parts may lie within one frame; a path of one place only must not go on for ever.
  for (int i = 0; i <= nodes.length() && way >= 0; ++i) {
    Ref<FlxBasePoint> node = nodes[nodeIndex];
    double dx = node->x - x, dy = node->y - y, distance = std::hypot(dx, dy);
    if (autoRotate_ && distance > 0) object->angle = std::atan2(dy, dx) * math::FlxAngle::TO_DEG + angleOffset;
    double share = distance > way ? way / distance : 1;
    x += dx * share;
    y += dy * share;
    way -= distance;
    if (share < 1) break;
    if (!advance()) {
      finished = true;
      active = false;
      break;
    }
  }
  object->setPosition(x - middleX, y - middleY);
  if (finished && onComplete) onComplete(Ref<FlxPath>(this));
}

void FlxPath::cancel() {
  active = false;
  object = nullptr;
}

void FlxPath::destroy() {
  cancel();
  onComplete = nullptr;
  nodes = nullptr;
}

}  // namespace flixel::path
