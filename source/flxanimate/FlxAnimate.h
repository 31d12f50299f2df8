// Sprite that plays an atlas animation: many small pictures, the limbs, which move together.
//
// The sprite's position is that of the animation tool's origin. Flipping mirrors the figure about its own centre.
#pragma once

#include "flixel/addons/effects/FlxSkewedSprite.h"
#include "flxanimate/FlxAnim.h"

namespace flxanimate {

using flixel::FlxCamera;
using flixel::math::FlxMatrix;
using openfl::geom::ColorTransform;

class FlxAnimate : public flixel::addons::effects::FlxSkewedSprite {
 public:
  using Self = FlxAnimate;
  void construct(double x = 0, double y = 0, const String& path = nullptr);

  Ref<FlxAnim> anim;     // null when nothing is loaded
  Ref<FlxFrame> _pivot;  // a marker that has the same size at any zoom; not used by the engine

  virtual void loadAtlas(const String& path);  // path: the folder of the atlas
  void destroy() override;
  void draw() override;
  // Draws one limb on all cameras. The matrix is the limb's transform within the figure.
  virtual void drawLimb(FlxFrame* limb, FlxMatrix* matrix, ColorTransform* transform = nullptr);
  // Whether the camera shows any part of the limb (culling). The matrix transforms the limb to the camera's view.
  virtual bool limbOnScreen(FlxFrame* limb, FlxMatrix* matrix, FlxCamera* camera);
  HIDDEN static inline const Ref<FlxMatrix> limbMatrix = make<FlxMatrix>();  // transform of the limb being drawn

 private:
  void walk(const FlxSymbol& symbol, int frame, const FlxSymbol::Transform& outer, ColorTransform* colors, int depth);
  Ref<Atlas> atlas_;
};

}  // namespace flxanimate
