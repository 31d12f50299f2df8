// Shows a part of the world in a rectangle of the screen (viewport).
//
// Drawing an object on a camera only adds it to the camera's own draw list. The list is rendered later, when the
// display list draws the camera's display object (flashSprite). So objects may be drawn on several cameras in any
// order, and filters, shaders and colours can apply to a whole camera.
//
// Zoom scales around the centre of the camera. viewX, viewY, viewWidth and viewHeight are the visible part of the
// world; viewMarginX and viewMarginY are the width of the borders that zooming in hides on each side.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/FlxCameraFollowStyle.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"

namespace openfl::display {
class BitmapData;
class DrawList;
class Shader;
class Sprite;
}  // namespace openfl::display
namespace openfl::filters {
class BitmapFilter;
}
namespace openfl::geom {
class ColorTransform;
}
namespace flixel::graphics {
class FlxGraphic;
}
namespace flixel::graphics::frames {
class FlxFrame;
}
namespace flixel::math {
class FlxMatrix;
}

namespace flixel {

class FlxObject;
using math::FlxBasePoint;
using math::FlxPoint;
using math::FlxRect;

class FlxCamera : public FlxBasic {
 public:
  using Self = FlxCamera;
  // If width or height is 0 or less, the game's width or height is used.
  void construct(double x = 0, double y = 0, int width = 0, int height = 0, double zoom = 0);

  static inline double defaultZoom = 1;
  // Cameras for objects without cameras of their own. A group that has cameras replaces this list while it updates and
  // draws its members.
  static inline Array<Ref<FlxCamera>> _defaultCameras;

  // Position and size on the screen, in pixels of the game.
  PROPERTY(double, x) = 0;
  PROPERTY(double, y) = 0;
  PROPERTY(int, width) = 0;
  PROPERTY(int, height) = 0;
  PROPERTY(double, zoom) = 1;
  double initialZoom = 1;
  double scaleX = 1;  // equal to zoom, unless setScale() was called
  double scaleY = 1;
  double totalScaleX = 1;  // scaleX times the scale of the window
  double totalScaleY = 1;
  PROPERTY(double, angle) = 0;
  PROPERTY(double, alpha) = 1;
  PROPERTY(int, color) = 0xffffff;
  PROPERTY(bool, antialiasing) = false;
  PROPERTY(bool, flipX) = false;
  PROPERTY(bool, flipY) = false;
  int bgColor = 0;
  Null<bool> pixelPerfectRender;
  bool paused = false;  // drawn, but not updated
  Lazy<FlxBasePoint> scroll;
  Ref<FlxRect> bounds;

  PROPERTY_READER(double, viewMarginX);
  PROPERTY_READER(double, viewMarginY);
  PROPERTY_READER(double, viewMarginLeft);
  PROPERTY_READER(double, viewMarginTop);
  PROPERTY_READER(double, viewMarginRight);
  PROPERTY_READER(double, viewMarginBottom);
  PROPERTY_READER(double, viewWidth);
  PROPERTY_READER(double, viewHeight);
  PROPERTY_READER(double, viewX);
  PROPERTY_READER(double, viewY);
  PROPERTY_READER(double, viewLeft);
  PROPERTY_READER(double, viewTop);
  PROPERTY_READER(double, viewRight);
  PROPERTY_READER(double, viewBottom);

  Ref<openfl::display::Sprite> flashSprite;  // the camera's object in the display list
  Ref<openfl::display::Sprite> _scrollRect;  // child of flashSprite that clips the view to the camera's size
  Ref<FlxBasePoint> _flashOffset;
  Array<Ref<openfl::filters::BitmapFilter>> filters;
  bool filtersEnabled = true;

  // Object that the camera follows; null: none.
  Ref<FlxObject> target;
  Lazy<FlxBasePoint> targetOffset;
  double followLerp = 1;  // fraction of the distance to the target that the camera covers in 1/60 s
  FlxCameraFollowStyle style = FlxCameraFollowStyle::LOCKON;
  Ref<FlxRect> deadzone;
  Lazy<FlxBasePoint> followLead;
  Null<double> minScrollX;
  Null<double> maxScrollX;
  Null<double> minScrollY;
  Null<double> maxScrollY;

  void destroy() override;
  void update(double elapsed) override;
  virtual void updateScroll();
  virtual void updateFollow(double elapsed);
  virtual void updateFlash(double elapsed);
  virtual void updateFade(double elapsed);
  virtual void updateShake(double elapsed);
  // Draws the flash and fade effects, and sets the filters. Called once per frame while the camera exists and is
  // visible.
  virtual void render();
  virtual void drawFX();

  virtual void follow(FlxObject* target = nullptr, FlxCameraFollowStyle style = FlxCameraFollowStyle::LOCKON,
                      Null<double> lerp = {});
  void snapToTarget();
  virtual void focusOn(const Ref<FlxBasePoint>& point);
  // Without "force" the call does nothing while the same effect is running.
  virtual void flash(int color = -1, double duration = 1, const Function& onComplete = {}, bool force = false);
  virtual void fade(int color = static_cast<int>(0xff000000), double duration = 1, bool fadeIn = false,
                    const Function& onComplete = {}, bool force = false);
  virtual void shake(double intensity = 0.05, double duration = 0.5, const Function& onComplete = {}, bool force = true,
                     int axes = 0x11);
  void stopFX();
  void stopFlash();
  void stopFade();
  void stopShake();
  Ref<FlxCamera> copyFrom(FlxCamera* camera);

