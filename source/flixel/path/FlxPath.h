// Moves an object from point to point (waypoints) at a constant speed.
//
//   sprite->path = make<FlxPath>(points);   sprite->path->start({}, 200, FlxPathType::YOYO);
#pragma once

#include "flixel/math/FlxPoint.h"

namespace flixel {
class FlxObject;
}

namespace flixel::path {

struct FlxPathType : Abstract {
  static constexpr int FORWARD = 0x000000;
  static constexpr int BACKWARD = 0x000001;
  static constexpr int LOOP_FORWARD = 0x000010;
  static constexpr int LOOP_BACKWARD = 0x000100;
  static constexpr int YOYO = 0x001000;
};

class FlxPath : public Object {
 public:
  using Self = FlxPath;
  using Points = Array<Ref<math::FlxBasePoint>>;
  void construct(const Array<Ref<math::FlxBasePoint>>& nodes = {}) { this->nodes = nodes ? nodes : Points::make(); }

  Array<Ref<math::FlxBasePoint>> nodes;
  Ref<FlxObject> object;  // object that moves along this path; set when the path is assigned to the object's "path"
  double speed = 100;
  double angleOffset = 0;
  bool autoCenter = true;  // the object's centre follows the path, not its top left corner
  bool active = false;
  bool finished = false;
  int nodeIndex = 0;  // index of the point that the object is moving to
  Function onComplete;

  // If "nodes" is null, the path keeps its points. Otherwise it uses a copy of the array, or the array itself if
  // "nodesAsReference" is true.
  virtual Ref<FlxPath> start(const Array<Ref<math::FlxBasePoint>>& nodes = {}, double speed = 100,
                             int mode = FlxPathType::FORWARD, bool autoRotate = false, bool nodesAsReference = false);
  virtual Ref<FlxPath> restart();
  // Changes the speed, the mode or the rotation without a restart.
  virtual Ref<FlxPath> setProperties(double speed = 100, int mode = FlxPathType::FORWARD, bool autoRotate = false);
  virtual void setNode(int index);  // moves the object to this point at once; the path continues with the next point
  virtual void update(double elapsed);
  virtual Ref<FlxPath> cancel();  // stops, and removes this path from the object
  Ref<FlxPath> add(double x, double y) { return addAt(x, y, nodes.length()); }
  Ref<FlxPath> addAt(double x, double y, int index);
  Ref<FlxPath> addPoint(const Ref<math::FlxBasePoint>& node, bool asReference = false);
  Ref<FlxPath> addPointAt(const Ref<math::FlxBasePoint>& node, int index, bool asReference = false);
  Ref<math::FlxBasePoint> remove(const Ref<math::FlxBasePoint>& node);
  Ref<math::FlxBasePoint> removeAt(int index);
  Ref<math::FlxBasePoint> head() { return nodes.first(); }
  Ref<math::FlxBasePoint> tail() { return nodes.last(); }
  void destroy();

 private:
  bool advance();
  int step() const { return returning_ ? -step_ : step_; }
  // Whether the point at this index is before the object in the order of the array. The object is between two points of
  // the path, and moves to the point at nodeIndex.
  bool isBeforeObject(int index) const { return step() > 0 ? index < nodeIndex : index <= nodeIndex; }
  int mode_ = FlxPathType::FORWARD;
  int step_ = 1;            // 1: from the first point to the last; -1: from the last to the first
  bool returning_ = false;  // on the way back of a YOYO path
  bool autoRotate_ = false;
};

}  // namespace flixel::path
