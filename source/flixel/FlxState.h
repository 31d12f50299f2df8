// A screen of the game: the group that the game updates and draws.
//
// A sub-state (a pause menu, a dialog) is a screen over this screen, with its own members and possibly a sub-state of
// its own. openSubState() and closeSubState() are requests, carried out after the update of this state: see
// tryUpdate().
#pragma once

#include <vector>

#include "flixel/group/FlxTypedGroup.h"

namespace flixel {

class FlxSubState;

class FlxState : public group::FlxTypedGroup {
 public:
  using Self = FlxState;
  void construct(int maxSize = 0) { FlxTypedGroup::construct(maxSize); }

  bool persistentUpdate = false;  // updated even while a sub-state is open
  bool persistentDraw = true;     // drawn even while a sub-state is open
  bool destroySubStates = true;   // destroys sub-states when they close
  bool postCreated = false;       // createPost() has returned
  PROPERTY_ACCESSORS(int, bgColor);
  Ref<FlxSubState> subState;
  Ref<FlxSubState> _requestedSubState;
  bool _requestSubStateReset = false;
  PROPERTY_READER(Ref<util::FlxTypedSignal>, subStateOpened);
  PROPERTY_READER(Ref<util::FlxTypedSignal>, subStateClosed);

  virtual void create() {}
  virtual void createPost() {}
  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  // Runs one frame: update(), unless a sub-state pauses it, then a requested change of the sub-state, then the
  // sub-state's tryUpdate().
  virtual void tryUpdate(double elapsed);
  virtual void openSubState(const Ref<FlxSubState>& subState);
  virtual void closeSubState();
  virtual void resetSubState();
  // Called before the game leaves this state. Returning false keeps the state and drops the request.
  virtual bool switchTo(const Ref<FlxState>& nextState);
  // Called after switchTo() has returned true. The state is switched when this method calls onOutroComplete, so an
  // override can show a transition first.
  virtual void startOutro(const Function& onOutroComplete) { onOutroComplete(); }
  virtual void onFocus();
  virtual void onFocusLost();
  virtual void onResize(int width, int height);

  virtual int get_bgColor();
  virtual int set_bgColor(int value);
  virtual Ref<util::FlxTypedSignal> get_subStateOpened();
  virtual Ref<util::FlxTypedSignal> get_subStateClosed();

 private:
  Ref<util::FlxTypedSignal> subStateOpened_, subStateClosed_;
};

// Returns the screen and the sub-states over it, from bottom to top. Each is listed once, because scripts can link
// sub-states in a circle.
std::vector<Ref<FlxState>> stackFrom(Ref<FlxState> screen);

}  // namespace flixel
