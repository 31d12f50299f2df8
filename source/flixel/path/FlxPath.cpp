#include "flixel/path/FlxPath.h"

#include <cmath>

#include "flixel/FlxObject.h"
#include "flixel/math/FlxAngle.h"

namespace flixel::path {

using math::FlxBasePoint;
using math::FlxPoint;

Ref<FlxPath> FlxPath::start(const Points& newNodes, double newSpeed, int mode, bool autoRotate, bool nodesAsReference) {
  if (newNodes) nodes = nodesAsReference ? newNodes : newNodes.copy();
  setProperties(newSpeed, mode, autoRotate);
  return restart();
}

Ref<FlxPath> FlxPath::setProperties(double newSpeed, int mode, bool autoRotate) {
  speed = std::fabs(newSpeed);
  mode_ = mode;
  returning_ = returning_ && mode == FlxPathType::YOYO;
  autoRotate_ = autoRotate;
  step_ = mode == FlxPathType::BACKWARD || mode == FlxPathType::LOOP_BACKWARD ? -1 : 1;
  return this;
}

Ref<FlxPath> FlxPath::restart() {
  // Removes invalid nodes: a script's array may contain null, or objects that aren't points (read as null).
  for (int i = nodes.length(); i-- > 0;)
    if (!nodes[i]) nodes.removeAt(i);
  nodeIndex = step_ < 0 ? nodes.length() - 1 : 0;
  finished = returning_ = false;
  active = nodes.length() > 0;
  return this;
}

Ref<FlxPath> FlxPath::addAt(double x, double y, int index) { return addPointAt(FlxPoint::get(x, y), index, true); }

Ref<FlxPath> FlxPath::addPoint(const Ref<FlxBasePoint>& node, bool asReference) {
  return addPointAt(node, nodes.length(), asReference);
}

// The object never turns back: if the new point is behind the object, the path skips the point.
Ref<FlxPath> FlxPath::addPointAt(const Ref<FlxBasePoint>& node, int index, bool asReference) {
  if (index < 0) index = std::max(index + nodes.length(), 0);  // counts from the end
  nodes.insert(index, asReference ? node : node->clone());
  if (isBeforeObject(index)) nodeIndex = std::min(nodeIndex + 1, nodes.length() - 1);
  return this;
}

Ref<FlxBasePoint> FlxPath::remove(const Ref<FlxBasePoint>& node) { return removeAt(nodes.indexOf(node)); }

// The object keeps moving to the same point as before, unless that point is removed.
Ref<FlxBasePoint> FlxPath::removeAt(int index) {
  if (index < 0 || index >= nodes.length()) return nullptr;
  Ref<FlxBasePoint> node = nodes[index];
  nodes.removeAt(index);
  if (isBeforeObject(index)) --nodeIndex;
  nodeIndex = std::max(std::min(nodeIndex, nodes.length() - 1), 0);
  active = active && nodes.length() > 0;
  return node;
}

// Continues with the next point. Returns false if the last point was reached and the path doesn't loop.
bool FlxPath::advance() {
  int next = nodeIndex + step(), last = nodes.length() - 1;
  if (next < 0 || next > last) {
    if (last == 0) return false;
    if (mode_ == FlxPathType::YOYO) {
      returning_ = !returning_;
      next = nodeIndex + step();
    } else if (mode_ == FlxPathType::LOOP_FORWARD || mode_ == FlxPathType::LOOP_BACKWARD) {
      next = next < 0 ? last : 0;
    } else {
      return false;
    }
  }
  nodeIndex = next;
  return true;
}

void FlxPath::setNode(int index) {
  if (!object || index < 0 || index >= nodes.length()) return;
  nodeIndex = index;
  Ref<FlxBasePoint> node = nodes[index];
  object->setPosition(node->x - (autoCenter ? object->width / 2 : 0), node->y - (autoCenter ? object->height / 2 : 0));
  advance();
}

void FlxPath::update(double elapsed) {
  if (!active || !object || !object->scrollFactor) return;
  Ref<FlxObject> follower = object;
  double middleX = autoCenter ? follower->width / 2 : 0, middleY = autoCenter ? follower->height / 2 : 0;
  double x = follower->x + middleX, y = follower->y + middleY, remaining = speed * elapsed;
  // The object may pass several points in one frame. Without the limit of "i", the loop would never end if all points
  // had the same position.
  for (int i = 0; i <= nodes.length() && remaining >= 0; ++i) {
    Ref<FlxBasePoint> node = nodes[nodeIndex];
    double dx = node->x - x, dy = node->y - y, distance = std::hypot(dx, dy);
    if (autoRotate_ && distance > 0) follower->angle = std::atan2(dy, dx) * math::FlxAngle::TO_DEG + angleOffset;
    double share = distance > remaining ? remaining / distance : 1;
    x += dx * share;
    y += dy * share;
    remaining -= distance;
    if (share < 1) break;
    if (!advance()) {
      finished = true;
      active = false;
      break;
    }
  }
  follower->setPosition(x - middleX, y - middleY);
  if (finished && onComplete) onComplete(Ref<FlxPath>(this));
}

Ref<FlxPath> FlxPath::cancel() {
  Ref<FlxPath> kept(this);
  active = false;
  if (object) object->path = nullptr;
  return kept;
}

void FlxPath::destroy() {
  cancel();
  onComplete = nullptr;
  nodes = nullptr;
}

}  // namespace flixel::path
