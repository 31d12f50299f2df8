// A window with a list of buttons. A green button at the end of the list adds a new button. The buttons can be
// reordered by drag and drop; near the ends the list scrolls automatically.
//
//   list = make<UIButtonList>(10, 50, 290, 300, "Characters", FlxPoint::get(280, 35));
//   list->addButton->callback = Function(…);          // makes a button and gives it to list->add
//   list->dragCallback = Function([](const Ref<MyButton>& button, int from, int to) { … });
//
// The buttons have a camera of their own, which clips them to the window. A button's ID is its index in the list.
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
  int cameraSpacing = 30;  // height of the title bar
  double buttonSpacing = 16;
  Ref<flixel::FlxBasePoint> buttonSize;
  Ref<flixel::FlxBasePoint> buttonOffset;
  bool dragging = false;
  Function dragCallback;  // called with (button, old index, new index), also after adding and removing
  Ref<UIButton> curMoving;
  double curMovingInterval = 0;  // vertical mouse movement since the press on "curMoving"; 999 during a drag
  double nextscrollY = 0;

  void destroy() override;
  void update(double elapsed) override;
  void add(const Ref<UIButton>& button);
  void insert(const Ref<UIButton>& button, int position);
  void remove(const Ref<UIButton>& button);  // also destroys the button
  void updateButtonsPos(double elapsed);

 private:
  template <class Do>
  void each(Do action);
  void drag(double way);
  void letGo();
  void scroll();
  void hide(const Ref<UIButton>& button);  // until its members are positioned, in the next update
  Array<Ref<UIButton>> added_ = Array<Ref<UIButton>>::make();
  // Screen position of the mouse in the previous frame. A world position would also change when the list scrolls.
  double mouseY_ = 0;
};

}  // namespace jivo::editors::ui
