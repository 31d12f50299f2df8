// The base of all widgets: a sprite with others on it, that knows when the mouse is over it.
//
// What lies on a widget are its members. They are updated after it and drawn over it, on its cameras, and keep
// places of their own: the owner moves them along (UIUtil::follow).
//
// In each update the widget reports to the screen, its members after it. The last one under the mouse wins: it is
// "hovered" until its next update, and the screen calls its onHovered once all are through.
//
// A widget that reacts to the button asks ownsPress() first: what the mouse does until the button is up belongs to
// whatever it was pressed on, wherever that leads. Crossing others on the way, or being let go there, means nothing to
// them.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::editors::ui {

class UISprite : public flixel::FlxSprite {
 public:
  using Self = UISprite;
  void construct(double x = 0, double y = 0, const Value& graphic = {});

  Array<Ref<flixel::FlxBasic>> members = Array<Ref<flixel::FlxBasic>>::make();
  Array<Ref<flixel::FlxCamera>> __lastDrawCameras = Array<Ref<flixel::FlxCamera>>::make();  // where it can be hit
  Ref<flixel::math::FlxRect> __rect = make<flixel::math::FlxRect>();                        // what the mouse hits
  Array<Ref<flixel::FlxCamera>> __oldDefCams;  // the default ones, while the members have these for it
  bool hovered = false;
  bool hoveredByChild = false;  // under the mouse, even if something on top of it is hovered
  bool pressed = false;         // hovered with the left button down
  bool canBeHovered = true;     // false: only while the button is down
  Function hoverCallback;
  String cursor = "arrow";            // openfl's MouseCursor
  bool selectable = true;             // false: deaf to the mouse
  bool autoAlpha = true;              // buttons and fields that aren't selectable are dimmed
  PROPERTY_ACCESSORS(bool, focused);  // only what is an IUIFocusable can be

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  virtual void drawSuper();  // the sprite without its members
  virtual void drawMembers();
  virtual void updateButton();
  virtual void updateButtonHandler();
  virtual void onHovered();
  HIDDEN bool ownsPress() const;  // the left button went down on it, or would now
  bool get_focused();
  bool set_focused(bool value);
};

}  // namespace jivo::editors::ui
