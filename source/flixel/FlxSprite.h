// A picture with a place: the everyday object of a game.
//
// How a frame gets to the screen, in this order: its own flips and trimming, minus origin, minus
// frameOffset, times scale, turned by angle about the origin, what doAdditionalMatrixStuff does, then
// moved to the place on the screen plus origin minus offset.
#pragma once

#include "flixel/FlxObject.h"
#include "flixel/animation/FlxAnimationController.h"
#include "flixel/graphics/FlxGraphic.h"
#include "flixel/graphics/frames/FlxFramesCollection.h"
#include "flixel/math/FlxMatrix.h"

namespace openfl::display {
class BitmapData;
class Shader;
}  // namespace openfl::display
namespace openfl::geom {
class ColorTransform;
}

namespace flixel {

using animation::FlxAnimationController;
using graphics::FlxGraphic;
using graphics::frames::FlxFrame;
using graphics::frames::FlxFramesCollection;
using math::FlxMatrix;

class FlxSprite : public FlxObject {
 public:
  using Self = FlxSprite;
  // A graphic is whatever loadGraphic takes.
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  static inline bool defaultAntialiasing = false;

  PROPERTY_FULL(Ref<FlxAnimationController>, animation);  // made when first asked for
  PROPERTY(Ref<FlxFramesCollection>, frames);
  PROPERTY(Ref<FlxFrame>, frame);  // the one shown
  PROPERTY(Ref<FlxGraphic>, graphic);
  PROPERTY_ACCESSORS(Ref<openfl::display::BitmapData>, pixels);
  PROPERTY_READER(int, numFrames);
  PROPERTY_READER(int, frameCount);
  int frameWidth = 0;  // unscaled size of a frame
  int frameHeight = 0;
  bool dirty = false;  // changed pixels are seen without it; only texts draw themselves anew for it

  PROPERTY(double, alpha) = 1;
  PROPERTY(int, color) = 0xffffff;  // multiplied onto the picture; its alpha byte counts for nothing
  // What color and alpha become; offsets stay as somebody sets them. May be shared.
  Lazy<openfl::geom::ColorTransform> colorTransform;
  PROPERTY(bool, antialiasing) = defaultAntialiasing;
  PROPERTY(Null<int>, blend);
  PROPERTY(Ref<openfl::display::Shader>, shader);
  bool shaderEnabled = true;
  PROPERTY(bool, flipX) = false;
  PROPERTY(bool, flipY) = false;
  PROPERTY(int, facing) = util::FlxDirectionFlags::RIGHT;
  PROPERTY(Ref<FlxRect>, clipRect);  // in pixels of the frame; changes count once it is set again
  double bakedRotationAngle = 0;     // above 0: turned pictures are in the sheet

  Lazy<FlxBasePoint> scale;
  Lazy<FlxBasePoint> offset;       // subtracted from the place on the screen
  Lazy<FlxBasePoint> origin;       // what scaling and turning leave in place, in pixels of the frame
  Lazy<FlxBasePoint> frameOffset;  // subtracted inside the sprite; belongs to the animation played
  Null<double> frameOffsetAngle;   // the angle on the screen at which frameOffset holds
  String name;                     // free for its owner

  void destroy() override;
  void update(double elapsed) override;
  virtual void updateAnimation(double elapsed);
  void draw() override;
  // Draws on one camera, whatever the flags say.
  virtual void drawComplex(FlxCamera* camera);
  // The last word on the finished matrix.
  virtual void doAdditionalMatrixStuff(FlxMatrix* matrix, FlxCamera* camera);
  virtual Ref<FlxSprite> clone();

  // An asset id, a graphic, a bitmap or frames. "animated" cuts it into cells.
  virtual Ref<FlxSprite> loadGraphic(const Value& graphic, bool animated = false, int frameWidth = 0,
                                     int frameHeight = 0, bool unique = false, const String& key = nullptr);
  virtual Ref<FlxSprite> loadGraphicFromSprite(FlxSprite* sprite);
  // Turns the picture (or one of its square cells) in advance: each angle then looks as if drawn for it.
  // "autoBuffer" makes room for the corners.
  virtual Ref<FlxSprite> loadRotatedGraphic(const Value& graphic, int rotations = 16, int frame = -1,
                                            bool antiAliasing = false, bool autoBuffer = false,
                                            const String& key = nullptr);
  virtual Ref<FlxSprite> makeGraphic(int width, int height, int color = -1, bool unique = false,
                                     const String& key = nullptr);
  // One pixel drawn at that size.
  virtual Ref<FlxSprite> makeSolid(int width, int height, int color = -1, bool unique = false,
                                   const String& key = nullptr);
  virtual void graphicLoaded() {}
  virtual void resetSize();
  virtual void resetFrameSize();
  virtual void resetSizeFromFrame();
  virtual void resetFrame();

