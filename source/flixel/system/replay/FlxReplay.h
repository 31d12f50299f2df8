// Recording of a player's input. When it is replayed with the same random seed and a fixed time step, the game runs in
// exactly the same way.
#pragma once

#include "flixel/system/replay/FrameRecord.h"

namespace flixel::system::replay {

class FlxReplay : public Object {
 public:
  int seed = 0;
  int frame = 0;       // index of the current frame
  int frameCount = 0;  // number of frames up to the last change of the input
  bool finished = false;

  virtual void create(int seed);
  virtual void load(const String& fileContents);
  virtual String save();
  virtual void recordFrame();
  virtual void playNextFrame();
  virtual void rewind();
  virtual void destroy();

 private:
  std::vector<Ref<FrameRecord>> frames_;  // only the frames in which the input changed
  size_t marker_ = 0;
  String last_;  // text of the last record without its frame number, to detect changes of the input
};

}  // namespace flixel::system::replay
