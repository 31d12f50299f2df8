// Base class of everything that can be on the stage. The stage draws the tree of these objects, the display list:
// parents before their children, later children on top (z-order).
//
// Subclasses override render() to draw on a canvas. It is called by draw(), which applies the object's transform,
// colours, clipping, mask and filters.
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
  // Clipping rectangle in the object's own coordinates: only this part is shown, with its top left corner at x, y.
  Ref<geom::Rectangle> scrollRect;
  // The object is shown only where its mask would draw something. The mask itself isn't shown.
  PROPERTY(Ref<DisplayObject>, mask);
  Ref<Shader> shader;
  // Draws the object to a texture first, as BlendMode.LAYER does: overlapping parts don't show through each other if
  // the whole object is half transparent.
  bool cacheAsBitmap = false;
  // Size of the object's bounding box in its parent's coordinates. Writing it changes the scale.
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

  // Bounding box in the coordinates of "target"; null: in the object's own coordinates.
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

  // Called once per frame with the elapsed milliseconds. Containers call it for their children.
  virtual void __enterFrame(int deltaTime);

  // Always null. These fields exist only because mods clear them after they have changed an object's size.
  Ref<Bitmap> __cacheBitmap;
  Ref<BitmapData> __cacheBitmapData;
  Ref<BitmapData> __cacheBitmapData2;
  Ref<BitmapData> __cacheBitmapData3;
  Ref<geom::ColorTransform> __cacheBitmapColorTransform;

  // Draws the object and its children; "at" already includes the object's own transform and colours.
  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  // Extends "box" by the area that render() covers. Invisible children count, too.
  HIDDEN virtual void measure(Box& box, const RenderTransform& at);
  // Hit test: whether render() draws something at a point of the canvas.
  HIDDEN virtual bool covers(const RenderTransform& at, double px, double py);
  // Whether only the GPU can draw this object.
  HIDDEN bool needsGpu() override;

  // Calls render() with the object's transform, colours, clipping, mask and filters applied.
  HIDDEN void draw(Canvas& canvas, const RenderTransform& parent);
  // Calls render() and logs errors instead of throwing, for callers that must restore clipping or render targets
  // afterwards.
  HIDDEN void renderSafely(Canvas& canvas, const RenderTransform& at);
  // The object's transform and colours, combined with its parent's.
  HIDDEN RenderTransform transformIn(const RenderTransform& parent) const;
  HIDDEN RenderTransform transformOnStage() const;
  // Like measure() and covers(), but "parent" is the transform of the object's parent: these methods apply the object's
  // own transform and clipping, too.
  HIDDEN void measureIn(Box& box, const RenderTransform& parent);
  HIDDEN bool coversIn(const RenderTransform& parent, double px, double py);
  // Whether the object's clipping and mask leave this point visible.
  HIDDEN bool shows(const RenderTransform& at, double px, double py);
  // Recursion guard for masks and hit areas, which may refer to each other or to themselves: returns false if a call
  // for this object is already running.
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
  HIDDEN geom::ColorTransform* colors() const { return colors_; }  // null if the object has no colour transform

  // Sends an event, such as enterFrame or activate, to all objects that have a listener for its type, even if they
  // aren't on the stage.
  HIDDEN static void broadcast(events::Event* event);

 protected:
  friend class DisplayObjectContainer;
  ~DisplayObject() override;
  void finalize() noexcept override;
  // Sets the stage of the object and all its descendants; null if they leave the stage.
  virtual void setStage(Stage* stage);

  DisplayObjectContainer* parent_ = nullptr;  // a raw pointer, because the parent holds a Ref to this object
  Stage* stage_ = nullptr;

 private:
  Ref<geom::ColorTransform> colors_;
  double skew_ = 0;  // angle from the x to the y axis, minus a right angle; in radians
  int maskedObjects_ = 0;
  bool inBroadcastList_ = false;
  bool busy_ = false;  // onlyOnce() is running for this object
};

}  // namespace openfl::display
