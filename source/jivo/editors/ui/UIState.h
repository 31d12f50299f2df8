// Base class of the editors' screens. It finds the widget under the mouse, sends keyboard input to the widget that has
// the focus, and opens context menus.
//
// In each frame, all widgets under the mouse report to this screen while they update; the widgets of an open dialog or
// menu report last. Then the handler of the last widget is called, because this widget covers the others. A click moves
// the keyboard focus.
#pragma once

#include "jivo/backend/MusicBeatState.h"
#include "jivo/editors/ui/UIContextMenuOption.h"

namespace flixel::math {
class FlxBasePoint;
class FlxRect;
}  // namespace flixel::math

namespace jivo::editors::ui {

class UIContextMenu;
class UISprite;

class UIState : public backend::MusicBeatState {
 public:
  using Self = UIState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  Ref<UIContextMenu> curContextMenu;
  Function buttonHandler;  // of the widget under the mouse; called when all widgets have updated
  Ref<UISprite> hoveredSprite;
  HIDDEN Ref<UISprite> pressedSprite;  // the pressed widget; while the left mouse button is up, the hovered widget
  Ref<UISprite> currentFocus;          // widget that receives keyboard input (an IUIFocusable), or null
  String currentCursor = "arrow";      // cursor where no widget is
  Ref<flixel::math::FlxRect> __rect;
  Ref<flixel::math::FlxBasePoint> __mousePos;  // mouse position on the default camera at the start of the frame

  STATIC_READER(Ref<UIState>, state);  // the open editor, or null
  static Ref<UIState> get_state();

  void destroy() override;
  void create() override;
  // Declared here because scripts can override only the methods that a class itself declares.
  void update(double elapsed) override { MusicBeatState::update(elapsed); }
  void tryUpdate(double elapsed) override;
  virtual void onKeyDown(int keyCode, int modifier);
  virtual void onKeyUp(int keyCode, int modifier);
  virtual void onTextInput(const String& text);
  virtual void onTextEdit(const String& text, int start, int length);

  // Called by widgets in each update. The handler runs if the mouse is on the widget and no other widget covers it.
  virtual void updateButtonHandler(UISprite* button, const Function& handler);
  virtual bool isOverlapping(UISprite* button, const Ref<flixel::math::FlxRect>& rect);
  virtual void updateRectButtonHandler(UISprite* button, const Ref<flixel::math::FlxRect>& rect,
                                       const Function& handler);
  static void updateSpriteRect(UISprite* button);

  virtual void closeCurrentContextMenu();
  // Opens a menu above all open sub-states, by default at the mouse. The callback gets (menu, index, option).
  virtual Ref<UIContextMenu> openContextMenu(const Array<UIContextMenuOption>& options, const Function& callback = {},
                                             Null<double> x = {}, Null<double> y = {});

 private:
  void dropSecondClick(double elapsed);
  Ref<flixel::FlxSubState> clicked_;    // the topmost dialog or menu when the left mouse button was last released
  double clickedX_ = 0, clickedY_ = 0;  // screen position where the last click began
  double sinceClick_ = 0;               // seconds
};

}  // namespace jivo::editors::ui
