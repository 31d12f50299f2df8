/*
 * Connects a window to a display list: turns window events into mouse, keyboard, focus and frame
 * events for display objects, and draws the list when the window asks for it. construct() sets up
 * drawing and calls connect(), which registers the listeners; close() releases the renderer and
 * the window. The mouse methods share mouseX_, mouseY_, pressed_ and over_, so mouseMove() has to
 * run before mouseButton() looks for its target. Keyboard input goes to the focused object, or
 * else to the stage, and key() stores the modifiers that later mouse events report.
 */
#include "openfl/display/Stage.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <functional>

#include "lime/app/Application.h"
#include "lime/graphics/RenderContext.h"
#include "lime/system/System.h"
#include "lime/ui/KeyCode.h"
#include "lime/ui/Window.h"
#include "lime/utils/Log.h"
#include "openfl/Lib.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/display/Stage3D.h"
#include "openfl/display3D/Context3D.h"
#include "openfl/events/FocusEvent.h"
#include "openfl/events/FullScreenEvent.h"
#include "openfl/events/KeyboardEvent.h"
#include "openfl/events/MouseEvent.h"
#include "openfl/renderer/Renderer.h"
#include "openfl/ui/Mouse.h"

namespace openfl::display {

using events::Event;
using events::FocusEvent;
using events::MouseEvent;
using lime::ui::KeyModifier;

constexpr int kDoubleClick = 500;  // maximum time from one press to the next, in milliseconds
constexpr int kMost3DViews = 16;   // limited, because each view may need memory for a whole screen

// Stages share one renderer and own it together. The weak pointer lets it be destroyed with the
// last stage that uses it.
static std::weak_ptr<renderer::Renderer> sharedRenderer;

void Stage::construct(const Ref<lime::ui::Window>& window, Null<int> color) {
  this->color.value = color;
  enterFrame_ = make<Event>(Event::ENTER_FRAME);
  exitFrame_ = make<Event>(Event::EXIT_FRAME);
  setStage(this);
  for (int i = 0; i < kMost3DViews; ++i) stage3Ds.push(make<Stage3D>());
  if (!window) return;
  this->window = window;
  window->stage = this;
  // Start value for the comparison in nextFrame(); otherwise, a window that opens in full screen
  // would seem to have just entered it.
  fullScreen_ = window->fullscreen;
  // The window's size is in points: 800 at a scale of 1.5 is 1200 pixels.
  stageWidth = static_cast<int>(window->width * window->scale);
  stageHeight = static_cast<int>(window->height * window->scale);
  if (window->context) {
    renderer_ = sharedRenderer.lock();
    if (!renderer_) sharedRenderer = renderer_ = std::make_shared<renderer::Renderer>();
    if (renderer_->start()) {
      canvas_ = std::make_shared<ScreenCanvas>(*renderer_);
      context3D = display3D::Context3D::current();
    } else {
      lime::utils::Log::error("Nothing can be drawn: that takes OpenGL 3.3, and this is "_s + window->context->version,
                              "openfl.display.Stage");
      renderer_.reset();
    }
  }
  connect();
  if (!isMain()) return;
  if (!Lib::current) Lib::current = make<MovieClip>();
  addChild(Lib::current);
}

bool Stage::isMain() const {
  const auto& program = lime::app::Application::current;
  return !window || !program || program->window == window;
}

Stage::~Stage() { setStage(nullptr); }

void Stage::close() {
  if (renderer_) {
    canvas_.reset();
    // With a count of 1, this is the last stage that uses the renderer, because the weak pointer
    // isn't counted. The layers are dropped before the renderer stops.
    if (renderer_.use_count() == 1) {
      ScreenCanvas::dropLayers();
      renderer_->stop();
    }
    renderer_.reset();
    context3D = nullptr;
  }
  if (const auto& program = lime::app::Application::current) {
    program->onUpdate->remove(Function(this, &Stage::nextFrame));
    program->onExit->remove(Function(this, &Stage::close));
  }
  if (window) window->stage = nullptr;
  window = nullptr;
}

// ---- Window events

void Stage::connect() {
  lime::ui::Window& from = *window;
  // The listeners hold this reference, so the stage lives at least as long as they do.
  const Ref<Stage> self(this);
  const auto pixels = [self](double points) { return points * self->window->scale; };
  from.onResize->add(
      [=](int width, int height) { self->resize(static_cast<int>(pixels(width)), static_cast<int>(pixels(height))); });
  from.onMouseMove->add([=](double x, double y) { self->mouseMove(pixels(x), pixels(y)); });
  from.onMouseDown->add([=](double x, double y, int button) {
    // A press can arrive without a preceding move, so the position is updated first. If it is
    // still the same, mouseMove() returns at once.
    self->mouseMove(pixels(x), pixels(y));
    self->mouseButton(button, true);
  });
  from.onMouseUp->add([=](double x, double y, int button) {
    self->mouseMove(pixels(x), pixels(y));
    self->mouseButton(button, false);
  });
  from.onMouseWheel->add([=](double, double y) { self->mouseWheel(y); });
  from.onLeave->add([=] { self->mouseLeave(); });
  from.onKeyDown->add([=](int key, int modifiers) { self->key(key, modifiers, true); });
  from.onKeyUp->add([=](int key, int modifiers) { self->key(key, modifiers, false); });
  from.onFocusIn->add([=] { self->activate(true); });
  from.onFocusOut->add([=] { self->activate(false); });
  from.onRender->add([=] { self->drawWindow(); });
  if (const auto& program = lime::app::Application::current) {
    program->onUpdate->add(Function(this, &Stage::nextFrame));
    // Lowest priority: other exit listeners may still need textures.
    program->onExit->add(Function(this, &Stage::close), false, INT_MIN);
  }
}

void Stage::resize(int width, int height) {
  if (width == stageWidth && height == stageHeight) return;
  stageWidth = width;
  stageHeight = height;
  dispatchEvent(make<Event>(Event::RESIZE));
}

void Stage::activate(bool active) {
  if (!active) modifiers_ = 0;  // otherwise, a key that is released in another window would seem to stay pressed
  broadcast(make<Event>(active ? Event::ACTIVATE : Event::DEACTIVATE));
}

double Stage::get_frameRate() { return window ? window->frameRate.get() : 0; }
double Stage::set_frameRate(double value) {
  if (window) window->frameRate = value;
  return value;
}

int Stage::get_displayState() {
  return window && window->fullscreen.get() ? StageDisplayState::FULL_SCREEN_INTERACTIVE : StageDisplayState::NORMAL;
}
int Stage::set_displayState(int value) {
  if (window) window->fullscreen = value != StageDisplayState::NORMAL;
  return value;
}

// ---- Frames

void Stage::nextFrame(int deltaTime) {
  if (window && !window->isOpen()) return close();
  // Compares in every frame, because the window has an event for entering full screen, but none for leaving it.
  if (window && window->fullscreen != fullScreen_) {
    fullScreen_ = !fullScreen_;
    using events::FullScreenEvent;
    dispatchEvent(make<FullScreenEvent>(FullScreenEvent::FULL_SCREEN, false, false, fullScreen_, true));
  }
  // Just the main stage broadcasts the frame events, so they aren't repeated for further windows.
  // __enterFrame() runs on the other stages too.
  if (isMain()) broadcast(enterFrame_);
  __enterFrame(deltaTime);
  if (isMain()) broadcast(exitFrame_);
}

void Stage::drawWindow() {
  if (!renderer_) return;
  // The mark is cleared before the broadcast, so a request that a listener makes during the event
  // counts for the next frame.
  if (std::exchange(invalid_, false)) broadcast(make<Event>(Event::RENDER));
  renderer_->beginFrame(stageWidth, stageHeight);
  if (const Null<int> fill = color) {
    // Color 0xFF8000 gives 1 for red (255 / 255), about 0.5 for green (128 / 255) and 0 for blue.
    // If the color is null, the frame isn't cleared here.
    const auto part = [&](int shift) { return static_cast<float>(*fill >> shift & 255) / 255; };
    renderer_->clear({part(16), part(8), part(0), 1});
  }
  draw(*canvas_, {});
  renderer_->endFrame();
}

// ---- Mouse

InteractiveObject* Stage::objectUnderMouse() {
  InteractiveObject* found = target({}, mouseX_, mouseY_);
  return found ? found : this;
}

void Stage::mouseEvent(const String& type, InteractiveObject* to, int delta, InteractiveObject* related, bool bubbles) {
  if (!to->willTrigger(type)) return;
  double x = 0, y = 0;
  to->transformOnStage().local(mouseX_, mouseY_, x, y);
  Ref<MouseEvent> event = make<MouseEvent>(type, bubbles, false, x, y, related);
  event->ctrlKey = event->controlKey = (modifiers_ & KeyModifier::CTRL) != 0;
  event->altKey = (modifiers_ & KeyModifier::ALT) != 0;
  event->shiftKey = (modifiers_ & KeyModifier::SHIFT) != 0;
  event->commandKey = (modifiers_ & KeyModifier::META) != 0;
  event->buttonDown = static_cast<bool>(pressed_[0]);
  event->delta = delta;
  event->clickCount = type == MouseEvent::DOUBLE_CLICK ? 2 : 0;
  event->stageX = mouseX_;
  event->stageY = mouseY_;
  to->dispatchEvent(event);
}

void Stage::mouseMove(double x, double y) {
  if (x == mouseX_ && y == mouseY_) return;
  mouseX_ = x;
  mouseY_ = y;
  // Comes before the search, so that it finds the dragged sprite at its new position.
  drag();
  const Ref<InteractiveObject> now = objectUnderMouse();
  updateHover(now);
  mouseEvent(MouseEvent::MOUSE_MOVE, now);
  // The pressed object keeps getting positions while the left button is down, even if the mouse is
  // now over another object. The 0 distinguishes this from a press, for which mouseButton() passes
  // a click count of 1 or more.
  if (const Ref<InteractiveObject> held = pressed_[0]) {
    double localX, localY;
    if (held->transformOnStage().local(x, y, localX, localY)) held->mouseInput(localX, localY, 0);
  }
}

void Stage::mouseLeave() {
  updateHover(this);
  dispatchEvent(make<Event>(Event::MOUSE_LEAVE));
}

// MOUSE_OUT and MOUSE_OVER are sent to the two objects themselves, ROLL_OUT and ROLL_OVER also to
// those of their ancestors that don't contain the other object. From button A to button B in the
// same panel, A gets ROLL_OUT and B gets ROLL_OVER, but the panel gets neither. The parameter must
// not be null.
void Stage::updateHover(InteractiveObject* now) {
  if (now == over_) return;
  const Ref<InteractiveObject> next(now), before = std::exchange(over_, next);
  const auto surrounds = [](InteractiveObject* object, InteractiveObject* inner) {
    for (DisplayObject* one = inner; one; one = one->parentObject())
      if (one == object) return true;
    return false;
  };
  // Both lists are complete before the first event, so a listener that changes the display list
  // doesn't affect who gets the remaining events.
  std::vector<Ref<InteractiveObject>> left, entered;
  for (InteractiveObject* one = before; one && !surrounds(one, next); one = one->parentObject()) left.push_back(one);
  for (InteractiveObject* one = next; one && !surrounds(one, before); one = one->parentObject()) entered.push_back(one);
  if (before) {
    mouseEvent(MouseEvent::MOUSE_OUT, before, 0, next);
    for (const auto& one : left) mouseEvent(MouseEvent::ROLL_OUT, one, 0, next, false);
  }
  mouseEvent(MouseEvent::MOUSE_OVER, next, 0, before);
  // Runs backwards, so that containers are entered before their contents.
  for (auto one = entered.rbegin(); one != entered.rend(); ++one)
    mouseEvent(MouseEvent::ROLL_OVER, *one, 0, before, false);
  ui::Mouse::hover(next->hoverCursor());
}

void Stage::mouseButton(int button, bool down) {
  if (button < 0 || button > 2) return;
  static const String* const types[3][3] = {
      {&MouseEvent::MOUSE_DOWN, &MouseEvent::MOUSE_UP, &MouseEvent::CLICK},
      {&MouseEvent::MIDDLE_MOUSE_DOWN, &MouseEvent::MIDDLE_MOUSE_UP, &MouseEvent::MIDDLE_CLICK},
      {&MouseEvent::RIGHT_MOUSE_DOWN, &MouseEvent::RIGHT_MOUSE_UP, &MouseEvent::RIGHT_CLICK}};
  const Ref<InteractiveObject> on = objectUnderMouse();
  if (down) {
    pressed_[button] = on;
    if (button == 0) {
      const int now = lime::system::System::getTimer();
      // Presses on the same object at 0, 300 and 700 ms count as 1, 2 and 3, because each comes
      // less than 500 ms after the one before. A later press, or one on another object, starts
      // again at 1.
      clicks_ = clicked_ == on && now - clickTime_ < kDoubleClick ? clicks_ + 1 : 1;
      clickTime_ = now;
      clicked_ = on;
      set_focus(on->takesFocus() ? on : nullptr);
      double x, y;
      if (on->transformOnStage().local(mouseX_, mouseY_, x, y)) on->mouseInput(x, y, clicks_);
    }
    mouseEvent(*types[button][0], on);
    return;
  }
  // Cleared before the events, so buttonDown is already false when MOUSE_UP arrives.
  const Ref<InteractiveObject> from = std::exchange(pressed_[button], nullptr);
  mouseEvent(*types[button][1], on);
  if (from == on) {
    mouseEvent(*types[button][2], on);
    // Even counts are double clicks: four quick clicks give two of them, at the second and the
    // fourth.
    if (button == 0 && clicks_ % 2 == 0 && on->doubleClickEnabled) mouseEvent(MouseEvent::DOUBLE_CLICK, on);
  } else if (from && button == 0) {
    mouseEvent(MouseEvent::RELEASE_OUTSIDE, from);
  }
}

void Stage::mouseWheel(double delta) {
  // Rounds away from zero: 0.3 becomes 1 and -0.3 becomes -1. A plain cast would turn such small
  // movements into 0.
  const int steps = static_cast<int>(delta > 0 ? std::ceil(delta) : std::floor(delta));
  const Ref<InteractiveObject> on = objectUnderMouse();
  mouseEvent(MouseEvent::MOUSE_WHEEL, on, steps);
  on->wheelInput(steps);
}

// ---- Dragging

void Stage::startDrag(Sprite* sprite, bool lockCenter, const Ref<geom::Rectangle>& bounds) {
  double x = 0, y = 0;
  if (sprite->parentObject()) sprite->parentObject()->transformOnStage().local(mouseX_, mouseY_, x, y);
  dragged_ = sprite;
  // Offset from the mouse to the sprite's origin, in the parent's coordinates. With the sprite at
  // 100 and the mouse at 130, it is -30; when the mouse gets to 150, drag() moves the sprite to
  // 120.
  dragX_ = lockCenter ? 0 : sprite->x - x;
  dragY_ = lockCenter ? 0 : sprite->y - y;
  dragBounds_ = bounds;
  if (lockCenter) drag();
}

void Stage::stopDrag(Sprite* sprite) {
  if (dragged_ == sprite) dragged_ = nullptr;
}

void Stage::drag() {
  double x, y;
  if (!dragged_ || !dragged_->parentObject()) return;
  if (!dragged_->parentObject()->transformOnStage().local(mouseX_, mouseY_, x, y)) return;
  x += dragX_;
  y += dragY_;
  if (dragBounds_) {
    // std::clamp() is undefined if the upper limit is below the lower one, so a negative width
    // counts as 0 and holds the sprite at the left edge.
    x = std::clamp(x, dragBounds_->x, dragBounds_->x + std::max(0.0, dragBounds_->width));
    y = std::clamp(y, dragBounds_->y, dragBounds_->y + std::max(0.0, dragBounds_->height));
  }
  dragged_->x = x;
  dragged_->y = y;
}

// ---- Keyboard

void Stage::key(int windowKey, int modifiers, bool down) {
  modifiers_ = modifiers;
  ui::Keyboard::capsLock = (modifiers & KeyModifier::CAPS_LOCK) != 0;
  ui::Keyboard::numLock = (modifiers & KeyModifier::NUM_LOCK) != 0;
  const bool shift = (modifiers & KeyModifier::SHIFT) != 0;
  const int code = ui::Keyboard::fromWindowKey(windowKey);
  Ref<events::KeyboardEvent> event =
      make<events::KeyboardEvent>(down ? events::KeyboardEvent::KEY_DOWN : events::KeyboardEvent::KEY_UP, true, true,
                                  ui::Keyboard::characterOf(code, shift), code, ui::Keyboard::locationOf(windowKey));
  event->ctrlKey = event->controlKey = (modifiers & KeyModifier::CTRL) != 0;
  event->altKey = (modifiers & KeyModifier::ALT) != 0;
  event->shiftKey = shift;
  event->commandKey = (modifiers & KeyModifier::META) != 0;
  const Ref<InteractiveObject> to = focus ? focus.value : Ref<InteractiveObject>(this);
  // If dispatchEvent() returns false, the key has no further effect: the focus doesn't move, and
  // the object gets no key input. Releasing a key ends here too.
  if (!to->dispatchEvent(event) || !down) return;
  if (code == ui::Keyboard::TAB && focus)
    focusNext(shift);
  else
    to->keyInput(*event);
}

namespace {

// Goes depth first, so that the stops are in the order of the display list. An invisible container
// is skipped with its contents, while tabChildren = false leaves out the contents alone.
void addTabStops(const DisplayObjectContainer& container, std::vector<Ref<InteractiveObject>>& stops) {
  for (const Ref<DisplayObject>& child : container.children()) {
    auto* const one = dynamic_cast<InteractiveObject*>(child.get());
    if (!one || !one->visible) continue;
    if (one->tabEnabled || one->takesText()) stops.emplace_back(one);
    auto* const inner = dynamic_cast<DisplayObjectContainer*>(one);
    if (inner && inner->tabChildren) addTabStops(*inner, stops);
  }
}

}  // namespace

// Moves the keyboard focus to the next or previous tab stop, in the order of the display list. If any objects have a
// tab index, the focus moves only between these objects, in the order of the index.
void Stage::focusNext(bool back) {
  std::vector<Ref<InteractiveObject>> stops;
  addTabStops(*this, stops);
  const auto isNumbered = [](const Ref<InteractiveObject>& one) { return one->tabIndex >= 0; };
  if (std::any_of(stops.begin(), stops.end(), isNumbered)) {
    std::erase_if(stops, std::not_fn(isNumbered));
    // The sort is stable, so objects with the same index stay in the order of the display list.
    std::stable_sort(stops.begin(), stops.end(),
                     [](const auto& one, const auto& other) { return one->tabIndex < other->tabIndex; });
  }
  if (stops.empty()) return;
  if (back) std::reverse(stops.begin(), stops.end());
  const auto now = std::find(stops.begin(), stops.end(), focus.value);
  // Wraps around after the last stop. If the focused object isn't a stop, the focus goes to the
  // first one, or to the last one if back is true, since the list is then reversed.
  const Ref<InteractiveObject> next = now == stops.end() || now + 1 == stops.end() ? stops.front() : now[1];
  // The copied reference keeps the object alive if a listener moves the focus. Something must have
  // the focus here, which key() checks before the call.
  if (Ref(focus.value)
          ->dispatchEvent(make<FocusEvent>(FocusEvent::KEY_FOCUS_CHANGE, true, true, next, back, ui::Keyboard::TAB)))
    set_focus(next);
}

void Stage::textInput(const String& text) {
  if (const Ref<InteractiveObject> to = focus) to->textInput(text);
}

Ref<InteractiveObject> Stage::set_focus(const Ref<InteractiveObject>& value) {
  const Ref<InteractiveObject> next = value, before = focus.value;
  if (next == before) return next;
  focus.value = next;
  if (before) {
    before->focusInput(false);
    before->dispatchEvent(make<FocusEvent>(FocusEvent::FOCUS_OUT, true, false, next));
  }
  // A listener of FOCUS_OUT may have moved the focus again. The nested call has then sent the
  // events for the new object, and this one must not report next as focused.
  if (next && focus.value == next) {
    next->focusInput(true);
    next->dispatchEvent(make<FocusEvent>(FocusEvent::FOCUS_IN, true, false, before));
  }
  listenToText(focus.value && focus.value->takesText());
  return next;
}

// Adds or removes the listener for text input. It exists only while the focused object accepts text, because the system
// shows its on-screen keyboard and the suggestions of the input method (IME) for as long as there is a listener.
void Stage::listenToText(bool listen) {
  const Function listener(this, &Stage::textInput);
  if (!window || window->onTextInput->has(listener) == listen) return;
  listen ? window->onTextInput->add(listener) : window->onTextInput->remove(listener);
}

// Drops the stage's references to an object. The focus goes through set_focus(), which sends
// FOCUS_OUT and updates the text listener. The others are cleared silently, so a press or hover
// that was under way ends without CLICK, RELEASE_OUTSIDE or MOUSE_OUT for this object.
void Stage::forget(DisplayObject* object) {
  if (focus.value.get() == object) set_focus(nullptr);
  if (dragged_.get() == object) dragged_ = nullptr;
  for (Ref<InteractiveObject>& one : pressed_)
    if (one.get() == object) one = nullptr;
  if (clicked_.get() == object) clicked_ = nullptr;
  if (over_.get() == object) over_ = nullptr;
}

}  // namespace openfl::display
