// The game on the stage: its loop, and the switch from state to state.
//
// It stands in the display list like anything else. Below it are the cameras in their order, then what
// was put above them, then the mouse cursor.
#pragma once

#include "flixel/FlxState.h"
#include "openfl/display/Sprite.h"

namespace openfl::events {
class Event;
}

namespace flixel::system::ui {
class FlxSoundTray;
}

namespace flixel {

class FlxGame : public openfl::display::Sprite {
 public:
  using Self = FlxGame;
  // "initialState" is a class or a function that makes the state. Sizes of 0 are the window's.
  void construct(int gameWidth = 0, int gameHeight = 0, const Value& initialState = {}, int updateFramerate = 60,
                 int drawFramerate = 60, bool skipSplash = false, bool startFullscreen = false);

  // Milliseconds; replaceable, but all ticks must come from the same clock.
  Function getTimer;
  int _startTime = 0;
  int ticks = 0;   // of this frame, since the game was made
  int _total = 0;  // up to where time was handed out
  Ref<FlxState> _state;
  Ref<FlxState> _requestedState;
  Ref<openfl::display::Sprite> _inputContainer;  // cameras lie below it, the mouse cursor above
  Ref<system::ui::FlxSoundTray> soundTray;       // null: none
  bool _lostFocus = false;

  virtual void create(openfl::events::Event* event = nullptr);
  virtual void onFocus(openfl::events::Event* event = nullptr);
  virtual void onFocusLost(openfl::events::Event* event = nullptr);
  // Null: measure the window.
  virtual void onResize(openfl::events::Event* event = nullptr);
  virtual void resizeGame(int width, int height);
  virtual void onEnterFrame(openfl::events::Event* event = nullptr);
  // Carries out a requested switch.
  virtual void switchState();
  virtual void resetGame();  // at the next frame, to the first state
  virtual void update();
  virtual void updateInput();
  virtual void draw();
  int getTicks();
  // Grows whenever the input devices are read or reset. Unlike "ticks", it differs between any two frames.
  HIDDEN int inputReads = 0;
  // On the whole game, mouse cursor included.
  virtual void setFilters(const Array<Ref<openfl::filters::BitmapFilter>>& newFilters) { filters = newFilters; }

  // Another state of the same class.
  HIDDEN virtual Ref<FlxState> recreate(const Ref<FlxState>& state);
  // What is to be opened: this one or, when it has had its time, another one.
  HIDDEN Ref<FlxState> recreateIfDestroyed(const Ref<FlxState>& state);
  // Switches to this state at the next frame. Scripts can't replace it, not even while the current one is destroyed.
  HIDDEN void insistOn(const Ref<FlxState>& state) { _requestedState = insisted_ = state; }
  HIDDEN void measure();
  // What the cameras fill, for filters too: the volume display waits above it.
  HIDDEN void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override;
  HIDDEN int updateFramerate = 60;
  HIDDEN int drawFramerate = 60;

 private:
  void leave(openfl::events::Event* event = nullptr);
  Ref<FlxState> firstState();
  Value initialState_;
  Ref<FlxState> insisted_;
  bool startFullscreen_ = false, resetRequested_ = false;
  double due_ = 0;  // seconds that fixed steps haven't used yet
};

}  // namespace flixel
