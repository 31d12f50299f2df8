/*
 * Arranges buttons in a scrolling column on a camera of its own, followed by a button for adding
 * more. A row's index in the group decides its place: the rows glide towards their places in each
 * update, and a drag reorders them by sorting the group by height on the screen. At the end of
 * update(), each row's ID is compared with its index, and a difference is reported through
 * dragCallback. New rows stay hidden until an update has positioned them.
 */
#include "jivo/editors/ui/UIButtonList.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/ui/DialogCamera.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::ui {

using backend::utils::CoolUtil;
using flixel::FlxBasic;
using flixel::FlxCamera;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::math::FlxBasePoint;
using flixel::math::FlxPoint;

void UIButtonList::construct(double x, double y, int width, int height, const String& windowName,
                             const Ref<FlxBasePoint>& buttonSize, const Ref<FlxBasePoint>& buttonOffset,
                             Null<double> buttonSpacing) {
  if (buttonSpacing) this->buttonSpacing = *buttonSpacing;
  this->buttonSize = buttonSize;
  this->buttonOffset = buttonOffset ? buttonOffset : FlxPoint::get();
  UIWindow::construct(x, y, width, height, windowName);
  // The camera covers the window below its title. With cameraSpacing = 30 and height = 300 it is
  // 269 high; update() repeats this formula when the window's size changes.
  buttonCameras =
      backend::overlayCamera(std::trunc(x), std::trunc(y + cameraSpacing), width, height - cameraSpacing - 1);
  buttonCameras->alpha = 0;  // until update() has positioned this camera

  addButton = make<UIButton>(25, 16, "", nullptr, static_cast<int>(buttonSize->x));
  addButton->autoAlpha = false;
  addButton->color = 0xff00ff00;
  addButton->camera = buttonCameras;
  addIcon = make<FlxSprite>(0, 0, backend::assets::Paths::image("editors/charter/add-button"));
  addIcon->antialiasing = false;
  addButton->members.push(addIcon);
  buttons = make<flixel::group::FlxTypedGroup>();
  members.push(addButton);
  members.push(buttons);
  // A negative scroll leaves a gap of one spacing above the first row. scroll() uses the same
  // value as its upper limit.
  buttonCameras->scroll->y = nextscrollY = -this->buttonSpacing;
}

void UIButtonList::destroy() {
  UIWindow::destroy();
  FlxG::cameras->remove(std::exchange(buttonCameras, nullptr));
  curMoving = nullptr;
}

void UIButtonList::add(const Ref<UIButton>& button) {
  button->ID = buttons->members.length() - 1;
  buttons->add(button);
  hide(button);
  curMovingInterval = 0;
}

void UIButtonList::insert(const Ref<UIButton>& button, int position) {
  button->ID = position;
  buttons->insert(position, button);
  hide(button);
}

void UIButtonList::hide(const Ref<UIButton>& button) {
  button->visible = false;
  added_.push(button);
}

void UIButtonList::remove(const Ref<UIButton>& button) {
  // Keeps a reference of its own, because the parameter may refer to the very entry that the group
  // is about to drop.
  Ref<UIButton> leaving = button;
  // Otherwise a drag would go on with a destroyed row.
  if (curMoving.get() == leaving.get()) letGo();
  buttons->remove(leaving, true);
  leaving->destroy();
}

template <class Do>
void UIButtonList::each(Do action) {
  // Reads the length anew for each step, so an action that removes rows can't make the loop run
  // past the end.
  for (int i = 0; i < buttons->members.length(); ++i)
    if (Ref<UIButton> button = buttons->members[i].as<UIButton>()) action(button, i);
}

void UIButtonList::updateButtonsPos(double) {
  const bool held = UIUtil::isHeld();
  if (!held) letGo();
  const double left = bWidth / 2.0 - buttonSize->x / 2 + buttonOffset->x;
  // With rows of height 40, a spacing of 10 and no offset, the row at index 2 belongs at 100.
  auto top = [&](int place) { return (buttonSize->y + buttonSpacing) * place + buttonOffset->y; };
  each([&](const Ref<UIButton>& button, int place) {
    // The dragged row is left out, because drag() moves it with the mouse.
    if (curMoving.get() != button.get()) button->setPosition(left, CoolUtil::fpsLerp(button->y, top(place), 0.25));
    // The drag starts one frame after the press, because the pressed widget isn't known earlier.
    if (!curMoving && button->hasBeenPressed && held && FlxG::mouse->pressed) curMoving = button;
  });
  addButton->setPosition(left, CoolUtil::fpsLerp(addButton->y, top(buttons->members.length()), 0.25));
  auto mouse = FlxG::mouse->getScreenPosition(buttonCameras);
  // Records the mouse position in each update, even without a drag, so that the first step of a
  // drag doesn't include earlier movement.
  const double way = mouse->y - std::exchange(mouseY_, mouse->y);
  mouse->put();
  if (curMoving) drag(way);
  addIcon->setPosition(addButton->x + (addButton->bWidth - addIcon->width) / 2,
                       addButton->y + (addButton->bHeight - addIcon->height) / 2);
}

