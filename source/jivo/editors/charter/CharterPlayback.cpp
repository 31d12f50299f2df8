// Playback. The instrumental, the shared vocals and the vocals of each strum line always play, pause and seek together.
// pausePlayback() is in EachTrack.h.
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/sound/SyncedStart.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::system::Conductor;
using flixel::FlxG;
using flixel::sound::FlxSound;
using options::Options;

bool Charter::isPlaying() const {
  const auto& music = FlxG::sound->music;
  return music && music->playing;
}

// Adds songOffset, because the getter of songPosition subtracts it, but the setter doesn't add it.
void Charter::seek(double time) { Conductor::songPosition = time + Conductor::songOffset; }

// During playback, songPosition is the time of the tracks minus 2 * songOffset. If songOffset is negative, the tracks
// start earlier than the playhead by this difference, or the playhead would jump ahead. If songOffset is positive, the
// tracks start at the playhead: a later start would skip a part of the sound. The playhead then waits or jumps back.
void Charter::_playback_play(const Value&) {
  const flixel::sound::SyncedStart together;
  if (isPlaying()) return pausePlayback();
  const double position = Conductor::songPosition, early = std::min(2 * Conductor::songOffset, 0.0);
  if (!FlxG::sound->music || position >= songLength()) return;
  eachTrack(*this, [&](const Ref<FlxSound>& track) {
    track->play();
    track->time = std::max(position + early, 0.0);
  });
}

void Charter::_playback_speed_raise(const Value&) { playBackSlider->value += 0.25; }
void Charter::_playback_speed_reset(const Value&) { playBackSlider->value = 1; }
void Charter::_playback_speed_lower(const Value&) {
  playBackSlider->value = std::max(playBackSlider->value - 0.25, 0.25);
}

void Charter::_playback_back(const Value&) { skip(-Conductor::beatsPerMeasure); }
void Charter::_playback_forward(const Value&) { skip(Conductor::beatsPerMeasure); }
void Charter::skip(double beats) {
  if (isPlaying()) return;
  // Seeks slightly past the row: a rounding error could leave the playhead in the previous row, and Paste would insert
  // there.
  constexpr double kMargin = 0.001;
  const double step = tempo.stepAt(Conductor::songPosition) + beats * tempo.stepsPerBeat(), row = std::round(step);
  seek(std::abs(step - row) < kMargin ? tempo.timeAt(row) + kMargin : tempo.timeAt(step));
}

void Charter::_song_start(const Value&) {
  if (!isPlaying()) seek(0);
}
void Charter::_song_end(const Value&) {
  if (!isPlaying()) seek(songLength());
}

void Charter::_playback_metronome(const UIContextMenuOption& option) {
  toggleSetting(Options::charterMetronomeEnabled, option);
}

static void toggleMute(const Ref<FlxSound>& track) { track->volume = track->volume > 0 ? 0 : 1; }

static void showMuted(UIContextMenuOption option, const Ref<FlxSound>& track) {
  if (option) option.set("icon"_s, track->volume > 0 ? 0 : 1);
}

void Charter::_song_muteinst(const UIContextMenuOption& option) {
  const Ref<FlxSound> music = FlxG::sound->music;
  if (!music) return;
  toggleMute(music);
  showMuted(option, music);
}

void Charter::_song_mutevoices(const UIContextMenuOption& option) {
  eachTrack(*this, [](const Ref<FlxSound>& track) {
    if (track != FlxG::sound->music) toggleMute(track);
  });
  showMuted(option, vocals);
}

void Charter::beatHit(int curBeat) {
  UIState::beatHit(curBeat);
  if (isPlaying() && Options::charterMetronomeEnabled) backend::utils::CoolUtil::replay(metronome);
}

}  // namespace jivo::editors::charter
