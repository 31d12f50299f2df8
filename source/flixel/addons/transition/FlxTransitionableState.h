// A state with a transition at its beginning and its end.
#pragma once

#include "flixel/FlxState.h"
#include "flixel/addons/transition/TransitionData.h"

namespace flixel::addons::transition {

class FlxTransitionableState : public FlxState {
 public:
  using Self = FlxTransitionableState;
  // Null means defaultTransIn or defaultTransOut.
  void construct(const Ref<TransitionData>& transIn = {}, const Ref<TransitionData>& transOut = {});

  // Read when a state is constructed, so a change affects only states constructed later.
  static inline Ref<TransitionData> defaultTransIn, defaultTransOut;
  // Skips a single transition: the flag is cleared when it is used. A state that has no such
  // transition leaves it set.
  static inline bool skipNextTransIn = false;
  static inline bool skipNextTransOut = false;

  Ref<TransitionData> transIn, transOut;
  // Set by finishTransOut(); from then on, startOutro() calls its callback at once.
  bool transOutFinished = false;
  PROPERTY_READER(bool, hasTransIn);
  PROPERTY_READER(bool, hasTransOut);

  void create() override;
  void destroy() override;
  void startOutro(const Function& onOutroComplete) override;
  virtual void transitionIn();
  virtual void transitionOut(const Function& onExit = {});
  virtual void finishTransIn();
  virtual void finishTransOut();
  bool get_hasTransIn() { return transIn && transIn->type != TransitionType::NONE; }
  bool get_hasTransOut() { return transOut && transOut->type != TransitionType::NONE; }

 private:
  Function onExit_;
  // Set by transitionOut() and not reset, so a second startOutro() doesn't start another
  // transition.
  bool exiting_ = false;
};

}  // namespace flixel::addons::transition