void UIButtonList::drag(double way) {
  curMovingInterval += way;
  // The movement is summed with its sign, so small movements back and forth cancel out. The add
  // button is 32 high, so a press becomes a drag after more than 16 pixels.
  if (std::fabs(curMovingInterval) > addButton->bHeight / 2.0) {
    curMovingInterval = 999;  // stays a drag until the release, even if the mouse comes back
    auto mouse = FlxG::mouse->getWorldPosition(buttonCameras);
    curMoving->y = CoolUtil::fpsLerp(curMoving->y, mouse->y - curMoving->bHeight / 2.0, 0.3);
    mouse->put();
    auto middle = [](const Ref<FlxBasic>& one) {
      Ref<UIButton> button = one.as<UIButton>();
      return button ? button->y + button->bHeight / 2.0 : HUGE_VAL;
    };
    // The dragged row changes places when its middle passes a neighbour's. Rows of height 40 at 0
    // and 50 have middles at 20 and 70, so the first one becomes second once its top is below 50.
    // Members that aren't buttons go to the end.
    buttons->members.sort([&](const Ref<FlxBasic>& a, const Ref<FlxBasic>& b) { return middle(a) < middle(b); });
  }
  if (!FlxG::mouse->pressed) letGo();
}

// Both values must be reset together: an interval left at 999 would turn the next press into a
// drag at once.
void UIButtonList::letGo() {
  curMoving = nullptr;
  curMovingInterval = 0;
}

void UIButtonList::scroll() {
  // The scroll that just shows the add button with some space below: for y = 500, a spacing of 16
  // and a camera height of 300 it is 500 + 32 + 24 - 300 = 256.
  const double lowest = addButton->y + 32 + buttonSpacing * 1.5 - buttonCameras->height;
  nextscrollY = std::max(buttonCameras->scroll->y - (hovered ? FlxG::mouse->wheel * 12 : 0), -buttonSpacing);
  // If all rows fit, "lowest" can be smaller than the upper limit; the inner max() then keeps the
  // list at its top.
  nextscrollY = std::min(nextscrollY, std::max(lowest, -buttonSpacing));
  if (curMoving && dragging) {
    auto mouse = FlxG::mouse->getScreenPosition(buttonCameras);
    const double place = mouse->y - buttonSpacing;
    mouse->put();
    // Scrolls by itself while a row is held within 100 pixels of an edge, faster the closer it
    // gets. With bHeight = 400, a place of 340 gives (300 - 340) / 8 = -5 and moves the view down
    // by 5; a place of 60 moves it up by 5.
    nextscrollY -= std::min(bHeight - 100 - place, 0.0) / 8;
    nextscrollY += std::min(place - 100, 0.0) / 8;
  }
  buttonCameras->scroll->y = nextscrollY;
}

void UIButtonList::update(double elapsed) {
  // Remembered before updateButtonsPos(), which resets the interval on release. In that frame
  // "dragging" becomes false, and only "dragged" still keeps the release from counting as a click.
  const bool dragged = dragging;
  updateButtonsPos(elapsed);
  // Position the camera before the buttons update, because lists inside the buttons are positioned relative to it.
  if (Ref<FlxCamera> view = __lastDrawCameras[0]; view && !view->destroyed) {
    // Set before alignCamera(), which calculates the position from the camera's height.
    buttonCameras->height = bHeight - cameraSpacing - 1;
    dialog::alignCamera(buttonCameras, view, x, y + cameraSpacing);
  }
  dragging = std::fabs(curMovingInterval) > addButton->bHeight / 2.0;
  // Releasing a dragged button isn't a click. Uses isUnderMouse() because "hovered" is one frame late: the mouse may
  // enter the list and click in the same frame.
  const bool usable = isUnderMouse() && !dragging && !dragged;
  addButton->selectable = usable;
  each([&](const Ref<UIButton>& button, int) {
    button->selectable = button->shouldPress = usable;
    button->cameras = addButton->cameras;
  });
  UIWindow::update(elapsed);
  scroll();

  for (const Ref<UIButton>& button : added_) button->visible = true;  // the buttons' members are positioned now
  added_.clear();
  // Not only drags lead to a report: after remove() of the row at index 1 of 4, the rows with the
  // IDs 2 and 3 are reported as moved to 1 and 2.
  each([&](const Ref<UIButton>& button, int place) {
    if (button->ID == place) return;
    if (dragCallback) dragCallback(button, button->ID, place);
    button->ID = place;
  });
}

}  // namespace jivo::editors::ui
