// Transition between two screens. With a newState it covers the old screen, then requests the switch; without one it
// reveals the new screen. It moves by scrolling a camera of its own.
#pragma once

#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/MusicBeatSubstate.h"

namespace flixel::tweens {
class FlxTween;
}

namespace jivo::backend {

class MusicBeatTransition : public MusicBeatSubstate {
 public:
  using Self = MusicBeatTransition;
  void construct(const Ref<flixel::FlxState>& newState = nullptr);

  bool nextFrameSkip = false;  // Shift was held: the transition ends in the next frame
  Ref<flixel::tweens::FlxTween> transitionTween;
  Ref<flixel::FlxCamera> transitionCamera;
  Ref<flixel::FlxState> newState;
  Ref<flixel::FlxSprite> blackSpr;
  Ref<JivoSprite> transitionSprite;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  virtual void finish();
  // Whether a switch to another screen is pending, or its transition is open or requested. False after a veto.
  HIDDEN static bool isLeaving();
  HIDDEN static bool isSwitchPending();  // the next frame begins with another state
  // Whether the parent screen's persistentUpdate was true before the transition: restored if the switch is vetoed.
  HIDDEN bool resumesParentUpdate = false;
};

}  // namespace jivo::backend
