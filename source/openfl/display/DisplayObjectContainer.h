#pragma once

#include <vector>

#include "openfl/display/InteractiveObject.h"

namespace openfl::display {

class DisplayObjectContainer : public InteractiveObject {
 public:
  using Self = DisplayObjectContainer;
  bool mouseChildren = true;  // false: the container gets its children's mouse events
  bool tabChildren = true;
  PROPERTY_READER(int, numChildren);

  virtual int get_numChildren() { return static_cast<int>(children_.size()); }
  // Also removes the child from its previous parent.
  virtual Ref<DisplayObject> addChild(const Ref<DisplayObject>& child);
  virtual Ref<DisplayObject> addChildAt(const Ref<DisplayObject>& child, int index);
  virtual Ref<DisplayObject> removeChild(const Ref<DisplayObject>& child);
  virtual Ref<DisplayObject> removeChildAt(int index);
  virtual void removeChildren(int beginIndex = 0, int endIndex = 0x7FFFFFFF);
  virtual bool contains(DisplayObject* child = nullptr);  // true for itself and all descendants
  virtual Ref<DisplayObject> getChildAt(int index);       // null if out of range
  virtual Ref<DisplayObject> getChildByName(const String& name);
  virtual int getChildIndex(DisplayObject* child = nullptr);  // -1 if it isn't a child
  virtual void setChildIndex(DisplayObject* child, int index);
  virtual void swapChildren(DisplayObject* child1, DisplayObject* child2);
  virtual void swapChildrenAt(int index1, int index2);

  void __enterFrame(int deltaTime) override;

  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  HIDDEN void measure(Box& box, const RenderTransform& at) override;
  HIDDEN bool covers(const RenderTransform& at, double px, double py) override;
  HIDDEN bool needsGpu() override;
  HIDDEN InteractiveObject* target(const RenderTransform& parent, double px, double py) override;
  HIDDEN const std::vector<Ref<DisplayObject>>& children() const { return children_; }

 protected:
  ~DisplayObjectContainer() override;
  void setStage(Stage* stage) override;
  // Whether the container itself, without its children, draws something at this point.
  virtual bool coversItself(const RenderTransform&, double, double) { return false; }

 private:
  int indexOf(DisplayObject* child) const;
  void trace(Tracer& tracer);
  std::vector<Ref<DisplayObject>> children_;
};

}  // namespace openfl::display
