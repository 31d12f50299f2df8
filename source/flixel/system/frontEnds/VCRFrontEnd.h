// FlxG.vcr: pauses the game, records the player's input, and replays it.
#pragma once

#include "flixel/system/replay/FlxReplay.h"

namespace flixel {
class FlxState;
}

namespace flixel::system::frontEnds {

class VCRFrontEnd : public Object {
 public:
  bool paused = false;
  bool recording = false;
  bool replaying = false;
  Function replayCallback;   // called when the replay ends or is cancelled
  Array<String> cancelKeys;  // names of the keys that end the replay; "ANY" for all
  double timeout = 0;        // maximum duration of the replay in seconds; 0: no limit

  virtual void pause();
  virtual void resume();
  // startRecording() and loadReplay() switch to "state", or restart the current state if it is null.
  virtual void startRecording(bool standardMode = true, const Ref<FlxState>& state = {});
  virtual String stopRecording();  // returns the recording as text, for loadReplay()
  virtual void loadReplay(const String& data, const Ref<FlxState>& state = {}, const Array<String>& cancelKeys = {},
                          double timeout = 0, const Function& callback = {});
  virtual void reloadReplay(bool standardMode = true);
  virtual void stopReplay();

  HIDDEN bool playFrame();  // replays the input of one frame; false if the real input devices must be read
  HIDDEN void recordFrame();

 private:
  void begin(const Ref<FlxState>& state);
  Ref<replay::FlxReplay> replay_ = make<replay::FlxReplay>();
  double remaining_ = 0;
  bool wasFixed_ = false;
};

}  // namespace flixel::system::frontEnds