  virtual void setFilters(const Array<Ref<openfl::filters::BitmapFilter>>& filters) { this->filters = filters; }
  // Appends a filter with this shader to "filters", and returns the filter.
  virtual Ref<openfl::filters::BitmapFilter> addShader(const Ref<openfl::display::Shader>& shader);
  virtual bool removeShader(const Ref<openfl::display::Shader>& shader);

  virtual void setPosition(double x = 0, double y = 0);
  virtual void setSize(int width, int height);
  virtual void setScale(double x, double y);
  Ref<FlxBasePoint> getScale();
  virtual void setScrollBounds(Null<double> minX, Null<double> maxX, Null<double> minY, Null<double> maxY);
  virtual void setScrollBoundsRect(double x = 0, double y = 0, double width = 0, double height = 0,
                                   bool updateWorld = false);
  virtual void onResize();
  // Subclasses override this method to change where objects are drawn: it takes an object's position in this view and
  // returns the new position.
  virtual Ref<FlxBasePoint> alterScreenPosition(FlxObject* object, const Ref<FlxBasePoint>& position);
  virtual bool containsPoint(const Ref<FlxBasePoint>& point, double width = 0, double height = 0);
  virtual bool containsRect(const Ref<FlxRect>& rect);

  // Draws a frame of a sprite sheet. "matrix" transforms the frame's area of the sheet to the view; "pixels" isn't
  // used.
  virtual void drawPixels(graphics::frames::FlxFrame* frame, OPTIONAL openfl::display::BitmapData* pixels,
                          math::FlxMatrix* matrix, openfl::geom::ColorTransform* transform = nullptr,
                          Null<int> blend = {}, bool smoothing = false, openfl::display::Shader* shader = nullptr);
  // Draws a textured triangle mesh. "vertices" contains x and y of each vertex, relative to "position"; "uvtData"
  // contains the two texture coordinates of each vertex (0 to 1).
  virtual void drawTriangles(graphics::FlxGraphic* graphic, const Array<double>& vertices, const Array<int>& indices,
                             const Array<double>& uvtData, const Array<int>& colors = {},
                             const Ref<FlxBasePoint>& position = nullptr, Null<int> blend = {}, bool repeat = false,
                             bool smoothing = false, openfl::geom::ColorTransform* transform = nullptr,
                             openfl::display::Shader* shader = nullptr);
  // Fills a rectangle with a repeated bitmap. The rectangle is given in pixels of the bitmap, before "matrix" is
  // applied.
  HIDDEN void drawRepeated(graphics::FlxGraphic* graphic, const math::FlxMatrix& matrix, double fromX, double fromY,
                           double width, double height, openfl::geom::ColorTransform* transform, Null<int> blend,
                           bool smoothing, openfl::display::Shader* shader);
  virtual void fill(int color, bool blendAlpha = true, double alpha = 1);
  HIDDEN openfl::display::DrawList& list();

  virtual double set_x(double value);
  virtual double set_y(double value);
  virtual int set_width(int value);
  virtual int set_height(int value);
  virtual double set_zoom(double value);
  virtual double set_angle(double value);
  virtual double set_alpha(double value);
  virtual int set_color(int value);
  virtual bool set_antialiasing(bool value) { return antialiasing.value = value; }
  virtual bool set_flipX(bool value);
  virtual bool set_flipY(bool value);
  double get_viewMarginX() const { return 0.5 * width * (1 - initialZoom / scaleX); }
  double get_viewMarginY() const { return 0.5 * height * (1 - initialZoom / scaleY); }
  double get_viewMarginLeft() const { return get_viewMarginX(); }
  double get_viewMarginTop() const { return get_viewMarginY(); }
  double get_viewMarginRight() const { return width - get_viewMarginX(); }
  double get_viewMarginBottom() const { return height - get_viewMarginY(); }
  double get_viewWidth() const { return width * initialZoom / scaleX; }
  double get_viewHeight() const { return height * initialZoom / scaleY; }
  double get_viewX() const { return scroll->x + get_viewMarginX(); }
  double get_viewY() const { return scroll->y + get_viewMarginY(); }
  double get_viewLeft() const { return get_viewX(); }
  double get_viewTop() const { return get_viewY(); }
  double get_viewRight() const { return get_viewX() + get_viewWidth(); }
  double get_viewBottom() const { return get_viewY() + get_viewHeight(); }
  String toString() override;

  // Current opacity (0: the effect isn't visible) and colour of the flash and fade effects.
  double _fxFlashAlpha = 0;
  double _fxFadeAlpha = 0;
  int _fxFlashColor = 0;
  int _fxFadeColor = 0;

 protected:
  ~FlxCamera() override;

 private:
  class View;
  void updateTransform();

  Ref<View> view_;
  double fxFlashDuration_ = 0, fxFadeDuration_ = 0, fxShakeDuration_ = 0, fxShakeIntensity_ = 0;
  bool fxFadeIn_ = false, fxFading_ = false;
  int fxShakeAxes_ = 0;
  double shakeX_ = 0, shakeY_ = 0;
  Function fxFlashComplete_, fxFadeComplete_, fxShakeComplete_;
  Ref<FlxBasePoint> lastTarget_;
  Ref<FlxBasePoint> scrollTarget_;
};

// Scope guard that replaces the default cameras with "own". If "own" is null, it does nothing.
class DefaultCameras {
 public:
  explicit DefaultCameras(const Array<Ref<FlxCamera>>& own) : old_(FlxCamera::_defaultCameras) {
    if (own) FlxCamera::_defaultCameras = own;
  }
  ~DefaultCameras() { FlxCamera::_defaultCameras = old_; }
  DefaultCameras(const DefaultCameras&) = delete;

 private:
  Array<Ref<FlxCamera>> old_;
};

}  // namespace flixel
