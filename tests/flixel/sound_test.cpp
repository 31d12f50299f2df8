/*
 * Plays generated sounds and checks their place, volume, end and survival across states. The tests
 * share FlxG::sound, which the fixture empties by force at the end of each test. Where a sound has
 * to reach its end, run() lets the application loop pass real time; fades and switches need just
 * the simulated frames of GameTest. Volumes are read at the sound's channel, where the factors of
 * sound, group and front end have been multiplied.
 */
#include "openfl/media/Sound.h"
#include "flixel/Game.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxTween.h"
#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/app/Application.h"
#include "lime/media/AudioBuffer.h"
#include "lime/media/AudioSource.h"
#include "openfl/media/SoundChannel.h"
#include "openfl/media/SoundTransform.h"
#include "openfl/utils/AssetCache.h"
#include "openfl/utils/Assets.h"

namespace flixel {
namespace {

using openfl::media::Sound;
using sound::FlxSound;
using sound::FlxSoundGroup;

// Makes a mono sound of two bytes a sample at 10000 samples a second. beep(2) allocates 20000 * 2
// = 40000 bytes and reports a length of 2000 ms.
Value beep(double seconds) {
  Ref<lime::media::AudioBuffer> buffer = make<lime::media::AudioBuffer>();
  buffer->channels = 1;
  buffer->sampleRate = 10000;
  buffer->data = Bytes::alloc(static_cast<int>(seconds * 10000) * 2);
  return Value(Sound::fromAudioBuffer(buffer));
}

struct SoundTest : GameTest {
  SoundTest() {
    if (!openfl::utils::Assets::cache) openfl::utils::Assets::cache = make<openfl::utils::AssetCache>();
    start(make<FlxState>());
  }
  ~SoundTest() override {
    // True also destroys sounds marked persist, which would otherwise reach the next test.
    FlxG::sound->destroy(true);
    lime::app::Application::current = nullptr;  // others bring their own
  }
  // Sounds play in real time.
  void run(int frames) {
    // The frame count travels to exec() through the environment and is removed afterwards, so that
    // a later loop doesn't inherit it.
    setenv("VANTOR_FRAMES", std::to_string(frames).c_str(), 1);
    program->exec();
    unsetenv("VANTOR_FRAMES");
  }
  // As a member this is made before the constructor's body, so the application exists when start()
  // opens the first state.
  Ref<lime::app::Application> program = make<lime::app::Application>();
};

TEST_F(SoundTest, WithoutDataEverythingIsHarmless) {
  auto empty = make<FlxSound>();
  empty->play()->pause()->resume()->stop();
  empty->time = 500;
  empty->fadeIn(1)->fadeOut(1);
  EXPECT_EQ(empty->length, 0);
  EXPECT_FALSE(empty->playing);
  auto missing = FlxG::sound->load("assets/sounds/none.ogg");
  // A missing file still yields a sound object, so callers can chain calls on it without asking
  // first. The calls below have no result to check; they must merely return.
  ASSERT_TRUE(missing);
  EXPECT_FALSE(missing->play()->playing);
  FlxG::sound->playMusic("assets/music/none.ogg");
  FlxG::sound->play("assets/sounds/none.ogg");
  FlxG::sound->destroySound(nullptr);
}

TEST_F(SoundTest, PauseKeepsThePlace) {
  auto sound = FlxG::sound->load(beep(2));
  EXPECT_DOUBLE_EQ(sound->length, 2000);
  sound->play(false, 500);
  EXPECT_TRUE(sound->playing);
  // Playback goes on between the calls, hence the tolerance of 50 ms here and below.
  EXPECT_NEAR(sound->time, 500, 50);
  sound->time = 1000;
  EXPECT_NEAR(sound->time, 1000, 50);
  sound->pause();
  double paused = sound->time;
  EXPECT_FALSE(sound->playing);
  sound->play(false, 100);  // goes on where it stood
  EXPECT_NEAR(sound->time, paused, 50);
  sound->pause();
  // Moving a paused sound changes the place where the next play() begins.
  sound->time = 250;
  sound->play();
  EXPECT_NEAR(sound->time, 250, 50);
  sound->stop();
  EXPECT_EQ(sound->time, 0);
  // Forced, play() does take the given start, unlike the resumed sound above that ignored 100.
  sound->play(true, 300);
  EXPECT_NEAR(sound->time, 300, 50);
}

TEST_F(SoundTest, TheEndIsTold) {
  std::string ends;
  auto once = FlxG::sound->play(beep(0.1), 1, false, {}, true, [&] { ends += 'o'; });
  auto again = FlxG::sound->play(beep(0.15), 1, true, {}, true, [&] { ends += 'l'; });
  auto kept = FlxG::sound->load(beep(0.1));
  // Starts itself again from within its own end, so whatever the sound tidies up on ending must
  // not undo the new play().
  kept->onComplete = [&] { kept->play(); };
  kept->play();
  run(24);
  // The short one ends at 0.1 s and the loop comes round at 0.15 and 0.3 s. Further rounds may
  // follow, so three letters are compared.
  EXPECT_EQ(ends.substr(0, 3), "oll");
  EXPECT_FALSE(once->exists);  // gone from the list too
  EXPECT_TRUE(again->playing);
  EXPECT_TRUE(kept->playing);
  EXPECT_EQ(FlxG::sound->list->length, 2);
}

TEST_F(SoundTest, VolumesMultiply) {
  auto group = make<FlxSoundGroup>(0.5);
  auto sound = FlxG::sound->load(beep(1), 0.5, false, group);
  FlxG::sound->volume = 0.5;
  sound->play();
  // Own volume, group and front end are 0.5 each: 0.5 * 0.5 * 0.5 = 0.125.
  EXPECT_DOUBLE_EQ(sound->_channel->soundTransform->volume, 0.125);
  FlxG::sound->muted = true;
  EXPECT_DOUBLE_EQ(sound->_channel->soundTransform->volume, 0);
  FlxG::sound->muted = false;
  group->volume = 1;
  FlxG::sound->volume = 1;
  EXPECT_DOUBLE_EQ(sound->_channel->soundTransform->volume, 0.5);
  sound->fadeIn(1, 0, 0.8);
  auto first = sound->fadeTween;
  sound->fadeIn(1, 0, 0.6);  // replaces the other
  EXPECT_FALSE(first->active);
  // Eleven frames make 1.1 s for a fade of 1 s, so the end is surely passed and the value is
  // exactly the target.
  for (int i = 0; i < 11; ++i) frame(100);
  EXPECT_DOUBLE_EQ(sound->volume, 0.6);
  EXPECT_FALSE(sound->fadeTween);
  // A fadeIn down to 0 leaves the sound running, while the fadeOut below stops it at the same
  // volume.
  sound->fadeIn(0.1, 0.6, 0);
  frame(100);
  EXPECT_TRUE(sound->playing) << "it may get louder again";
  sound->fadeOut(0.1);
  frame(100);
  EXPECT_FALSE(sound->playing) << "nobody hears it any more";
  FlxG::sound->defaultMusicGroup->add(sound);
  EXPECT_EQ(group->sounds.length(), 0);
}

TEST_F(SoundTest, SwitchesKeepWhatPersists) {
  FlxG::sound->playMusic(beep(5));
  auto music = FlxG::sound->music.value, kept = FlxG::sound->play(beep(5)), gone = FlxG::sound->play(beep(5));
  music->persist = kept->persist = true;
  // The music is held apart and doesn't count in the list.
  EXPECT_EQ(FlxG::sound->list->length, 2);
  start(make<FlxState>());
  EXPECT_TRUE(music->playing);
  EXPECT_TRUE(kept->playing);
  EXPECT_FALSE(gone->playing);
  EXPECT_EQ(FlxG::sound->list->length, 1);
  // The former music stops although it persists, and the new one leaves the list, so that it isn't
  // held in both places.
  FlxG::sound->music = kept;  // a sound becomes the music
  EXPECT_FALSE(music->playing);
  EXPECT_EQ(FlxG::sound->list->length, 0);
  EXPECT_TRUE(kept->playing);
  kept->destroy();
  EXPECT_FALSE(FlxG::sound->music);
  FlxG::sound->playMusic(beep(5));
  stage->activate(false);
  EXPECT_FALSE(FlxG::sound->music->playing);
  stage->activate(true);
  EXPECT_TRUE(FlxG::sound->music->playing);
}

TEST_F(SoundTest, APauseOfAllEndsForAll) {
  FlxG::sound->playMusic(beep(5));
  Ref<FlxSound> sound = FlxG::sound->play(beep(5)), silent = FlxG::sound->load(beep(5));
  FlxG::sound->pause();
  for (const Ref<FlxSound>& one : {FlxG::sound->music.value, sound}) EXPECT_FALSE(one->playing);
  FlxG::sound->resume();
  for (const Ref<FlxSound>& one : {FlxG::sound->music.value, sound}) {
    EXPECT_TRUE(one->playing);
    EXPECT_DOUBLE_EQ(one->_channel->soundTransform->volume, 1);
    // Looks down to the native source, as the sound's own flag could say playing while the source
    // stood still.
    EXPECT_TRUE(one->_channel->__source->__backend->playing);
  }
  EXPECT_FALSE(silent->playing) << "it didn't play before";
}

}  // namespace
}  // namespace flixel
