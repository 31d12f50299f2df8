// Leads an object from point to point at a speed of its own.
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
  Ref<FlxObject> object;  // the one whose "path" this is; set that
  double speed = 100;
  double angleOffset = 0;
  bool autoCenter = true;  // its middle follows the path, not its top left
  bool active = false;
  bool finished = false;
  int nodeIndex = 0;  // where it goes
  Function onComplete;

  // Without points: the ones it has. They are copied unless "nodesAsReference".
  virtual Ref<FlxPath> start(const Array<Ref<math::FlxBasePoint>>& nodes = {}, double speed = 100,
                             int mode = FlxPathType::FORWARD, bool autoRotate = false, bool nodesAsReference = false);
  virtual Ref<FlxPath> restart();
  // Another pace or order on the way.
  virtual Ref<FlxPath> setProperties(double speed = 100, int mode = FlxPathType::FORWARD, bool autoRotate = false);
  virtual void setNode(int index);  // puts the object there, on its way to the next
  virtual void update(double elapsed);
  virtual Ref<FlxPath> cancel();  // and leaves the object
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
  int mode_ = FlxPathType::FORWARD, step_ = 1;
  bool autoRotate_ = false;
};

}  // namespace flixel::path
