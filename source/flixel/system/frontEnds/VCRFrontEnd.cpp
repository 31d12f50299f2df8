/*
 * Pauses the state and runs recordings and replays of the input. Both begin by restarting or
 * switching the state with a fixed time step and the seed of the replay, and both restore the
 * earlier time step setting when they stop. During a replay, playFrame() supplies the input frame
 * by frame until the data ends, the timeout expires or a cancel key is pressed.
 */
#include "flixel/system/frontEnds/VCRFrontEnd.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/math/FlxRandom.h"

namespace flixel::system::frontEnds {

using input::keyboard::FlxKey;

void VCRFrontEnd::pause() {
  if (!paused && FlxG::state) FlxG::state->active = false;
  paused = true;
}

void VCRFrontEnd::resume() {
  if (paused && FlxG::state) FlxG::state->active = true;
  paused = false;
}

// Starts the state with a fixed time step and a known random seed, so that the replay is deterministic.
void VCRFrontEnd::begin(const Ref<FlxState>& state) {
  // Saved only if nothing is running. Otherwise this would store the fixed step that an earlier
  // begin() has set, and the user's setting would be lost. For the same reason, callers set their
  // flag after begin().
  if (!recording && !replaying) wasFixed_ = FlxG::fixedTimestep;
  FlxG::fixedTimestep = true;
  FlxG::random->initialSeed = replay_->seed;
  if (state)
    FlxG::switchState(state);
  else
    FlxG::resetState();
}

void VCRFrontEnd::startRecording(bool, const Ref<FlxState>& state) {
  stopReplay();
  replay_->create(FlxG::random->resetInitialSeed());
  begin(state);
  recording = true;
}

String VCRFrontEnd::stopRecording() {
  if (recording) FlxG::fixedTimestep = wasFixed_;
  recording = false;
  return replay_->save();
}

void VCRFrontEnd::loadReplay(const String& data, const Ref<FlxState>& state, const Array<String>& newCancelKeys,
                             double newTimeout, const Function& callback) {
  stopRecording();
  replay_->load(data);
  cancelKeys = newCancelKeys;
  timeout = remaining_ = newTimeout;
  replayCallback = callback;
  begin(state);
  replaying = true;
}

void VCRFrontEnd::reloadReplay(bool) {
  if (replay_->frameCount == 0) return;
  replay_->rewind();
  remaining_ = timeout;
  begin(nullptr);
  replaying = true;
}

void VCRFrontEnd::stopReplay() {
  if (!replaying) return;
  replaying = false;
  FlxG::fixedTimestep = wasFixed_;
  FlxG::inputs->reset();
  // The callback is cleared before it is called, so it runs once and may itself start another
  // replay with a new callback.
  if (Function callback = std::exchange(replayCallback, nullptr)) callback();
}

bool VCRFrontEnd::playFrame() {
  if (!replaying) return false;
  // Reads the real keyboard first, so that the player can cancel the replay.
  if (cancelKeys && cancelKeys.length() > 0) {
    FlxG::inputs->update();
    for (String name : cancelKeys)
      if (FlxG::keys->checkStatus(FlxKey::fromString(name), input::FlxInputState::JUST_PRESSED)) {
        stopReplay();
        // The real devices were already updated above, so the caller must not read them again in
        // this frame.
        return true;
      }
  }
  if (replay_->finished || (timeout > 0 && (remaining_ -= FlxG::elapsed) <= 0)) {
    stopReplay();
    return false;
  }
  replay_->playNextFrame();
  return true;
}

void VCRFrontEnd::recordFrame() {
  if (recording) replay_->recordFrame();
}

}  // namespace flixel::system::frontEnds
