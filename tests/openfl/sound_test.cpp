// Sounds on channels. The null device plays in real time.
#include <gtest/gtest.h>

#include "lime/app/Application.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/media/Sound.h"

namespace openfl::media {
namespace {

// The lock is declared before the application, so it is taken first and let go last. The
// destructor's one frame still runs with both in place.
struct SoundTest : testing::Test {
  World::Lock lock;
  Ref<lime::app::Application> app = make<lime::app::Application>();
  ~SoundTest() override { run(1); }
  void run(int frames) {
    setenv("VANTOR_FRAMES", std::to_string(frames).c_str(), 1);
    app->exec();
    unsetenv("VANTOR_FRAMES");
  }
  static Ref<Sound> silence(int milliseconds) {
    Ref<lime::media::AudioBuffer> buffer = make<lime::media::AudioBuffer>();
    buffer->channels = 1;
    buffer->sampleRate = 10000;
    // 10000 samples a second of two bytes on one channel make 20 bytes a millisecond: silence(150)
    // gets 3000 bytes.
    buffer->data = Bytes::alloc(milliseconds * 20);
    return Sound::fromAudioBuffer(buffer);
  }
};

TEST_F(SoundTest, PlaysToItsEnd) {
  Ref<Sound> sound = silence(150);
  EXPECT_DOUBLE_EQ(sound->get_length(), 150);
  // Starting 50 ms in leaves 100 ms, which the 30 frames below have to outlast.
  Ref<SoundChannel> channel = sound->play(50);
  ASSERT_TRUE(channel);
  EXPECT_GE(channel->get_position(), 50);
  int ended = 0;
  channel->addEventListener(events::Event::SOUND_COMPLETE, Function([&] { ++ended; }));
  Ref<SoundChannel> stopped = sound->play();
  // Ten instead of one, so that a wrong total tells which channel reported its end: a stopped one
  // must not.
  stopped->addEventListener(events::Event::SOUND_COMPLETE, Function([&] { ended += 10; }));
  stopped->stop();
  EXPECT_EQ(SoundChannel::active(), 1);
  run(30);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(SoundChannel::active(), 0);
}

TEST_F(SoundTest, NothingToPlayIsHarmless) {
  for (const Ref<Sound>& sound : {Sound::fromAudioBuffer(nullptr), make<Sound>()}) {
    EXPECT_EQ(sound->get_length(), 0);
    EXPECT_FALSE(sound->play());
  }
  EXPECT_FALSE(Sound::fromBytes(Bytes::ofString("no sound")));
}

TEST_F(SoundTest, OnlySoManyAtOnceAndAnewAfterALostDevice) {
  Ref<Sound> sound = silence(5000);
  std::vector<Ref<SoundChannel>> channels;
  // Five seconds of silence each, so that no channel ends by itself and frees a place meanwhile.
  for (int i = 0; i < Sound::kMaxChannels; ++i) channels.push_back(sound->play());
  EXPECT_TRUE(channels.back());
  EXPECT_FALSE(sound->play());
  const auto before = sound->__buffer;
  // After this the next play has to make a new buffer object, but around the same sample data.
  ++Sound::deviceChanges;
  channels.front()->stop();
  EXPECT_TRUE(sound->play());
  EXPECT_NE(sound->__buffer.get(), before.get());
  EXPECT_EQ(sound->__buffer->data.get(), before->data.get());
  for (const Ref<SoundChannel>& channel : channels) channel->stop();
}

}  // namespace
}  // namespace openfl::media
