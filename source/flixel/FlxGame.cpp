/*
 * Drives the game from the display list: joining the stage starts it, and ENTER_FRAME events then
 * lead to updates and a draw. A change of state is only noted in _requestedState or
 * resetRequested_; update() carries it out before it runs the state, so a state isn't destroyed in
 * the middle of its own update. Work is split into steps that mostly run inside contain(), so that
 * an error in one step doesn't keep the later ones from running. Frame times are differences
 * between readings of getTicks(), with the previous reading in _total.
 */
#include "flixel/FlxGame.h"

#include "flixel/FlxG.h"
#include "flixel/system/Contain.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/system/frontEnds/VCRFrontEnd.h"
#include "flixel/system/ui/FlxSoundTray.h"
#include "flixel/video/FlxVideo.h"
#include "lime/utils/Log.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "openfl/events/Event.h"
#include "openfl/utils/Assets.h"

namespace flixel {

using openfl::display::Sprite;
using openfl::events::Event;
using system::contain;
using system::frontEnds::BitmapFrontEnd;

void FlxGame::construct(int gameWidth, int gameHeight, const Value& initialState, int updateFramerate,
                        int drawFramerate, bool, bool startFullscreen) {
  Sprite::construct();
  getTimer = Function(&openfl::Lib::getTimer);
  _startTime = getTimer().toInt();
  initialState_ = initialState;
  startFullscreen_ = startFullscreen;
  // At least 1, because onEnterFrame() divides by it: with 0 the fixed step would be infinite and
  // no update would be due.
  this->updateFramerate = std::max(updateFramerate, 1);
  this->drawFramerate = std::max(drawFramerate, 1);
  _inputContainer = make<Sprite>();
  addChild(_inputContainer);
  soundTray = make<system::ui::FlxSoundTray>();
  addChild(soundTray);
  FlxG::init(this, gameWidth, gameHeight);
  // The rest of the setup needs the stage, which is null until the game is in the display list.
  addEventListener(Event::ADDED_TO_STAGE, Function(this, &FlxGame::create));
  addEventListener(Event::REMOVED_FROM_STAGE, Function(this, &FlxGame::onRemovedFromStage));
}

// Scripts may replace getTimer. If their function throws, the default clock is used, so that the main loop continues.
int FlxGame::getTicks() {
  // Read first as the fallback: if getTimer throws, the assignment below isn't reached and this
  // value stays.
  int now = openfl::Lib::getTimer();
  contain(this, "getTimer", [&] { now = getTimer().toInt(); });
  return now - _startTime;
}

void FlxGame::onRemovedFromStage(Event*) {
  removeEventListener(Event::ENTER_FRAME, Function(this, &FlxGame::onEnterFrame));
  // The event is sent while the game is still on the stage, so the stage can be used here.
  stage->removeEventListener(Event::ACTIVATE, Function(this, &FlxGame::onFocus));
  stage->removeEventListener(Event::DEACTIVATE, Function(this, &FlxGame::onFocusLost));
  stage->removeEventListener(Event::RESIZE, Function(this, &FlxGame::onResize));
}

void FlxGame::create(Event*) {
  if (!stage) return;
  // One missing size replaces both: with 640 x 0 on a 1280 x 720 stage, init() gets 1280 and 720.
  if (FlxG::width <= 0 || FlxG::height <= 0) FlxG::init(this, stage->stageWidth, stage->stageHeight);
  FlxG::listen();
  stage->frameRate = drawFramerate;
  if (startFullscreen_) FlxG::fullscreen = true;
  addEventListener(Event::ENTER_FRAME, Function(this, &FlxGame::onEnterFrame));
  stage->addEventListener(Event::ACTIVATE, Function(this, &FlxGame::onFocus));
  stage->addEventListener(Event::DEACTIVATE, Function(this, &FlxGame::onFocusLost));
  stage->addEventListener(Event::RESIZE, Function(this, &FlxGame::onResize));
  openfl::utils::Assets::addEventListener(Event::CHANGE, Function(FlxG::bitmap, &BitmapFrontEnd::onAssetsReload));
  measure();
  // The frame clock starts here, so the time between construction and this point isn't counted in
  // the first frame.
  _total = ticks = getTicks();
  // Only a request: the first update() opens the state. A game that returns to the stage keeps the
  // state it has.
  if (!_state) _requestedState = firstState();
}

// Called again by each reset: a class gives a new state each time, a function gives whatever it
// returns.
Ref<FlxState> FlxGame::firstState() {
  if (auto* type = objectAs<Class>(initialState_.object())) return type->create(nullptr, 0).to<Ref<FlxState>>();
  if (auto make = initialState_.to<Function>()) return make().to<Ref<FlxState>>();
  return initialState_.to<Ref<FlxState>>();
}

Ref<FlxState> FlxGame::recreate(const Ref<FlxState>& state) {
  return state->getClass()->create(nullptr, 0).to<Ref<FlxState>>();
}

Ref<FlxState> FlxGame::recreateIfDestroyed(const Ref<FlxState>& state) {
  if (!state || !state->destroyed) return state;
  lime::utils::Log::warn("This "_s + state->getClass()->name() +
                             " was destroyed when it was left, so another one opens: make a new one each time"_s,
                         "flixel.FlxGame");
  return recreate(state);
}

void FlxGame::resetGame() { resetRequested_ = true; }

// ---- Focus and window size

void FlxGame::onFocus(Event*) {
  if (!_lostFocus) return;
  _lostFocus = false;
  // Without this, the next frame would count the time since the last frame event as elapsed.
  _total = ticks = getTicks();
  contain(this, "onFocus", [&] {
    FlxG::signals->focusGained->dispatch();
    if (_state) _state->onFocus();
    FlxG::inputs->onFocus();
    FlxG::sound->onFocus();
  });
}

void FlxGame::onFocusLost(Event*) {
  if (_lostFocus) return;
  _lostFocus = true;
  contain(this, "onFocusLost", [&] {
    FlxG::signals->focusLost->dispatch();
    if (_state) _state->onFocusLost();
    FlxG::inputs->onFocusLost();
    // Without autoPause the main loop continues, so the sound does too.
    if (FlxG::autoPause) FlxG::sound->onFocusLost();
  });
}

void FlxGame::measure() {
  if (stage) FlxG::scaleMode->onMeasure(stage->stageWidth, stage->stageHeight);
  FlxG::cameras->resize();
  if (soundTray) soundTray->screenCenter();
}

void FlxGame::measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) {
  box.add(at, 0, 0, FlxG::scaleMode->gameSize->x, FlxG::scaleMode->gameSize->y);
}