  // Scales the picture to this size; a side of 0 follows the other. The hit box stays.
  virtual void setGraphicSize(double width = 0, double height = 0);
  // Makes the hit box as large as the picture, which then fills it.
  virtual void updateHitbox();
  virtual void centerOffsets(bool adjustPosition = false);
  virtual void centerOrigin();
  Ref<FlxBasePoint> getGraphicMidpoint(Ref<FlxBasePoint> point = nullptr);
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  // What the picture covers in the view of a camera.
  virtual Ref<FlxRect> getScreenBounds(Ref<FlxRect> newRect = nullptr, FlxCamera* camera = nullptr);
  Ref<FlxRect> getRotatedBounds(Ref<FlxRect> newRect = nullptr) override;
  // Whether it draws something at least that opaque at a point of the world.
  virtual bool pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask = 0xff, FlxCamera* camera = nullptr);
  virtual void stamp(FlxSprite* brush, int x = 0, int y = 0);
  // Returns where, if asked.
  Array<Ref<FlxBasePoint>> replaceColor(int color, int newColor, bool fetchPositions = false);
  virtual void setColorTransform(double redMultiplier = 1, double greenMultiplier = 1, double blueMultiplier = 1,
                                 double alphaMultiplier = 1, double redOffset = 0, double greenOffset = 0,
                                 double blueOffset = 0, double alphaOffset = 0);
  virtual void updateColorTransform();
  virtual void setFacingFlip(int direction, bool flipX, bool flipY);

  double set_angle(double value) override;
  virtual Ref<FlxFramesCollection> set_frames(const Ref<FlxFramesCollection>& value);
  virtual Ref<FlxFrame> set_frame(const Ref<FlxFrame>& value);
  virtual Ref<FlxGraphic> set_graphic(const Ref<FlxGraphic>& value);
  virtual Ref<openfl::display::BitmapData> get_pixels();
  virtual Ref<openfl::display::BitmapData> set_pixels(const Ref<openfl::display::BitmapData>& value);
  virtual int get_numFrames() { return frames.value ? frames.value->numFrames : 0; }
  virtual int get_frameCount() { return get_numFrames(); }
  virtual double set_alpha(double value);
  virtual int set_color(int value);
  virtual bool set_antialiasing(bool value) { return antialiasing.value = value; }
  virtual Null<int> set_blend(Null<int> value) { return blend.value = value; }
  virtual Ref<openfl::display::Shader> set_shader(const Ref<openfl::display::Shader>& value);
  virtual bool set_flipX(bool value) { return flipX.value = value; }
  virtual bool set_flipY(bool value) { return flipY.value = value; }
  virtual int set_facing(int value);
  virtual Ref<FlxRect> set_clipRect(const Ref<FlxRect>& value);

  Ref<FlxAnimationController> get_animation();
  Ref<FlxAnimationController> set_animation(const Ref<FlxAnimationController>& value);

  // For subclasses that draw themselves. Scratch values hold only during one call.
  static const Ref<FlxBasePoint> _point;
  static const Ref<FlxMatrix> _matrix;
  bool _angleChanged = true;
  double _sinAngle = 0;
  double _cosAngle = 1;
  void updateTrig();

 protected:
  ~FlxSprite() override;
  void finalize() noexcept override;
  // Takes a model's picture, hit box and animations for the price of some references: where thousands of a kind
  // are made. What can change is copied when somebody asks for it.
  void resemble(const Ref<FlxSprite>& model);
  Ref<FlxSprite> model_;  // whose animations are shared; null once it has its own
  // Between scaling and placing: turns the frame by the angle. Only called where hasOwnTurn says so.
  virtual void turn(FlxMatrix* matrix);
  virtual bool hasOwnTurn() const { return false; }
  // From the upright frame to the view of a camera.
  void place(FlxMatrix* matrix, FlxCamera* camera);
  // From the part of the sheet that is shown.
  void placePicture(FlxMatrix* matrix, FlxCamera* camera);
  void drawPicture(FlxMatrix* matrix, FlxCamera* camera);
  Ref<FlxFrame> visibleFrame_;  // "frame" as clipRect leaves it

 private:
  animation::FlxAnimation* currentAnimation() const;
  Ref<FlxFrame> clipped_;                         // kept for that
  std::vector<std::pair<int, int>> facingFlips_;  // direction, and flips as bits 1 and 2
};

}  // namespace flixel
