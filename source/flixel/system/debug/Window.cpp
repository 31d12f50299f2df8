/*
 * Draws debug windows and tooltips and handles their mouse input. A press on a window decides
 * between closing, resizing and dragging; the last two add move and release listeners to the
 * stage, which stay until the button is released or the window is destroyed. Size changes pass
 * through resize(), which applies the limits, redraws the frame and then calls updateSize(). The
 * tooltip overlay listens to its targets and looks up the text by the target that reports the
 * mouse.
 */
#include "flixel/system/debug/Window.h"

#include "openfl/display/Stage.h"
#include "openfl/events/MouseEvent.h"
#include "openfl/text/TextField.h"

namespace flixel::system::debug {

using openfl::events::MouseEvent;
using openfl::geom::Rectangle;
using openfl::text::TextField;
using openfl::text::TextFormat;

static Ref<TextField> label(int size) {
  auto field = make<TextField>();
  field->autoSize = openfl::text::TextFieldAutoSize::LEFT;
  field->selectable = false;
  // Lets mouse events pass through the text to what lies behind it, such as the title bar.
  field->mouseEnabled = false;
  field->defaultTextFormat = make<TextFormat>(String(), size, 0xffffff);
  return field;
}

void Window::construct(const String& title, double width, double height, bool resizable, const Ref<Rectangle>& bounds,
                       bool closable) {
  Sprite::construct();
  resizable_ = resizable;
  closable_ = closable;
  bounds_ = bounds;
  title_ = label(10);
  title_->text = title;
  title_->y = -2;
  addChild(title_);
  resize(width, height);
  addEventListener(MouseEvent::MOUSE_DOWN, Function(this, &Window::press));
}

void Window::draw() {
  auto pen = graphics.get();
  pen->clear();
  pen->beginFill(0x101018, 0.8);
  pen->drawRect(0, 0, width_, height_);
  pen->endFill();
  pen->beginFill(0x404858, 0.9);
  pen->drawRect(0, 0, width_, HEADER_HEIGHT);
  if (closable_) pen->drawRect(width_ - 11, 4, 7, 7);
  if (resizable_) pen->drawRect(width_ - 6, height_ - 6, 6, 6);
  pen->endFill();
}

// The minimum size wins over the bounds: with minWidth 50 and bounds 40 wide, the window is 50
// wide.
void Window::resize(double width, double height) {
  width_ = std::max(width, minWidth);
  height_ = std::max(height, minHeight);
  if (bounds_) {
    width_ = std::min(width_, std::max(bounds_->width, minWidth));
    height_ = std::min(height_, std::max(bounds_->height, minHeight));
  }
  draw();
  updateSize();
}

void Window::reposition(double newX, double newY) {
  if (bounds_) {
    // The left and top limits are applied last, so a window larger than its bounds keeps its title
    // bar's start inside them.
    newX = std::max(std::min(newX, bounds_->x + bounds_->width - width_), bounds_->x);
    newY = std::max(std::min(newY, bounds_->y + bounds_->height - height_), bounds_->y);
  }
  x = newX;
  y = newY;
}

void Window::updateBounds(const Ref<Rectangle>& bounds) {
  bounds_ = bounds;
  // Resizing comes first because reposition() calculates with the new size.
  resize(width_, height_);
  reposition(x, y);
}

void Window::putOnTop() {
  // Adding a child again moves it to the end of the display list, in front of its siblings.
  if (parent) parent->addChild(this);
}

void Window::press(MouseEvent* event) {
  const double atX = event->localX, atY = event->localY;
  // The area that closes the window is the last 15 pixels of the title bar, larger than the drawn
  // square.
  if (closable_ && atX >= width_ - HEADER_HEIGHT && atY < HEADER_HEIGHT) return close();
  sizing_ = resizable_ && atX >= width_ - 6 && atY >= height_ - 6;
  dragging_ = !sizing_ && atY < HEADER_HEIGHT;
  fromX_ = event->stageX;
  fromY_ = event->stageY;
  putOnTop();
  if (!stage || (!sizing_ && !dragging_)) return;
  // Listens on the stage, because the mouse can leave the window during a drag.
  stage->addEventListener(MouseEvent::MOUSE_MOVE, Function(this, &Window::move));
  stage->addEventListener(MouseEvent::MOUSE_UP, Function(this, &Window::release));
}

void Window::move(MouseEvent* event) {
  const double dx = event->stageX - fromX_, dy = event->stageY - fromY_;
  // Each event moves by the distance since the previous one, so the reference point has to
  // advance.
  fromX_ = event->stageX;
  fromY_ = event->stageY;
  if (sizing_) resize(width_ + dx, height_ + dy);
  if (dragging_) reposition(x + dx, y + dy);
}

void Window::release(MouseEvent*) {
  if (!stage) return;
  stage->removeEventListener(MouseEvent::MOUSE_MOVE, Function(this, &Window::move));
  stage->removeEventListener(MouseEvent::MOUSE_UP, Function(this, &Window::release));
}

void Window::destroy() {
  // Must precede removeChild(): off the display list, stage is null and release() couldn't remove
  // the stage listeners.
  release(nullptr);
  if (parent) parent->removeChild(this);
}

void TooltipOverlay::construct() {
  Sprite::construct();
  // Without this the overlay could take the mouse from its target and hide itself.
  mouseEnabled = mouseChildren = false;
  visible = false;
  text_ = label(10);
  text_->background = true;
  text_->backgroundColor = 0x101018;
  addChild(text_);
}

void TooltipOverlay::add(const Ref<openfl::display::Sprite>& target, const String& text) {
  // Adding a target again replaces its text instead of leaving two entries.
  remove(target);
  target->addEventListener(MouseEvent::MOUSE_MOVE, Function(this, &TooltipOverlay::move));
  target->addEventListener(MouseEvent::MOUSE_OUT, Function(this, &TooltipOverlay::hide));
  tips_.push_back({target, text});
}

void TooltipOverlay::remove(const Ref<openfl::display::Sprite>& target) {
  if (std::erase_if(tips_, [&](const Tip& tip) { return tip.target == target; }) == 0) return;
  target->removeEventListener(MouseEvent::MOUSE_MOVE, Function(this, &TooltipOverlay::move));
  target->removeEventListener(MouseEvent::MOUSE_OUT, Function(this, &TooltipOverlay::hide));
}

void TooltipOverlay::move(MouseEvent* event) {
  // currentTarget is the object that has the listener, even if the mouse is over one of its
  // children.
  for (const Tip& tip : tips_)
    if (tip.target.get() == event->currentTarget.get()) return show(tip.text, event->stageX, event->stageY);
}

void TooltipOverlay::show(const String& text, double atX, double atY) {
  text_->text = text;
  x = atX + 12;
  y = atY + 12;
  visible = true;
}

}  // namespace flixel::system::debug
