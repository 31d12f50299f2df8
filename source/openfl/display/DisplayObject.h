// Everything that can stand on the stage. The stage draws its tree of objects over the window, parents
// before children, later children on top.
//
// An object draws itself in render(), where C++ classes put their pictures on a canvas; its place,
// colours, clipping, mask and filters are already seen to.
#pragma once

#include "openfl/display/BlendMode.h"
#include "openfl/display/Canvas.h"
#include "openfl/display/IBitmapDrawable.h"
#include "openfl/events/EventDispatcher.h"
#include "openfl/filters/BitmapFilter.h"
#include "openfl/geom/Transform.h"
#include "runtime/runtime.h"

namespace openfl::display {

class Bitmap;
class BitmapData;
class DisplayObjectContainer;
class LoaderInfo;
class Shader;
class Stage;

class DisplayObject : public events::EventDispatcher, public IBitmapDrawable {
 public:
  using Self = DisplayObject;
  double x = 0;
  double y = 0;
  double scaleX = 1;
  double scaleY = 1;
  double rotation = 0;  // degrees, clockwise
  PROPERTY_ACCESSORS(Ref<geom::Transform>, transform);
  PROPERTY(double, alpha) = 1;
  bool visible = true;
  Null<int> blendMode;
  String name;
  Array<Ref<filters::BitmapFilter>> filters;
  // In the object's own coordinates: only this part is shown, with its corner at x, y.
  Ref<geom::Rectangle> scrollRect;
  // Shown only where the mask would draw. The mask itself isn't shown.
  PROPERTY(Ref<DisplayObject>, mask);
  Ref<Shader> shader;
  // Drawn as one picture, as with BlendMode.LAYER: parts that overlap don't shine through each other
  // when the whole is half transparent.
  bool cacheAsBitmap = false;
  // What surrounds the content, times the scale. Writing them sets the scale.
  PROPERTY_ACCESSORS(double, width);
  PROPERTY_ACCESSORS(double, height);
  PROPERTY_READER(Ref<DisplayObjectContainer>, parent);
  PROPERTY_READER(Ref<Stage>, stage);
  PROPERTY_READER(Ref<DisplayObject>, root);
  PROPERTY_READER(Ref<LoaderInfo>, loaderInfo);
  PROPERTY_READER(double, mouseX);
  PROPERTY_READER(double, mouseY);

  virtual Ref<geom::Transform> get_transform();
  virtual Ref<geom::Transform> set_transform(const Ref<geom::Transform>& value);
  virtual double set_alpha(double value);
  virtual Ref<DisplayObject> set_mask(const Ref<DisplayObject>& value);
  virtual double get_width();
  virtual double set_width(double value);
  virtual double get_height();
  virtual double set_height(double value);
  virtual Ref<DisplayObjectContainer> get_parent();
  virtual Ref<Stage> get_stage();
  virtual Ref<DisplayObject> get_root();
  virtual Ref<LoaderInfo> get_loaderInfo();
  virtual double get_mouseX();
  virtual double get_mouseY();

  // In the coordinates of the target, null for its own.
  virtual Ref<geom::Rectangle> getBounds(DisplayObject* target = nullptr);
  virtual Ref<geom::Rectangle> getRect(DisplayObject* target = nullptr) { return getBounds(target); }
  virtual Ref<geom::Point> globalToLocal(geom::Point* point);
  virtual Ref<geom::Point> localToGlobal(geom::Point* point);
  virtual bool hitTestObject(DisplayObject* other);
  virtual bool hitTestPoint(double x, double y, bool shapeFlag = false);
  virtual void invalidate() {}
  void addEventListener(const String& type, const Function& listener, bool useCapture = false, int priority = 0,
                        bool useWeakReference = false) override;
  bool dispatchEvent(events::Event* event) override;
  bool willTrigger(const String& type) override;

  // Runs once a frame, in milliseconds; containers hand it on to their children.
  virtual void __enterFrame(int deltaTime);

  // Always null, since no picture of an object is kept between frames. Mods clear them after they
  // changed an object's size.
  Ref<Bitmap> __cacheBitmap;
  Ref<BitmapData> __cacheBitmapData;
  Ref<BitmapData> __cacheBitmapData2;
  Ref<BitmapData> __cacheBitmapData3;
  Ref<geom::ColorTransform> __cacheBitmapColorTransform;

  // Draws the object itself, children included; "at" is its own place and colours.
  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  // Adds what render() covers, invisible children included.
  HIDDEN virtual void measure(Box& box, const RenderTransform& at);
  // Whether a point of the canvas lies on what render() draws.
  HIDDEN virtual bool covers(const RenderTransform& at, double px, double py);
  // Whether only the graphics card can draw this.
  HIDDEN bool needsGpu() override;

  // Draws with place, colours, clipping, mask and filters.
  HIDDEN void draw(Canvas& canvas, const RenderTransform& parent);
  // render() for those who have clipping or targets to take back: errors are reported, not passed on.
  HIDDEN void renderSafely(Canvas& canvas, const RenderTransform& at);
  // The object's place and colours within its parent's.
  HIDDEN RenderTransform placeIn(const RenderTransform& parent) const;
  HIDDEN RenderTransform placeOnStage() const;
  // Like measure and covers, with the object's own place and clipping.
  HIDDEN void measureIn(Box& box, const RenderTransform& parent);
  HIDDEN bool coversIn(const RenderTransform& parent, double px, double py);
  // Whether clipping and mask let anything of it be seen there.
  HIDDEN bool shows(const RenderTransform& at, double px, double py);
  // For masks and hit areas, which may need each other or themselves: false instead of going round in rings.
  template <class Work>
  bool onlyOnce(Work work) {
    if (std::exchange(busy_, true)) return false;
    const bool result = work();
    busy_ = false;
    return result;
  }

  HIDDEN DisplayObjectContainer* parentObject() const { return parent_; }
  HIDDEN void setMatrix(const geom::Matrix& matrix);
  HIDDEN void setColors(const geom::ColorTransform& colors);
  HIDDEN geom::ColorTransform* colors() const { return colors_; }  // null when it changes none

  // To everybody who listens to this type, wherever they are: enterFrame, activate and the like.
  HIDDEN static void broadcast(events::Event* event);

 protected:
  friend class DisplayObjectContainer;
  ~DisplayObject() override;
  void finalize() noexcept override;
  // The object and all below it have joined this stage, or (null) left theirs.
  virtual void setStage(Stage* stage);

  DisplayObjectContainer* parent_ = nullptr;  // holds this object
  Stage* stage_ = nullptr;

 private:
  Ref<geom::ColorTransform> colors_;
  double skew_ = 0;  // how far the y axis is from being square to the x axis, for matrices that ask for it
  int maskedObjects_ = 0;
  bool hearsBroadcasts_ = false;
  bool busy_ = false;  // see onlyOnce
};

}  // namespace openfl::display
