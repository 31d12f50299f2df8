// A figure from an animation tool: many small pictures, moved together.
//
// Its place is where the tool has its origin. Mirrored it stays where it is.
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
  Ref<FlxFrame> _pivot;  // a marker that is as large at any zoom; free for editors

  virtual void loadAtlas(const String& path);  // the folder
  void destroy() override;
  void draw() override;
  // One picture of the figure, on all cameras. The matrix is its place in the figure.
  virtual void drawLimb(FlxFrame* limb, FlxMatrix* matrix, ColorTransform* transform = nullptr);
  // The matrix leads to the view here.
  virtual bool limbOnScreen(FlxFrame* limb, FlxMatrix* matrix, FlxCamera* camera);
  HIDDEN static inline const Ref<FlxMatrix> limbMatrix = make<FlxMatrix>();  // of the limb that is drawn

 private:
  void walk(const FlxSymbol& symbol, int frame, const FlxSymbol::Transform& outer, ColorTransform* colors, int depth);
  Ref<Atlas> atlas_;
};

}  // namespace flxanimate
