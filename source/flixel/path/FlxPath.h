// Leads an object from point to point at a speed of its own.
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
  void construct(const Array<Ref<math::FlxBasePoint>>& nodes = {}) {
    this->nodes = nodes ? nodes : Array<Ref<math::FlxBasePoint>>::make();
  }

  Array<Ref<math::FlxBasePoint>> nodes;
  Ref<FlxObject> object;
  double speed = 100;
  double angleOffset = 0;
  bool autoCenter = true;  // its middle follows the path, not its top left
  bool active = false;
  bool finished = false;
  int nodeIndex = 0;  // where it goes
  Function onComplete;

  // Whoever owns the path calls update in each frame.
  virtual Ref<FlxPath> start(const Ref<FlxObject>& object, const Array<Ref<math::FlxBasePoint>>& nodes = {},
                             double speed = 100, int mode = FlxPathType::FORWARD, bool autoRotate = false);
  virtual void update(double elapsed);
  virtual void cancel();
  Ref<FlxPath> add(double x, double y);
  void destroy();

 private:
  bool advance();
  int mode_ = FlxPathType::FORWARD, step_ = 1;
  bool autoRotate_ = false;
};

}  // namespace flixel::path
