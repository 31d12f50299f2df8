#include "flixel/FlxState.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSubState.h"
#include "flixel/system/Contain.h"

namespace flixel {

using system::contain;

// Calls the open sub-state through contain(): an error, or a sub-state opened over itself, ends only this call.
template <class Call>
static void callSubState(const Ref<FlxSubState>& open, const char* task, Call call) {
  if (const Ref<FlxSubState> held = open) contain(held, task, [&] { call(*held); });
}

void FlxState::destroy() {
  if (subStateOpened_) subStateOpened_->destroy();
  if (subStateClosed_) subStateClosed_->destroy();
  subStateOpened_ = subStateClosed_ = nullptr;
  _requestedSubState = nullptr;
  _requestSubStateReset = false;
  if (Ref<FlxSubState> open = std::move(subState)) {
    subState = nullptr;
    contain(open, "destroy", [&] { open->destroy(); });
  }
  FlxTypedGroup::destroy();
}

void FlxState::update(double elapsed) { FlxTypedGroup::update(elapsed); }

void FlxState::draw() {
  if (persistentDraw || !subState) contain(this, "draw", [&] { FlxTypedGroup::draw(); });
  callSubState(subState, "draw", [](FlxSubState& open) { open.draw(); });
}

void FlxState::tryUpdate(double elapsed) {
  // An error in this update must not prevent a sub-state from opening, closing or being updated.
  if (persistentUpdate || !subState) contain(this, "update", [&] { update(elapsed); });
  if (_requestSubStateReset) {
    _requestSubStateReset = false;
    resetSubState();
  }
  callSubState(subState, "update", [&](FlxSubState& open) { open.tryUpdate(elapsed); });
}

void FlxState::openSubState(const Ref<FlxSubState>& requested) {
  _requestSubStateReset = true;
  _requestedSubState = requested;
}

// Requests that the open sub-state closes. A sub-state that was requested in the same frame still opens: a menu entry
// may open a dialog and close the menu.
void FlxState::closeSubState() { _requestSubStateReset = true; }

void FlxState::resetSubState() {
  if (std::ranges::count(stackFrom(_requestedSubState), Ref<FlxState>(this))) {
    _requestedSubState = nullptr;
    throwError("This screen is open already, below the one that opens it");
  }
  if (Ref<FlxSubState> old = subState) {
    subState = nullptr;
    if (old->closeCallback) old->closeCallback();
    if (subStateClosed_) subStateClosed_->dispatch(old);
    if (old->_parentState.get() == this) old->_parentState = nullptr;
    if (destroySubStates && old.get() != _requestedSubState.get()) old->destroy();
  }
  const Ref<FlxSubState> requested = std::exchange(_requestedSubState, nullptr);
  // The callbacks above may have requested another sub-state. The code below opens it, so no further reset is needed.
  _requestSubStateReset = false;
  Ref<FlxSubState> opened = subState = FlxG::game->recreateIfDestroyed(requested).as<FlxSubState>();
  if (!opened) return;
  if (opened != requested) {
    opened->openCallback = requested->openCallback;
    opened->closeCallback = requested->closeCallback;
  }
  opened->_parentState = this;
  if (!opened->_created) {
    opened->_created = true;
    opened->create();
    opened->createPost();
    opened->postCreated = true;
  }
  if (opened->openCallback) opened->openCallback();
  if (subStateOpened_) subStateOpened_->dispatch(opened);
}

bool FlxState::switchTo(const Ref<FlxState>&) { return true; }

void FlxState::onFocus() {
  callSubState(subState, "onFocus", [](FlxSubState& open) { open.onFocus(); });
}

void FlxState::onFocusLost() {
  callSubState(subState, "onFocusLost", [](FlxSubState& open) { open.onFocusLost(); });
}

void FlxState::onResize(int width, int height) {
  callSubState(subState, "onResize", [&](FlxSubState& open) { open.onResize(width, height); });
}

int FlxState::get_bgColor() { return FlxG::cameras->bgColor; }
int FlxState::set_bgColor(int value) { return FlxG::cameras->bgColor = value, value; }

Ref<util::FlxTypedSignal> FlxState::get_subStateOpened() {
  if (!subStateOpened_) subStateOpened_ = make<util::FlxTypedSignal>();
  return subStateOpened_;
}

Ref<util::FlxTypedSignal> FlxState::get_subStateClosed() {
  if (!subStateClosed_) subStateClosed_ = make<util::FlxTypedSignal>();
  return subStateClosed_;
}

std::vector<Ref<FlxState>> stackFrom(Ref<FlxState> screen) {
  std::vector<Ref<FlxState>> all;
  for (; screen && !std::ranges::count(all, screen); screen = screen->subState) all.push_back(screen);
  return all;
}

void FlxSubState::construct(int bgColor) {
  FlxState::construct();
  bgColor_ = bgColor;
}

void FlxSubState::close() {
  // Closes this sub-state even if another one has been requested: the requested sub-state then replaces this sub-state.
  if (_parentState && _parentState->subState.get() == this) _parentState->closeSubState();
}

void FlxSubState::draw() {
  if (static_cast<uint32_t>(bgColor_) >> 24) {
    Array<Ref<FlxCamera>> targets = get_cameras();
    for (int i = 0; targets && i < targets.length(); ++i)
      if (Ref<FlxCamera> camera = targets[i]) camera->fill(bgColor_);
  }
  FlxState::draw();
}

void FlxSubState::destroy() {
  FlxState::destroy();
  openCallback = closeCallback = nullptr;
  _parentState = nullptr;
}

}  // namespace flixel
