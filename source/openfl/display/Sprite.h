#pragma once

#include "openfl/display/DisplayObjectContainer.h"
#include "openfl/display/Graphics.h"

namespace openfl::utils {
class AssetLibrary;
}

namespace openfl::display {

// A container that can draw lines and areas below its children.
class Sprite : public DisplayObjectContainer {
 public:
  using Self = Sprite;
  bool buttonMode = false;
  bool useHandCursor = true;
  Ref<Sprite> hitArea;
  PROPERTY_READER(Ref<Graphics>, graphics);

  void construct();
  virtual Ref<Graphics> get_graphics();
  virtual void startDrag(bool lockCenter = false, const Ref<geom::Rectangle>& bounds = nullptr);
  virtual void stopDrag();

  // Runs once, for the next sprite that is made.
  static inline Function __constructor;
  // Fills it with what a library has under this name: nothing, in those that are read here.
  virtual void __bind(const Ref<utils::AssetLibrary>&, const String&) {}

  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  HIDDEN void measure(Box& box, const RenderTransform& at) override;
  HIDDEN bool covers(const RenderTransform& at, double px, double py) override;
  HIDDEN const String& hoverCursor() const override;

 protected:
  bool coversItself(const RenderTransform& at, double px, double py) override;
  Ref<Graphics> graphics_;
};

}  // namespace openfl::display
