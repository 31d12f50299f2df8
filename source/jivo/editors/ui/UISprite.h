// Base class of all widgets: a sprite that can have other sprites on it ("members") and detects the mouse.
//
// Members are updated after the widget and drawn above it, on its cameras. Their positions aren't relative to the
// widget: it has to move them along (UIUtil::follow).
//
// In each update, a widget under the mouse reports to the screen (UIState), and its members do so after it. The last
// one that reports is "hovered" until its next update: the screen calls its onHovered when all widgets have updated.
//
// Before a widget reacts to the left button, it must check ownsPress(): the widget that was pressed captures the mouse
// until the release, even outside of it. Other widgets ignore the mouse if it crosses them or is released there.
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
  Array<Ref<flixel::FlxCamera>> __oldDefCams;  // the default cameras that were replaced, while members update or draw
  bool hovered = false;
  bool hoveredByChild = false;  // under the mouse, even if something on top of it is hovered
  bool pressed = false;         // hovered with the left button down
  bool canBeHovered = true;     // false: hovered only while the left button is down
  Function hoverCallback;
  String cursor = "arrow";            // openfl's MouseCursor
  bool selectable = true;             // false: ignores the mouse
  bool autoAlpha = true;              // buttons and fields that aren't selectable are dimmed
  PROPERTY_ACCESSORS(bool, focused);  // has the keyboard focus; always false unless the widget is an IUIFocusable

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  virtual void drawSuper();  // the sprite without its members
  virtual void drawMembers();
  virtual void updateButton();
  virtual void updateButtonHandler();
  virtual void onHovered();
  HIDDEN bool ownsPress() const;  // the left button was pressed on it or, while the button is up, the mouse is over it
  bool get_focused();
  bool set_focused(bool value);
};

}  // namespace jivo::editors::ui
