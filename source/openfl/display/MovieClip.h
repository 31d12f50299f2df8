#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::display {

// Class of the root sprite, Lib.current. There are no timelines: a MovieClip always has one frame.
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
