#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::display {

// The kind of sprite that the root is. It has the one frame that it is showing.
class MovieClip : public Sprite {
 public:
  bool enabled = true;
  int currentFrame = 1;
  int totalFrames = 1;
  int framesLoaded = 1;
  bool isPlaying = false;

  void play() {}
  void stop() {}
};

}  // namespace openfl::display
