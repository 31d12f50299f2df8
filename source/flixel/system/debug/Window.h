// Debug windows inside the game's window. They can be dragged by their title, resized and closed.
#pragma once

#include "openfl/display/Sprite.h"
#include "openfl/geom/Rectangle.h"

namespace openfl::events {
class MouseEvent;
}
namespace openfl::text {
class TextField;
}

namespace flixel::system::debug {

class Window : public openfl::display::Sprite {
 public:
  using Self = Window;
  // "bounds" limits the window to a part of the screen.
  void construct(const String& title = "", double width = 0, double height = 0, bool resizable = true,
                 const Ref<openfl::geom::Rectangle>& bounds = nullptr, bool closable = false);

  static constexpr int HEADER_HEIGHT = 15;
  PROPERTY_READER(double, innerWidth);
  PROPERTY_READER(double, innerHeight);
  double minWidth = 50, minHeight = 30;
  virtual void resize(double width, double height);
  virtual void reposition(double x, double y);
  virtual void updateBounds(const Ref<openfl::geom::Rectangle>& bounds);
  virtual void setVisible(bool value) { visible = value; }
  virtual void toggleVisible() { setVisible(!visible); }
  virtual void putOnTop();
  virtual void update() {}  // to be called in every frame by the window's owner
  virtual void close() { destroy(); }
  virtual void destroy();
  double get_innerWidth() { return width_; }
  double get_innerHeight() { return height_ - HEADER_HEIGHT; }

 protected:
  // Called when the window's size has changed, so that subclasses can redraw their content.
  virtual void updateSize() {}

 private:
  void press(openfl::events::MouseEvent* event);
  void release(openfl::events::MouseEvent* event);
  void move(openfl::events::MouseEvent* event);
  void draw();
  Ref<openfl::text::TextField> title_;
  Ref<openfl::geom::Rectangle> bounds_;
  double width_ = 0, height_ = 0, fromX_ = 0, fromY_ = 0;
  bool resizable_ = true, closable_ = false, dragging_ = false, sizing_ = false;
};

// Shows the tooltip of the object under the mouse.
class TooltipOverlay : public openfl::display::Sprite {
 public:
  using Self = TooltipOverlay;
  void construct();
  // Shows "text" beside the mouse while the mouse is over "target".
  virtual void add(const Ref<openfl::display::Sprite>& target, const String& text);
  virtual void remove(const Ref<openfl::display::Sprite>& target);
  virtual void show(const String& text, double x, double y);
  virtual void hide() { visible = false; }

 private:
  struct Tip {
    Ref<openfl::display::Sprite> target;
    String text;
  };
  void move(openfl::events::MouseEvent* event);
  std::vector<Tip> tips_;
  Ref<openfl::text::TextField> text_;
};

}  // namespace flixel::system::debug
