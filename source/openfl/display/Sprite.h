#pragma once

#include "openfl/display/DisplayObjectContainer.h"
#include "openfl/display/Graphics.h"

namespace openfl::utils {
class AssetLibrary;
}

namespace openfl::display {

// Container that can also draw vector shapes, behind its children.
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

  // Called once, with the next sprite that is created.
  static inline Function __constructor;
  // No effect: it would add a symbol of an asset library to the sprite, but the engine's libraries have no symbols.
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
