// A screen of the game: the group that the game updates and draws.
//
// A sub-state lies over it (a pause menu, a dialog), with its own members and possibly a sub-state of
// its own. Opening and closing one are requests, carried out between two updates.
#pragma once

#include "flixel/group/FlxTypedGroup.h"

namespace flixel {

class FlxSubState;

class FlxState : public group::FlxTypedGroup {
 public:
  using Self = FlxState;
  void construct(int maxSize = 0) { FlxTypedGroup::construct(maxSize); }

  bool persistentUpdate = false;  // goes on updating under a sub-state
  bool persistentDraw = true;     // is drawn under it
  bool destroySubStates = true;   // one that closed is destroyed
  bool postCreated = false;       // createPost is through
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
  // One frame: the own update unless a sub-state holds it up, then a requested change of sub-state,
  // then the sub-state's frame.
  virtual void tryUpdate(double elapsed);
  virtual void openSubState(const Ref<FlxSubState>& subState);
  virtual void closeSubState();
  virtual void resetSubState();
  // Asked before the game leaves this state; false keeps it, and nobody remembers the request.
  virtual bool switchTo(const Ref<FlxState>& nextState);
  // The last thing before a switch that switchTo agreed to: a transition calls the function at its end.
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

}  // namespace flixel
