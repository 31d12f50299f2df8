// The curtain between two screens. With a next state it comes down over the screen and asks for the
// switch; without one it goes up from a new screen. It has its own camera, through which it slides.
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

  bool nextFrameSkip = false;  // Shift was held: the end comes with the next frame
  Ref<flixel::tweens::FlxTween> transitionTween;
  Ref<flixel::FlxCamera> transitionCamera;
  Ref<flixel::FlxState> newState;
  Ref<flixel::FlxSprite> blackSpr;
  Ref<JivoSprite> transitionSprite;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  virtual void finish();
  // Whether the game is on its way to another screen, or about to go: nobody refused.
  HIDDEN static bool isLeaving();
  HIDDEN static bool isSwitchPending();  // the next frame begins with another state
  HIDDEN bool resumesParentUpdate =
      false;  // the screen updated under its sub-states before, and does again if it stays
};

}  // namespace jivo::backend
