// The game's object in the display list: runs the main loop and switches states.
//
// Its children, from back to front: the cameras and other objects below the mouse cursor (FlxG::addChildBelowMouse),
// the cursor, the volume display.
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
  // "initialState" is a class, or a function that returns the state. If gameWidth or gameHeight is 0, the game gets the
  // window's size.
  void construct(int gameWidth = 0, int gameHeight = 0, const Value& initialState = {}, int updateFramerate = 60,
                 int drawFramerate = 60, bool skipSplash = false, bool startFullscreen = false);

  // Clock in milliseconds, which scripts may replace. The new clock must have the same zero point, or "ticks" would
  // jump: "ticks" is the time since _startTime, which is read only once.
  Function getTimer;
  int _startTime = 0;
  int ticks = 0;   // start of this frame, in milliseconds since the game was created
  int _total = 0;  // "ticks" of the previous frame
  Ref<FlxState> _state;
  Ref<FlxState> _requestedState;
  Ref<openfl::display::Sprite> _inputContainer;  // contains the mouse cursor; the cameras are below it
  Ref<system::ui::FlxSoundTray> soundTray;       // volume display; may be null
  bool _lostFocus = false;

  virtual void create(openfl::events::Event* event = nullptr);
  virtual void onFocus(openfl::events::Event* event = nullptr);
  virtual void onFocusLost(openfl::events::Event* event = nullptr);
  // Adapts the game to the window's current size; "event" isn't used.
  virtual void onResize(openfl::events::Event* event = nullptr);
  virtual void resizeGame(int width, int height);
  virtual void onEnterFrame(openfl::events::Event* event = nullptr);
  // Switches to the requested state.
  virtual void switchState();
  virtual void resetGame();  // opens the initial state again, at the next frame
  virtual void update();
  virtual void updateInput();
  virtual void draw();
  int getTicks();
  // Incremented whenever the input devices are read or reset, so a new value means a new frame. "ticks" can't be used
  // for this, because two short frames may have the same value.
  HIDDEN int inputReads = 0;
  // Filters for the whole game, including the mouse cursor.
  virtual void setFilters(const Array<Ref<openfl::filters::BitmapFilter>>& newFilters) { filters = newFilters; }

  // Creates a new state of the same class.
  HIDDEN virtual Ref<FlxState> recreate(const Ref<FlxState>& state);
  // Returns the state or, if it was destroyed, a new state of the same class.
  HIDDEN Ref<FlxState> recreateIfDestroyed(const Ref<FlxState>& state);
  // Switches to this state at the next frame. Scripts can't request another state instead, not even in the current
  // state's destroy().
  HIDDEN void forceState(const Ref<FlxState>& state) { _requestedState = forcedState_ = state; }
  HIDDEN void measure();
  // Adds only the area of the cameras to the bounding box, because the game's filters apply to the bounding box: the
  // hidden volume display, which is outside of the screen, would enlarge it.
  HIDDEN void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override;
  HIDDEN int updateFramerate = 60;
  HIDDEN int drawFramerate = 60;

 private:
  void onRemovedFromStage(openfl::events::Event* event = nullptr);
  Ref<FlxState> firstState();
  Value initialState_;
  Ref<FlxState> forcedState_;
  bool startFullscreen_ = false, resetRequested_ = false;
  double due_ = 0;  // accumulator of the fixed time steps, in seconds
};

}  // namespace flixel
