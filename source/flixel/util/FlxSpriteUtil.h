// Functions that draw on a sprite's bitmap, and other helper functions for sprites.
//
// "lineStyle" is a record such as {thickness: 2, color: 0xff000000}. "drawStyle" says how the shape is drawn onto the
// bitmap: {matrix, colorTransform, blendMode, clipRect, smoothing}.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Graphics;
class Sprite;
}  // namespace openfl::display
namespace flixel {
class FlxCamera;
class FlxObject;
class FlxSprite;
}  // namespace flixel
namespace flixel::effects {
class FlxFlicker;
}
namespace flixel::math {
class FlxBasePoint;
}
namespace flixel::tweens::misc {
class NumTween;
}

namespace flixel::util {

class FlxSpriteUtil : public Object {
 public:
  // The drawing functions return the sprite.
  static Ref<FlxSprite> fill(const Ref<FlxSprite>& sprite, int color);
  static Ref<FlxSprite> drawLine(const Ref<FlxSprite>& sprite, double startX, double startY, double endX, double endY,
                                 const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawCurve(const Ref<FlxSprite>& sprite, double startX, double startY, double endX, double endY,
                                  double controlX, double controlY, int fillColor = 0, const Record& lineStyle = {},
                                  const Record& drawStyle = {});
  static Ref<FlxSprite> drawRect(const Ref<FlxSprite>& sprite, double x, double y, double width, double height,
                                 int fillColor = -1, const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawRoundRect(const Ref<FlxSprite>& sprite, double x, double y, double width, double height,
                                      double ellipseWidth, double ellipseHeight, int fillColor = -1,
                                      const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawRoundRectComplex(const Ref<FlxSprite>& sprite, double x, double y, double width,
                                             double height, double topLeftRadius, double topRightRadius,
                                             double bottomLeftRadius, double bottomRightRadius, int fillColor = -1,
                                             const Record& lineStyle = {}, const Record& drawStyle = {});
  // A negative x or y centres the circle. With a negative radius, the circle is as large as the sprite allows.
  static Ref<FlxSprite> drawCircle(const Ref<FlxSprite>& sprite, double x = -1, double y = -1, double radius = -1,
                                   int fillColor = -1, const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawEllipse(const Ref<FlxSprite>& sprite, double x, double y, double width, double height,
                                    int fillColor = -1, const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawTriangle(const Ref<FlxSprite>& sprite, double x, double y, double height,
                                     int fillColor = -1, const Record& lineStyle = {}, const Record& drawStyle = {});
  static Ref<FlxSprite> drawPolygon(const Ref<FlxSprite>& sprite, const Array<Ref<math::FlxBasePoint>>& vertices,
                                    int fillColor = -1, const Record& lineStyle = {}, const Record& drawStyle = {});

  static void cameraWrap(const Ref<FlxSprite>& sprite, const Ref<FlxCamera>& camera = {}, int edges = 0x1111);
  // A sprite that has left the game's screen on one side comes back on the opposite side.
  static Ref<FlxSprite> screenWrap(const Ref<FlxSprite>& sprite, bool left = true, bool right = true, bool top = true,
                                   bool bottom = true);
  static void cameraBound(const Ref<FlxSprite>& sprite, const Ref<FlxCamera>& camera = {}, int edges = 0x1111);
  // Places the objects in a row, each shifted by the spacing from the previous object.
  static void space(const Array<Ref<FlxObject>>& objects, double startX, double startY,
                    Null<double> horizontalSpacing = {}, Null<double> verticalSpacing = {});
  // Copies "sprite" into "output", with the alpha channel of "mask".
  static Ref<FlxSprite> alphaMaskFlxSprite(const Ref<FlxSprite>& sprite, const Ref<FlxSprite>& mask,
                                           const Ref<FlxSprite>& output);
  // Like alphaMaskFlxSprite, with two images: asset ids, graphics or bitmaps.
  static Ref<FlxSprite> alphaMask(const Ref<FlxSprite>& output, const Value& source, const Value& mask);
  // Makes the object flicker: see FlxFlicker.
  static Ref<effects::FlxFlicker> flicker(const Ref<FlxObject>& object, double duration = 1, double interval = 0.04,
                                          bool endVisibility = true, bool forceRestart = true,
                                          const Function& completionCallback = {},
                                          const Function& progressCallback = {});
  static bool isFlickering(const Ref<FlxObject>& object);
  static void stopFlickering(const Ref<FlxObject>& object);
  static Ref<FlxSprite> setBrightness(const Ref<FlxSprite>& sprite, double brightness);  // -1 (black) to 1 (white)
  static Ref<tweens::misc::NumTween> fadeIn(const Ref<FlxSprite>& sprite, double duration = 1, bool resetAlpha = false,
                                            const Function& onComplete = {});
  static Ref<tweens::misc::NumTween> fadeOut(const Ref<FlxSprite>& sprite, double duration = 1,
                                             const Function& onComplete = {});

 private:
  template <class Shape>
  static Ref<FlxSprite> draw(const Ref<FlxSprite>& sprite, int fillColor, const Record& lineStyle,
                             const Record& drawStyle, Shape shape);
};

}  // namespace flixel::util
