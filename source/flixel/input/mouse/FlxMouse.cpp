/*
 * Turns the stage's mouse events into button, wheel and position values that hold for one frame,
 * and shows either a bitmap or the system's cursor. The events only press or release a button or
 * add to wheelSum_. update() then takes over the game's mouse position, steps the buttons and
 * hands out the wheel sum. For replays, record() saves the position, the left button and the
 * wheel, and playback() puts them back without any events.
 */
#include "flixel/input/mouse/FlxMouse.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "flixel/input/FlxSwipe.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Stage.h"
#include "openfl/events/MouseEvent.h"
#include "openfl/ui/Mouse.h"

namespace flixel::input::mouse {

using openfl::display::Bitmap;
using openfl::display::BitmapData;
using openfl::display::Stage;
using openfl::events::MouseEvent;

// Reads the pointer through FlxG::mouse, so the mouse's position has to be current before this is
// called.
void FlxMouseButton::update() {
  FlxInput::update();
  // The time stays -1 until a first press has been seen here, so a release without one makes no
  // swipe.
  if (current == FlxInputState::JUST_RELEASED && FlxG::mouse && justPressedTimeInTicks >= 0)
    FlxG::swipes.push(
        make<FlxSwipe>(ID, justPressedPosition->clone(), FlxG::mouse->getScreenPosition(), justPressedTimeInTicks));
  if (current != FlxInputState::JUST_PRESSED || !FlxG::mouse) return;
  justPressedPosition->set(FlxG::mouse->screenX, FlxG::mouse->screenY);
  justPressedTimeInTicks = FlxG::game ? FlxG::game->ticks : 0;
}

void FlxMouse::construct(const Ref<openfl::display::Sprite>& cursorContainer) {
  this->cursorContainer = cursorContainer;
  _leftButton = make<FlxMouseButton>(FlxMouseButtonID::LEFT);
  _middleButton = make<FlxMouseButton>(FlxMouseButtonID::MIDDLE);
  _rightButton = make<FlxMouseButton>(FlxMouseButtonID::RIGHT);
  if (Ref<Stage> stage = FlxG::stage) listen(stage, true);
  if (cursorContainer) {
    cursorContainer->mouseEnabled = cursorContainer->mouseChildren = false;
    showCursor();
  }
}

void FlxMouse::destroy() {
  if (Ref<Stage> stage = FlxG::stage) listen(stage, false);
  // unload() still needs the container to take the bitmap out of it, so the container is dropped
  // last.
  unload();
  cursorContainer = nullptr;
}

// Each listener is added twice: for the capture phase, because the clicked object may stop the event's propagation, and
// for clicks on the stage itself, which have no capture phase.
void FlxMouse::listen(Stage* stage, bool on) {
  auto listen = [&](const String& type, const Function& listener) {
    for (bool capture : {true, false})
      on ? stage->addEventListener(type, listener, capture) : stage->removeEventListener(type, listener, capture);
  };
  for (const String& type : {MouseEvent::MOUSE_DOWN, MouseEvent::MOUSE_UP, MouseEvent::MIDDLE_MOUSE_DOWN,
                             MouseEvent::MIDDLE_MOUSE_UP, MouseEvent::RIGHT_MOUSE_DOWN, MouseEvent::RIGHT_MOUSE_UP})
    listen(type, Function(this, &FlxMouse::onButton));
  listen(MouseEvent::MOUSE_WHEEL, Function(this, &FlxMouse::onWheel));
}

void FlxMouse::onButton(MouseEvent* event) {
  if (!enabled || event->eventPhase == openfl::events::EventPhase::BUBBLING_PHASE) return;
  const String& type = event->type;
  bool middle = type == MouseEvent::MIDDLE_MOUSE_DOWN || type == MouseEvent::MIDDLE_MOUSE_UP;
  bool right = type == MouseEvent::RIGHT_MOUSE_DOWN || type == MouseEvent::RIGHT_MOUSE_UP;
  bool down =
      type == MouseEvent::MOUSE_DOWN || type == MouseEvent::MIDDLE_MOUSE_DOWN || type == MouseEvent::RIGHT_MOUSE_DOWN;
  const Ref<FlxMouseButton>& button = middle ? _middleButton : right ? _rightButton : _leftButton;
  down ? button->press() : button->release();
}

void FlxMouse::onWheel(MouseEvent* event) {
  // Without the phase check, a turn over a child of the stage would be added twice: on capture and
  // again on bubbling.
  if (enabled && event->eventPhase != openfl::events::EventPhase::BUBBLING_PHASE) wheelSum_ += event->delta;
}

// Has to run before the position changes, because the deltas are the current values minus these: x
// going from 100 to 104 gives a deltaX of 4.
void FlxMouse::rememberPosition() {
  prevX_ = x;
  prevY_ = y;
  prevScreenX_ = screenX;
  prevScreenY_ = screenY;
}

void FlxMouse::update() {
  rememberPosition();
  // While the mouse is disabled the position isn't updated here, but the cursor's container below
  // still follows the pointer.
  if (FlxG::game && enabled) setGlobalScreenPositionUnsafe(FlxG::game->mouseX, FlxG::game->mouseY);
  if (FlxG::game && cursorContainer) {
    cursorContainer->x = FlxG::game->mouseX;
    cursorContainer->y = FlxG::game->mouseY;
  }
  // The buttons come after the position, as a press stores this frame's screenX and screenY.
  _leftButton->update();
  _middleButton->update();
  _rightButton->update();
  // Takes the notches summed up since the last update and starts again at 0: events of 1, 1 and -1
  // give a wheel of 1.
  wheel = std::exchange(wheelSum_, 0);
}

Ref<system::replay::MouseRecord> FlxMouse::record() {
  // The casts cut off fractions, so a replay gets whole game coordinates.
  return make<system::replay::MouseRecord>(static_cast<int>(gameX_), static_cast<int>(gameY_), _leftButton->current,
                                           wheel);
}

void FlxMouse::playback(const Ref<system::replay::MouseRecord>& record) {
  rememberPosition();
  gameX_ = record->x;
  gameY_ = record->y;
  updatePositions();
  // Sets the state directly instead of calling the button's update(), so playback itself makes no
  // swipe and stores no press time or position.
  _leftButton->current = record->button;
  wheel = record->wheel;
}

void FlxMouse::reset() {
  _leftButton->reset();
  _middleButton->reset();
  _rightButton->reset();
  // The pending sum is cleared too, or notches from before the reset would show up in the next
  // update.
  wheel = wheelSum_ = 0;
}

void FlxMouse::onFocusLost() {
  reset();
  // showCursor() may have hidden the system's cursor.
  openfl::ui::Mouse::show();
}

int FlxMouse::get_pressedTimeInTicks() {
  // Pressed at tick 2000 and asked at tick 2350, this gives 350.
  return _leftButton->get_pressed() ? FlxG::game->ticks - _leftButton->justPressedTimeInTicks : 0;
}

void FlxMouse::load(const Value& graphic, double scale, int xOffset, int yOffset) {
  // Removes the old bitmap first, so that the container doesn't collect cursors and cursor_ is
  // null if no picture is found below.
  unload();
  Ref<BitmapData> picture;
  if (auto sprite = graphic.to<Ref<FlxSprite>>())
    picture = sprite->pixels;
  else if (auto bitmap = graphic.to<Ref<BitmapData>>())
    picture = bitmap;
  else if (!graphic.isNull())
    if (auto loaded = FlxG::bitmap->add(graphic)) picture = loaded->bitmap;
  if (!picture) return showCursor();  // falls back to the system's cursor
  cursor_ = make<Bitmap>(picture);
  cursor_->scaleX = cursor_->scaleY = scale;
  cursor_->x = xOffset;
  cursor_->y = yOffset;
  cursorContainer->addChild(cursor_);
  // Has to come after cursor_ is set: the setter calls showCursor(), which checks it.
  useSystemCursor = false;  // otherwise the new cursor would stay hidden
}

void FlxMouse::unload() {
  if (cursor_ && cursorContainer) cursorContainer->removeChild(cursor_);
  cursor_ = nullptr;
}

// Shows the cursor: our bitmap if there is one and "useSystemCursor" is false, else the system's cursor.
void FlxMouse::showCursor() {
  // The bitmap and the system's cursor exclude each other; with "visible" false, both are hidden.
  bool own = cursor_ && !useSystemCursor;
  if (cursorContainer) cursorContainer->visible = visible && own;
  if (visible && !own)
    openfl::ui::Mouse::show();
  else
    openfl::ui::Mouse::hide();
}

bool FlxMouse::set_visible(bool value) {
  // Writes to the stored value, since assigning to the property would go through this setter
  // again.
  visible.value = value;
  showCursor();
  return value;
}

bool FlxMouse::set_useSystemCursor(bool value) {
  useSystemCursor.value = value;
  showCursor();
  return value;
}

}  // namespace flixel::input::mouse
