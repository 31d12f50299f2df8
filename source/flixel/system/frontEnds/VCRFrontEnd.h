// FlxG.vcr: stands the game still, records what the player does, and plays it again.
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
  Function replayCallback;   // when the replay is over, or cancelled
  Array<String> cancelKeys;  // "ANY" for all; they end the replay
  double timeout = 0;        // seconds after which it ends anyhow; 0: never

  virtual void pause();
  virtual void resume();
  // Both begin with a new state: the given one, else the present one anew.
  virtual void startRecording(bool standardMode = true, const Ref<FlxState>& state = {});
  virtual String stopRecording();  // the record as text, for loadReplay
  virtual void loadReplay(const String& data, const Ref<FlxState>& state = {}, const Array<String>& cancelKeys = {},
                          double timeout = 0, const Function& callback = {});
  virtual void reloadReplay(bool standardMode = true);
  virtual void stopReplay();

  HIDDEN bool playFrame();  // false when the devices count
  HIDDEN void recordFrame();

 private:
  void begin(const Ref<FlxState>& state);
  Ref<replay::FlxReplay> replay_ = make<replay::FlxReplay>();
  double left_ = 0;
  bool wasFixed_ = false;
};

}  // namespace flixel::system::frontEnds
