#include "jivo/editors/ui/UIState.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/Contain.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/IUIFocusable.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UISprite.h"
#include "jivo/editors/ui/UITextBox.h"
#include "lime/app/Application.h"
#include "lime/ui/KeyCode.h"
#include "lime/ui/Window.h"
#include "openfl/ui/Mouse.h"

namespace jivo::editors::ui {

using flixel::FlxCamera;
using flixel::FlxG;
using flixel::math::FlxPoint;
using flixel::math::FlxRect;
using lime::ui::KeyModifier;
using openfl::ui::Mouse;
using openfl::ui::MouseCursor;

namespace {

// Whether the mouse cursor was visible before the editor opened. Restored when the editor closes, because other screens
// hide the cursor unless a mod shows it.
bool cursorBefore = false;

IUIFocusable* listener(const Ref<UISprite>& sprite) { return dynamic_cast<IUIFocusable*>(sprite.get()); }

// Calls "action" with each keyboard event of the window, and with the screen's method that handles it.
template <class Do>
void eachListener(UIState* screen, Do action) {
  if (!lime::app::Application::current) return;
  Ref<lime::ui::Window> window = lime::app::Application::current->window;
  if (!window) return;
  action(window->onKeyDown, Function(screen, &UIState::onKeyDown));
  action(window->onKeyUp, Function(screen, &UIState::onKeyUp));
  action(window->onTextInput, Function(screen, &UIState::onTextInput));
  action(window->onTextEdit, Function(screen, &UIState::onTextEdit));
}

}  // namespace

void UIState::construct(bool scriptsAllowed, const String& scriptName) {
  MusicBeatState::construct(scriptsAllowed, scriptName);
}

Ref<UIState> UIState::get_state() { return FlxG::state.get().as<UIState>(); }

void UIState::create() {
  __rect = make<FlxRect>();
  __mousePos = FlxPoint::get();
  MusicBeatState::create();
  backend::system::framerate::Framerate::offset->y = 30;  // moves the frame rate display below the menu bar
  cursorBefore = FlxG::mouse->visible;
  FlxG::mouse->visible = true;
  eachListener(this, [](const Ref<lime::app::Event>& event, const Function& handler) { event->add(handler); });
}

void UIState::destroy() {
  MusicBeatState::destroy();
  if (auto point = std::exchange(__mousePos, nullptr)) point->put();
  backend::utils::WindowUtils::resetAffixes();
  SaveWarning::reset();
  eachListener(this, [](const Ref<lime::app::Event>& event, const Function& handler) { event->remove(handler); });
  currentFocus = hoveredSprite = pressedSprite = nullptr;
  clicked_ = nullptr;
  FlxG::sound->keysAllowed = true;
  Mouse::cursor = MouseCursor::AUTO;
  FlxG::mouse->visible = cursorBefore;
}

// Ignores the second click of a double click if the first one has closed a dialog or a menu. Otherwise the second click
// would hit the widgets or the grid below.
void UIState::dropSecondClick(double elapsed) {
  constexpr double kLongest = 0.4;  // seconds between the clicks
  constexpr double kFarthest = 8;   // pixels between the clicks
  sinceClick_ += elapsed;           // at most FlxG::maxElapsed, so a slow save after the first click hardly counts
  if (!FlxG::mouse->justPressed || !clicked_ || !clicked_->destroyed || sinceClick_ > kLongest) return;
  const auto& button = FlxG::mouse->_leftButton;
  const auto& place = button->justPressedPosition;
  if (std::hypot(place->x - clickedX_, place->y - clickedY_) > kFarthest) return;
  clicked_ = nullptr;  // the third click counts
  button->reset();
}

void UIState::tryUpdate(double elapsed) {
  dropSecondClick(elapsed);
  FlxG::mouse->getScreenPosition(FlxG::camera, __mousePos);
  MusicBeatState::tryUpdate(elapsed);
  if (FlxG::mouse->justPressed) pressedSprite = hoveredSprite;
  if (FlxG::mouse->justReleased) {
    clicked_ = flixel::stackFrom(this).back().as<flixel::FlxSubState>();
    clickedX_ = FlxG::mouse->_leftButton->justPressedPosition->x;
    clickedY_ = FlxG::mouse->_leftButton->justPressedPosition->y;
    sinceClick_ = 0;
  }
  // Apply the text of the focused text box before the clicked widget's handler runs, because the handler may save it.
  if (const auto typed = currentFocus.as<UITextBox>(); typed && FlxG::mouse->justReleased && typed != hoveredSprite)
    flixel::system::contain(typed, "onChange", [&] { typed->commitText(); });
  // The handler may delete its widget, close a dialog or throw.
  if (Function handler = std::exchange(buttonHandler, nullptr))
    flixel::system::contain(hoveredSprite, "onHovered", [&] { handler(); });
  if (FlxG::mouse->justReleased) {
    const bool clicked = hoveredSprite && hoveredSprite->ownsPress() && !hoveredSprite->destroyed;
    currentFocus = clicked && listener(hoveredSprite) ? hoveredSprite : nullptr;
  }
  FlxG::sound->keysAllowed = !currentFocus;
  if (currentFocus) FlxG::sound->ignoreHeldKeys();
  Ref<UISprite> hovered = std::exchange(hoveredSprite, nullptr);
  if (!FlxG::mouse->pressed) pressedSprite = hovered;
  Mouse::cursor = hovered ? hovered->cursor : currentCursor;
}

// Removes the lock keys from the modifiers, so that Ctrl+V also works while Num Lock is on.
static int withoutLocks(int modifier) {
  constexpr int scrollLock = 0x8000;
  return modifier & ~(KeyModifier::NUM_LOCK | KeyModifier::CAPS_LOCK | scrollLock);
}

void UIState::onKeyDown(int keyCode, int modifier) {
  if (IUIFocusable* focus = listener(currentFocus)) focus->onKeyDown(keyCode, withoutLocks(modifier));
}

void UIState::onKeyUp(int keyCode, int modifier) {
  if (IUIFocusable* focus = listener(currentFocus)) focus->onKeyUp(keyCode, withoutLocks(modifier));
}

void UIState::onTextInput(const String& text) {
  if (IUIFocusable* focus = listener(currentFocus)) focus->onTextInput(text);
}

void UIState::onTextEdit(const String& text, int start, int length) {
  if (IUIFocusable* focus = listener(currentFocus)) focus->onTextEdit(text, start, length);
}

void UIState::updateSpriteRect(UISprite* button) {
  button->__rect->set(button->x, button->y, button->width, button->height);
}

void UIState::updateButtonHandler(UISprite* button, const Function& handler) {
  updateSpriteRect(button);
  updateRectButtonHandler(button, button->__rect, handler);
}

void UIState::updateRectButtonHandler(UISprite* button, const Ref<FlxRect>& rect, const Function& handler) {
  if (!isOverlapping(button, rect)) return;
  button->hoveredByChild = true;
  hoveredSprite = button;
  buttonHandler = handler;
}

bool UIState::isOverlapping(UISprite* button, const Ref<FlxRect>& rect) {
  auto mouse = FlxPoint::get();
  bool over = false;
  for (const Ref<FlxCamera>& camera : button->__lastDrawCameras) {
    if (!camera || camera->destroyed) continue;
    FlxG::mouse->getScreenPosition(camera, mouse);
    if (mouse->x < camera->viewMarginLeft || mouse->x >= camera->viewMarginRight || mouse->y < camera->viewMarginTop ||
        mouse->y >= camera->viewMarginBottom)
      continue;  // the mouse is outside of the camera's view
    __rect->set(rect->x - camera->scroll.peek().x * button->scrollFactor.peek().x,
                rect->y - camera->scroll.peek().y * button->scrollFactor.peek().y, rect->width, rect->height);
    over = mouse->x > __rect->x && mouse->x < __rect->x + __rect->width && mouse->y > __rect->y &&
           mouse->y < __rect->y + __rect->height;
    if (over) break;
  }
  mouse->put();
  return over;
}

Ref<UIContextMenu> UIState::openContextMenu(const Array<UIContextMenuOption>& options, const Function& callback,
                                            Null<double> x, Null<double> y) {
  // Don't open the menu on a sub-state that is about to close: the menu would close with it.
  Ref<flixel::FlxState> target;
  for (const Ref<flixel::FlxState>& screen : flixel::stackFrom(FlxG::state)) {
    target = screen;
    if (screen->_requestSubStateReset && !screen->_requestedSubState) break;
  }
  target->persistentDraw = target->persistentUpdate = true;
  auto at = [](Null<double> given, double mouse) { return given && !std::isnan(*given) ? *given : mouse; };
  auto menu = make<UIContextMenu>(options, callback, at(x, __mousePos->x), at(y, __mousePos->y));
  target->openSubState(menu);
  if (target->_requestedSubState.get() == menu.get()) curContextMenu = menu;  // not if a script has vetoed the menu
  return menu;
}

void UIState::closeCurrentContextMenu() {
  if (auto menu = std::exchange(curContextMenu, nullptr)) menu->close();
}

}  // namespace jivo::editors::ui
