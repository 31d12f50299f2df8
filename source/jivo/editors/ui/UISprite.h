// Base class of all widgets: a sprite that can have other sprites on it ("members") and detects the mouse.
//
// Members are updated after the widget and drawn above it, on its cameras. Their positions aren't relative to the
// widget: the widget has to move its members along (UIUtil::follow).
//
// In each frame, every widget under the mouse reports to the screen (UIState) when it updates; its members report after
// it. The last widget that reports covers the others: when all widgets have updated, the screen calls the onHovered()
// of this last widget, which then stays "hovered" until its next update.
//
// Before a widget reacts to the left mouse button, it must check ownsPress(). The widget that was pressed captures the
// mouse until the release, even if the mouse leaves the widget. Other widgets must ignore a mouse that crosses them or
// is released there.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::editors::ui {

class UISprite : public flixel::FlxSprite {
 public:
  using Self = UISprite;
  void construct(double x = 0, double y = 0, const Value& graphic = {});

  Array<Ref<flixel::FlxBasic>> members = Array<Ref<flixel::FlxBasic>>::make();
  Array<Ref<flixel::FlxCamera>> __lastDrawCameras = Array<Ref<flixel::FlxCamera>>::make();  // used by the hit test
  Ref<flixel::math::FlxRect> __rect = make<flixel::math::FlxRect>();                        // hit box for the mouse
  Array<Ref<flixel::FlxCamera>> __oldDefCams;  // the default cameras before this widget replaced them for its members
  bool hovered = false;
  bool hoveredByChild = false;  // under the mouse, even if something on top of it is hovered
  bool pressed = false;         // hovered while the left mouse button is down
  bool canBeHovered = true;     // false: hovered only while the left mouse button is down
  Function hoverCallback;
  String cursor = "arrow";            // mouse cursor over the widget, a value of openfl's MouseCursor
  bool selectable = true;             // false: ignores the mouse
  bool autoAlpha = true;              // dimmed while it isn't selectable (buttons and fields only)
  PROPERTY_ACCESSORS(bool, focused);  // has the keyboard focus; always false unless the widget is an IUIFocusable

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  virtual void drawSuper();  // draws the sprite without its members
  virtual void drawMembers();
  virtual void updateButton();
  virtual void updateButtonHandler();
  virtual void onHovered();
  // Whether the left mouse button was pressed on this widget. While the mouse button is up: whether the mouse is over
  // the widget.
  HIDDEN bool ownsPress() const;
  bool get_focused();
  bool set_focused(bool value);
};

}  // namespace jivo::editors::ui
