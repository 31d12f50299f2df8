// Another sound device between two screens.
#include "jivo/backend/system/modules/AudioSwitchFix.h"

#include "flixel/Game.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/system/Main.h"
#include "lime/media/AudioBuffer.h"
#include "lime/media/AudioManager.h"
#include "lime/system/System.h"
#include "openfl/media/Sound.h"
#include "openfl/media/SoundChannel.h"

namespace jivo::backend::system::modules {
namespace {

using flixel::FlxG;
using lime::system::System;

// Plays one sound in four ways, as music, as an effect, as a paused sound and on a bare channel,
// and then lets a state switch find the audio device gone. The music has to stop, while the others
// keep their places and can go on.
class AudioSwitchTest : public flixel::GameTest {};

TEST_F(AudioSwitchTest, SoundsGoOnAndTheMusicStops) {
  lime::media::AudioManager::init();
  start(make<flixel::FlxState>());
  Ref<lime::media::AudioBuffer> buffer = make<lime::media::AudioBuffer>();
  buffer->channels = 1;
  buffer->sampleRate = 10000;
  // With one channel and two bytes a sample, 10000 samples take 20000 bytes, so this lasts 30 s
  // and no position used below runs past its end.
  buffer->data = Bytes::alloc(30 * 20000);
  Ref<openfl::media::Sound> sound = openfl::media::Sound::fromAudioBuffer(buffer);
  auto music = FlxG::sound->load(Value(sound));
  FlxG::sound->music = music;
  music->play();
  const double began = System::seconds() * 1000;
  auto effect = FlxG::sound->play(Value(sound), 1, false, nullptr, true), paused = FlxG::sound->load(Value(sound));
  effect->time = 12500;
  paused->play(false, 5000)->pause();
  Ref<openfl::media::SoundChannel> channel = sound->play(8000);

  const int changes = Main::changeID;
  AudioSwitchFix::onStateSwitch({});
  EXPECT_TRUE(music->playing) << "nothing happened";
  Main::audioDisconnected = true;
  AudioSwitchFix::onStateSwitch({});
  AudioSwitchFix::onStateSwitch({});
  // The first switch uses up the flag, so the second one must not count another change.
  EXPECT_EQ(Main::changeID, changes + 1);
  EXPECT_FALSE(music->playing);
  EXPECT_TRUE(effect->playing);
  const double passed = System::seconds() * 1000 - began;
  // The tolerance takes in half the elapsed time, so the effect may be anywhere from 12400 to
  // 12600 plus all that has passed.
  EXPECT_NEAR(effect->time, 12500 + passed / 2, passed / 2 + 100);
  EXPECT_NEAR(channel->position, 8000 + passed / 2, passed / 2 + 100);
  paused->resume();
  EXPECT_TRUE(paused->playing);
  EXPECT_NEAR(paused->time, 5000, 400);

  channel->stop();
  FlxG::sound->destroy(true);
  lime::media::AudioManager::shutdown();
}

}  // namespace
}  // namespace jivo::backend::system::modules