void FlxGame::onResize(Event*) {
  if (stage) contain(this, "onResize", [&] { resizeGame(stage->stageWidth, stage->stageHeight); });
}

void FlxGame::resizeGame(int width, int height) {
  // Comes first, so that the state and the listeners of gameResized find the scale mode and the
  // cameras already adapted.
  measure();
  if (_state) _state->onResize(width, height);
  FlxG::signals->gameResized->dispatch(width, height);
}

// ---- Main loop

void FlxGame::onEnterFrame(Event*) {
  ticks = getTicks();
  double elapsed = (ticks - _total) / 1000.0;
  _total = ticks;
  // Gets the real time, neither clamped nor scaled, and runs before the pause check, so the
  // display still moves while the game is paused or timeScale is 0.
  if (soundTray) contain(this, "soundTray", [&] { soundTray->update(elapsed * 1000); });
  if (_lostFocus && FlxG::autoPause) return;
  const auto run = [&] {
    // The lower bound covers a replaced clock that runs backwards. A delay of 250 ms with
    // maxElapsed 0.1 and timeScale 0.5 becomes 0.05 s: the game slows down instead of leaping.
    elapsed = std::clamp(elapsed, 0.0, FlxG::maxElapsed) * FlxG::timeScale;
    if (FlxG::fixedTimestep) {
      const double step = 1.0 / updateFramerate;
      // The remainder stays in due_ for the next frame. At 60 updates per second, 0.04 s gives two
      // updates and leaves about 0.0067 s; a short frame may only draw.
      for (due_ += elapsed; due_ >= step; due_ -= step) {
        FlxG::elapsed = step;
        update();
      }
    } else {
      FlxG::elapsed = elapsed;
      update();
    }
    draw();
  };
  _state ? contain(this, "onEnterFrame", run) : run();  // without a state, errors are left to UncaughtErrorEvents
}

void FlxGame::update() {
  if (std::exchange(resetRequested_, false)) {
    FlxG::signals->preGameReset->dispatch();
    // Replaces a pending request, so a reset wins over a switch asked for in the same frame. A
    // forced state still wins over both in switchState().
    _requestedState = firstState();
    switchState();
    FlxG::signals->postGameReset->dispatch();
  } else if (_requestedState && _requestedState.get() != _state.get()) {
    switchState();
  }
  // An inactive state stops everything below, including input and sound, not just its own update.
  if (!_state || !_state->active || !_state->exists) return;
  const auto step = [this](auto work) { contain(this, "update", work); };
  // Input comes before the state, which then sees this frame's devices; cameras come after it, to
  // work with the new positions.
  step([&] { updateInput(); });
  step([] { FlxG::signals->preUpdate->dispatch(); });
  step([] { FlxG::sound->update(FlxG::elapsed); });
  step([] { FlxG::plugins->update(FlxG::elapsed); });
  // The extra Ref holds the state until the call returns, even if code inside it replaces _state.
  contain(_state, "update", [&] { Ref<FlxState>(_state)->tryUpdate(FlxG::elapsed); });
  step([] { FlxG::cameras->update(FlxG::elapsed); });
  step([] { FlxG::signals->postUpdate->dispatch(); });
}

