// A window with buttons one below the other, and a green one at the end that adds more. The mouse drags them into
// another order; near the ends the list scrolls by itself.
//
//   list = make<UIButtonList>(10, 50, 290, 300, "Characters", FlxPoint::get(280, 35));
//   list->addButton->callback = Function(…);          // makes a button and gives it to list->add
//   list->dragCallback = Function([](const Ref<MyButton>& button, int from, int to) { … });
//
// The buttons have a camera of their own, which cuts off what doesn't fit. Each one's ID is its place.
#pragma once

#include "jivo/editors/ui/UIWindow.h"

namespace flixel::group {
class FlxTypedGroup;
}

namespace jivo::editors::ui {

class UIButton;

class UIButtonList : public UIWindow {
 public:
  using Self = UIButtonList;
  void construct(double x, double y, int width, int height, const String& windowName,
                 const Ref<flixel::FlxBasePoint>& buttonSize, const Ref<flixel::FlxBasePoint>& buttonOffset = {},
                 Null<double> buttonSpacing = {});

  Ref<flixel::group::FlxTypedGroup> buttons;
  Ref<UIButton> addButton;
  Ref<flixel::FlxSprite> addIcon;
  Ref<flixel::FlxCamera> buttonCameras;
  int cameraSpacing = 30;  // the title's
  double buttonSpacing = 16;
  Ref<flixel::FlxBasePoint> buttonSize;
  Ref<flixel::FlxBasePoint> buttonOffset;
  bool dragging = false;
  Function dragCallback;  // (button, old place, new place), also after adding and removing
  Ref<UIButton> curMoving;
  double curMovingInterval = 0;  // how far the mouse went since it took the button
  double nextscrollY = 0;

  void destroy() override;
  void update(double elapsed) override;
  void add(const Ref<UIButton>& button);
  void insert(const Ref<UIButton>& button, int position);
  void remove(const Ref<UIButton>& button);  // destroys it
  void updateButtonsPos(double elapsed);

 private:
  template <class Do>
  void each(Do action);
  void drag(double way);
  void letGo();
  void scroll();
  void hide(const Ref<UIButton>& button);  // until what lies on it has its place
  Array<Ref<UIButton>> added_ = Array<Ref<UIButton>>::make();
  double mouseY_ = 0;  // in the last frame, on the screen: the world may move below a mouse that rests
};

}  // namespace jivo::editors::ui
