// Object that is drawn as a bitmap, or as a frame of a sprite sheet: the most common kind of game object.
//
// A frame is transformed in this order: flips and trimming; minus origin and frameOffset; times scale; rotated by
// angle; plus the position in the camera's view, plus origin, minus offset; doAdditionalMatrixStuff().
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
  // "simpleGraphic" is any value that loadGraphic accepts.
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  static inline bool defaultAntialiasing = false;

  PROPERTY_FULL(Ref<FlxAnimationController>, animation);  // created lazily
  PROPERTY(Ref<FlxFramesCollection>, frames);
  PROPERTY(Ref<FlxFrame>, frame);  // the frame that is shown
  PROPERTY(Ref<FlxGraphic>, graphic);
  PROPERTY_ACCESSORS(Ref<openfl::display::BitmapData>, pixels);
  PROPERTY_READER(int, numFrames);
  PROPERTY_READER(int, frameCount);
  int frameWidth = 0;  // unscaled size of a frame
  int frameHeight = 0;
  bool dirty = false;  // has no effect, because changed pixels are always drawn

  PROPERTY(double, alpha) = 1;
  HIDDEN double alphaInGroup = 1;   // for members of a FlxSpriteGroup: "alpha" is this value times the group's alpha
  PROPERTY(int, color) = 0xffffff;  // multiplied with the pixels; its alpha byte is ignored
  // "color" and "alpha" set the multipliers of this transform, but not its offsets. Sprites may share the object: see
  // Lazy.
  Lazy<openfl::geom::ColorTransform> colorTransform;
  PROPERTY(bool, antialiasing) = defaultAntialiasing;
  PROPERTY(Null<int>, blend);
  PROPERTY(Ref<openfl::display::Shader>, shader);
  bool shaderEnabled = true;
  PROPERTY(bool, flipX) = false;
  PROPERTY(bool, flipY) = false;
  PROPERTY(int, facing) = util::FlxDirectionFlags::RIGHT;
  PROPERTY(Ref<FlxRect>, clipRect);  // in pixels of the frame; assign it again after changing the rectangle
  double bakedRotationAngle = 0;     // above 0: the sheet has pre-rotated frames, in steps of this angle

  Lazy<FlxBasePoint> scale;
  Lazy<FlxBasePoint> offset;       // subtracted from the sprite's position when it is drawn
  Lazy<FlxBasePoint> origin;       // pivot of scale and rotation, in pixels of the frame
  Lazy<FlxBasePoint> frameOffset;  // of the current animation; subtracted before scale and rotation
  Null<double> frameOffsetAngle;   // angle by which frameOffset is rotated; null: the sprite's "angle"
  String name;                     // not used by this class

  void destroy() override;
  void update(double elapsed) override;
  virtual void updateAnimation(double elapsed);
  void draw() override;
  // Draws on one camera, without the checks of draw().
  virtual void drawComplex(FlxCamera* camera);
  // Lets subclasses change the finished matrix.
  virtual void doAdditionalMatrixStuff(FlxMatrix* matrix, FlxCamera* camera);
  virtual Ref<FlxSprite> clone();

  // Shows an image, given as an asset id, a FlxGraphic, a BitmapData or a collection of frames. "animated" cuts the
  // image into frames of frameWidth x frameHeight pixels.
  virtual Ref<FlxSprite> loadGraphic(const Value& graphic, bool animated = false, int frameWidth = 0,
                                     int frameHeight = 0, bool unique = false, const String& key = nullptr);
  virtual Ref<FlxSprite> loadGraphicFromSprite(FlxSprite* sprite);
  // Pre-renders the bitmap at "rotations" angles, which looks better than rotating it while drawing. "frame" selects
  // one square cell of the bitmap; -1 means the whole bitmap. "autoBuffer" makes the new frames large enough for the
  // rotated corners.
  virtual Ref<FlxSprite> loadRotatedGraphic(const Value& graphic, int rotations = 16, int frame = -1,
                                            bool antiAliasing = false, bool autoBuffer = false,
                                            const String& key = nullptr);
  virtual Ref<FlxSprite> makeGraphic(int width, int height, int color = -1, bool unique = false,
                                     const String& key = nullptr);
  // Makes the sprite a rectangle of one colour: a single pixel, scaled to this size.
  virtual Ref<FlxSprite> makeSolid(int width, int height, int color = -1, bool unique = false,
                                   const String& key = nullptr);
  virtual void graphicLoaded() {}
  virtual void resetSize();
  virtual void resetFrameSize();
  virtual void resetSizeFromFrame();
  virtual void resetFrame();

  // Scales the sprite to this size; if one side is 0, the aspect ratio is kept. The hit box doesn't change.
  virtual void setGraphicSize(double width = 0, double height = 0);
  // Makes the hit box as large as the scaled frame, and sets offset and origin to match.
  virtual void updateHitbox();
  virtual void centerOffsets(bool adjustPosition = false);
  virtual void centerOrigin();
  Ref<FlxBasePoint> getGraphicMidpoint(Ref<FlxBasePoint> point = nullptr);
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  // Bounding box of the drawn frame in a camera's view.
  virtual Ref<FlxRect> getScreenBounds(Ref<FlxRect> newRect = nullptr, FlxCamera* camera = nullptr);
  Ref<FlxRect> getRotatedBounds(Ref<FlxRect> newRect = nullptr) override;
  // Whether the pixel drawn at this point of the world has an alpha of at least "mask".
  virtual bool pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask = 0xff, FlxCamera* camera = nullptr);
  virtual void stamp(FlxSprite* brush, int x = 0, int y = 0);
  // Replaces one colour of the bitmap with another. Returns the positions of the changed pixels if "fetchPositions" is
  // set, else null.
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

  // For subclasses with their own drawing code. _point and _matrix are scratch values, valid only during one call.
  static const Ref<FlxBasePoint> _point;
  static const Ref<FlxMatrix> _matrix;
  bool _angleChanged = true;
  double _sinAngle = 0;
  double _cosAngle = 1;
  void updateTrig();

 protected:
  ~FlxSprite() override;
  void finalize() noexcept override;
  // Shares the frames, hit box and animations of another sprite, which makes thousands of equal sprites cheap.
  // Animations and points are copied at the first access to them (copy-on-write).
  void shareFrom(const Ref<FlxSprite>& model);
  Ref<FlxSprite> model_;  // sprite whose animations this sprite shares; null once this sprite has its own
  // Rotates the frame, after scaling and before moving it to its position. A subclass that overrides turn() must also
  // override hasOwnTurn() to return true, or appendTransform() doesn't call turn().
  virtual void turn(FlxMatrix* matrix);
  virtual bool hasOwnTurn() const { return false; }
  // Appends the transform from the upright, untrimmed frame to a camera's view.
  void appendTransform(FlxMatrix* matrix, FlxCamera* camera);
  // Sets the complete transform, from the frame's part of the sheet to a camera's view.
  void computeTransform(FlxMatrix* matrix, FlxCamera* camera);
  void drawVisibleFrame(FlxMatrix* matrix, FlxCamera* camera);
  Ref<FlxFrame> visibleFrame_;  // "frame", clipped to clipRect

 private:
  animation::FlxAnimation* currentAnimation() const;
  Ref<FlxFrame> clipped_;                         // frame object that each clipping reuses, to avoid allocations
  std::vector<std::pair<int, int>> facingFlips_;  // direction; flips: 1 = x, 2 = y, 3 = both
};

}  // namespace flixel