void FlxGame::updateInput() {
  ++inputReads;
  FlxG::swipes.clear();
  // A frame supplied by the replay takes the place of the devices, which then aren't read.
  if (FlxG::vcr->playFrame()) return;
  FlxG::inputs->update();
  FlxG::vcr->recordFrame();
}

// Runs each step of the switch even if the previous step fails, because half a switch would leave the game without a
// state. Errors are caught, except while the first state opens: without that state there is no game.
void FlxGame::switchState() {
  // Fixed now, because _state is set halfway through and the later steps still need the answer.
  const bool starting = !_state;
  const Ref<FlxState> asked = _requestedState;
  const auto step = [&](Object* who, const char* task, auto work) { starting ? work() : contain(who, task, work); };
  using Signals = system::frontEnds::SignalFrontEnd;
  const auto dispatch = [&](Ref<util::FlxTypedSignal> Signals::* signal, const Value& value = {}) {
    step(this, "switchState", [&] { ((*FlxG::signals).*signal)->dispatch(value); });
  };
  const auto screen = [this] {
    return std::ranges::find(children(), FlxG::camera ? FlxG::camera->flashSprite : nullptr);
  };
  // The old main camera's sprite and all children above it, noted before reset() replaces the
  // camera. Children bg, cam, video, cursor give cam, video, cursor; without a camera the list is
  // empty.
  const std::vector<Ref<openfl::display::DisplayObject>> over(screen(), children().end());
  step(FlxG::cameras, "reset", [] { FlxG::cameras->reset(); });
  ++inputReads;
  step(FlxG::inputs, "reset", [] { FlxG::inputs->onStateSwitch(); });
  step(FlxG::sound, "destroy", [] { FlxG::sound->destroy(); });
  dispatch(&Signals::preStateSwitch);
  step(this, "switchState", [&] { _requestedState = recreateIfDestroyed(_requestedState); });
  // Marking comes before create() and clearing after it, so that bitmaps which the new state uses
  // again can survive the switch.
  step(FlxG::bitmap, "markForDestruction", [] { FlxG::bitmap->markForDestruction(); });
  if (Ref<FlxState> old = _state) step(old, "destroy", [&] { old->destroy(); });
  system::forgetFailures();
  if (!_requestedState) _requestedState = asked;  // a script has set it to null
  // Read after the handlers and the old state's destroy() have run, so they can't override it, and
  // cleared so that it counts for one switch only.
  if (const Ref<FlxState> forced = std::exchange(forcedState_, nullptr)) _requestedState = forced;
  _state = _requestedState;
  if (Ref<FlxState> state = _state) {
    if (starting) dispatch(&Signals::preGameStart);
    dispatch(&Signals::preStateCreate, state);
    step(state, "create", [&] { state->create(); });
    if (starting) dispatch(&Signals::postGameStart);
    step(FlxG::bitmap, "clearCache", [] { FlxG::bitmap->clearCache(); });
    step(state, "createPost", [&] { state->createPost(); });
    state->postCreated = true;
  }
  dispatch(&Signals::postStateSwitch);
  // Ends videos that were shown above the old state's cameras: the new camera covers them, but they would still be
  // audible. Waits for the new state's first update, which can keep a video by moving it to the front.
  FlxG::signals->postUpdate->addOnce([=, this] {
    // Ends what was above the old camera and is now below the new one. With bg, video, cam2,
    // cursor that is the video. The loop uses a copy, since ending a video may change the
    // children.
    for (const auto& child : std::vector(children().begin(), screen()))
      if (std::ranges::count(over, child)) video::FlxVideo::endAll(child);
  });
}

void FlxGame::draw() {
  // Unlike update(), this doesn't test active: a frozen state stays visible.
  if (!_state || !_state->exists || !_state->visible) return;
  const auto step = [this](auto work) { contain(this, "draw", work); };
  const auto drawPlugins = [] { FlxG::plugins->draw(); };
  step([] { FlxG::signals->preDraw->dispatch(); });
  step([] { FlxG::cameras->lock(); });
  const bool onTop = FlxG::plugins && FlxG::plugins->drawOnTop;
  if (!onTop) step(drawPlugins);
  contain(_state, "draw", [&] { Ref<FlxState>(_state)->draw(); });
  if (onTop) step(drawPlugins);
  step([] { FlxG::cameras->render(); });
  step([] { FlxG::signals->postDraw->dispatch(); });
}

}  // namespace flixel
