// A player's input over many frames, to be played again: with the same random numbers and fixed steps the
// game takes the same course.
#pragma once

#include "flixel/system/replay/FrameRecord.h"

namespace flixel::system::replay {

class FlxReplay : public Object {
 public:
  int seed = 0;
  int frame = 0;       // the present one
  int frameCount = 0;  // up to the last input
  bool finished = false;

  virtual void create(int seed);
  virtual void load(const String& fileContents);
  virtual String save();
  virtual void recordFrame();
  virtual void playNextFrame();
  virtual void rewind();
  virtual void destroy();

 private:
  std::vector<Ref<FrameRecord>> frames_;  // only those in which something changed
  size_t marker_ = 0;
  String last_;  // what the latest of them says
};

}  // namespace flixel::system::replay
