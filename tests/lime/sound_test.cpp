/*
 * Decodes sounds and plays them through OpenAL, checking samples, lengths, time and the end of
 * playing. The first tests compare decoded bytes and need no device. SourceTest then runs each of
 * its cases twice, with the whole sound in memory and with a stream. No application loop runs
 * here, so waitFor runs the timers by hand, and a test that sleeps without it plays the part of a
 * program that hangs. Sources are disposed before AudioManager shuts down.
 */
#include <gtest/gtest.h>
#include <ogg/ogg.h>

#include <cmath>
#include <cstring>
#include <functional>
#include <thread>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/media/AudioManager.h"
#include "lime/media/AudioSource.h"
#include "lime/media/openal/AL.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "lime/system/System.h"
#include "lime/utils/Assets.h"
#include "lime/utils/Bytes.h"
#include "lime/utils/Timer.h"

using lime::_internal::backend::native::NativeAudioSource;
using lime::media::AudioBuffer;
using lime::media::AudioManager;
using lime::media::AudioSource;
using lime::media::vorbis::VorbisFile;
using lime::system::System;
using lime::utils::AssetLibrary;
using lime::utils::AssetManifest;
using lime::utils::Assets;

namespace {

constexpr const char* kTone = "tests/lime/tone.ogg";        // 1.5 s, mono, 22050 Hz
constexpr const char* kLongSweep = "tests/lime/sweep.ogg";  // 66 s, mono, 8000 Hz

// Builds a file with a "junk" chunk of one byte before the data. RIFF pads odd chunks to an even
// length, so a reader that forgets the extra byte misses "data". The overall size, byte rate and
// block size are 0, so a reader can't lean on them.
std::string wav(int kind, int channels, int bits, const std::string& samples) {
  auto little = [](int value, int bytes) {
    return std::string(reinterpret_cast<const char*>(&value), static_cast<size_t>(bytes));
  };
  std::string format =
      little(kind, 2) + little(channels, 2) + little(8000, 4) + little(0, 4) + little(0, 2) + little(bits, 2);
  std::string data = "fmt " + little(16, 4) + format + "junk" + little(1, 4) + "x" + std::string(1, '\0') + "data" +
                     little(static_cast<int>(samples.size()), 4) + samples;
  return "RIFF" + little(0, 4) + "WAVE" + data;
}

Ref<AudioBuffer> decode(const std::string& file) {
  return AudioBuffer::fromBytes(Bytes::of(std::vector<uint8_t>(file.begin(), file.end())));
}

TEST(Sound, EveryPlainWavBecomes16Bit) {
  World::Lock lock;
  using namespace std::string_literals;
  float half = 0.5f;
  // 8 bit samples are unsigned around 128: 0xC0 is 192, and (192 - 128) * 256 = 16384. From 24 and
  // 32 bits the upper two bytes stay, and the float 0.5 becomes half of 32768. Three samples in
  // two channels make one and a half frames.
  struct {
    int kind, bits;
    std::string sample;
    int value;
  } cases[] = {{1, 8, "\xC0"s, 16384},
               {1, 16, "\x34\x12"s, 0x1234},
               {1, 24, "\xFF\x34\x12"s, 0x1234},
               {1, 32, "\xFF\xFF\x34\x12"s, 0x1234},
               {3, 32, std::string(reinterpret_cast<char*>(&half), 4), 16384}};
  for (const auto& one : cases) {
    Ref<AudioBuffer> sound = decode(wav(one.kind, 2, one.bits, one.sample + one.sample + one.sample));
    ASSERT_TRUE(sound) << one.bits;
    EXPECT_EQ(sound->data->length, 4) << "half a frame at the end is dropped";
    EXPECT_EQ(sound->data->getUInt16(2), one.value) << one.bits;
  }
  EXPECT_FALSE(decode(wav(1, 0, 16, "1234")));
  EXPECT_FALSE(decode(wav(1, 6, 16, "1234")));
  EXPECT_FALSE(decode(wav(85, 2, 0, "1234")));
  EXPECT_FALSE(decode("RIFF"));
  EXPECT_FALSE(decode(""));
}

TEST(Sound, OggGivesItsLengthAndSurvivesDamage) {
  World::Lock lock;
  Ref<AudioBuffer> sound = AudioBuffer::fromFile(kTone);
  ASSERT_TRUE(sound);
  EXPECT_EQ(sound->sampleRate, 22050);
  EXPECT_EQ(sound->data->length, 33075 * 2);
  for (const char* path : {kTone, kLongSweep}) {
    Ref<Bytes> file = lime::utils::Bytes::fromFile(path);
    for (int i = 0; i < 100; i += file->length > 10000 ? 5 : 1) {
      // Even rounds keep the first i percent, odd ones the full length. Round 0 gives an empty
      // file, and the max below keeps the modulo from dividing by zero.
      Ref<Bytes> damaged = file->sub(0, i % 2 ? file->length : file->length * i / 100);
      for (int j = 0; j < i % 4; ++j) damaged->set((i * 7919 + j * 104729) % std::max(1, damaged->get_length()), i);
      AudioBuffer::fromBytes(damaged);
    }
  }
}

TEST(Sound, MusicWithDamagedTablesStaysSilentHoweverOftenItIsTried) {
  World::Lock lock;
  Ref<Bytes> file = lime::utils::Bytes::fromFile(kTone);
  file->set(183, 132);
  // Ogg pages with a wrong checksum are thrown away, so without this the damage would not get as
  // far as the decoder.
  file->setInt32(80, 0x25E9D05D);  // the checksum that fits
  Ref<VorbisFile> music = VorbisFile::fromBytes(file);
  ASSERT_TRUE(music);
  Ref<Bytes> block = Bytes::alloc(4096);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(music->read(block, 0), 0);
    EXPECT_NE(music->timeSeek(0.5), 0);
  }
}

TEST(Sound, PartsOfALongOggJoinWithoutASeam) {
  World::Lock lock;
  Ref<AudioBuffer> sound = AudioBuffer::fromFile(kLongSweep);
  Ref<Bytes> streamed = Bytes::alloc(66 * 8000 * 2);
  EXPECT_EQ(VorbisFile::fromFile(kLongSweep)->read(streamed, 0, streamed->length), streamed->length);
  EXPECT_EQ(sound->data->compare(streamed), 0);
}

// Each page of the file says when it ends. Some programs write it wrong.
Ref<Bytes> retimed(const char* path, const std::function<int64_t(int page, int64_t time)>& change) {
  Ref<Bytes> file = lime::utils::Bytes::fromFile(path);
  uint8_t* const bytes = file->data();
  size_t at = 0;
  for (int number = 0; at < file->view().size(); ++number) {
    // An Ogg page header has 27 fixed bytes, the last of which counts the lengths that follow.
    // Their sum is the size of the body, and so tells where the next page begins.
    long headerSize = 27 + bytes[at + 26], bodySize = 0;
    for (long i = 27; i < headerSize; ++i) bodySize += bytes[at + i];
    int64_t time;
    std::memcpy(&time, bytes + at + 6, 8);
    // Header pages have time 0, and -1 marks a page on which no packet ends; both stay as they
    // are.
    if (time > 0) time = change(number, time);
    std::memcpy(bytes + at + 6, &time, 8);
    ogg_page page{bytes + at, headerSize, bytes + at + headerSize, bodySize};
    // Written into the file itself, as the page points into its bytes. A changed time without a
    // new checksum would lose the page.
    ogg_page_checksum_set(&page);
    at += headerSize + bodySize;
  }
  return file;
}

TEST(Sound, WhatAnOggHoldsCountsNotTheTimesThatItTells) {
  World::Lock lock;
  const Ref<Bytes> right = AudioBuffer::fromFile(kLongSweep)->data;
  constexpr int kEarly = 3000;  // a piece cut out as it is begins with frames that belong before it
  // Two pages that are 448 frames late lose nothing. Times that are 3000 too early put the first
  // 3000 frames before the beginning, and they are dropped. Times that are 1000000 too late also
  // lose nothing, and the music still starts at 0.
  struct {
    std::function<int64_t(int, int64_t)> change;
    int without;
  } cases[] = {{[](int page, int64_t time) { return page == 3 || page == 7 ? time + 448 : time; }, 0},
               {[](int, int64_t time) { return time - kEarly; }, kEarly},
               {[](int, int64_t time) { return time + 1000000; }, 0}};
  for (const auto& [change, without] : cases) {
    const Ref<Bytes> file = retimed(kLongSweep, change), whole = right->sub(without * 2, right->length - without * 2);
    EXPECT_EQ(AudioBuffer::fromBytes(file)->data->compare(whole), 0);
    const Ref<VorbisFile> music = VorbisFile::fromBytes(file);
    EXPECT_EQ(music->pcmTotal(), whole->length / 2);
    const Ref<Bytes> block = Bytes::alloc(8000);
    // Reads from the start, then far ahead, then back. A second is 8000 frames of 2 bytes, so
    // second 41 begins at byte 656000.
    for (const int second : {0, 41, 13}) {
      if (second) music->timeSeek(second);
      EXPECT_EQ(music->timeTell(), second);
      music->read(block, 0, block->length);
      EXPECT_EQ(block->compare(whole->sub(second * 16000, block->length)), 0) << second;
    }
  }
}

TEST(Sound, MusicGoesOnWhileAScreenLoads) {
  World::Lock lock;
  AudioManager::init();
  Assets::start();
  auto list =
      AssetManifest::parse(R"({"assets": [{"path": "extensible.txt", "type": "TEXT"}], "version": 2})", "tests");
  Assets::registerLibrary("default", AssetLibrary::fromManifest(list));
  const int usual = std::exchange(NativeAudioSource::STREAM_BUFFER_SIZE, 1600);  // a tenth of a second
  auto music = make<AudioSource>(AudioBuffer::fromVorbisFile(VorbisFile::fromFile(kLongSweep)));
  music->play();
  const auto& waiting = music->__backend->bufferTimeBlocks;
  // No timers run here, only asset calls. The time of the first waiting block moves on to 0.6 only
  // if played blocks are replaced while the loading goes on.
  for (double end = System::seconds() + 20; waiting[0] < 0.6 && System::seconds() < end;) {
    Assets::getText("extensible.txt");  // and no frame for a long time
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  EXPECT_GE(waiting[0], 0.6);
  music->dispose();
  // The size is static and holds for later tests too, so it has to be put back.
  NativeAudioSource::STREAM_BUFFER_SIZE = usual;
  Assets::stop();
  AudioManager::shutdown();
}

// Sound plays in real time here too: the device is one that nobody hears.
class SourceTest : public testing::TestWithParam<bool> {
 protected:
  SourceTest() {
    AudioManager::init();
    Ref<AudioBuffer> sound =
        GetParam() ? AudioBuffer::fromVorbisFile(VorbisFile::fromFile(kTone)) : AudioBuffer::fromFile(kTone);
    source = make<AudioSource>(sound);
    source->__backend->samples -= 1;  // real sounds don't last for whole milliseconds
    source->onComplete->add([this] { ++completed; });
  }
  ~SourceTest() override {
    source->dispose();
    // Disposing has to leave no source behind in the shared list, or it would outlive the device.
    EXPECT_EQ(NativeAudioSource::initBuffers.length(), 0);
    AudioManager::shutdown();
  }
  // Other programs may keep this one from running for long: so it waits for what must come.
  template <class Condition>
  bool waitFor(Condition condition) {
    // Returns as soon as the condition holds, so the 20 s cost time only on failure. The World
    // lock is given up just for the sleep, not while timers or the condition run.
    for (double end = System::seconds() + 20; System::seconds() < end;) {
      lime::utils::Timer::runAll();
      if (condition()) return true;
      World::Unlock unlock;
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
  }
  bool waitUntil(double time) {
    return waitFor([&] { return source->currentTime >= time; });
  }
  World::Lock lock;
  Ref<AudioSource> source;
  int completed = 0;
};

TEST_P(SourceTest, TimeRunsSmoothlyWithTheDevice) {
  EXPECT_NEAR(source->length, 1500, 1);
  source->play();
  double start = System::seconds(), last = 0;
  int standing = 0, steps = 0;
  ASSERT_TRUE(waitFor([&] {
    double now = source->currentTime;
    EXPECT_GE(now, last);
    // Counts the readings that didn't move. A clock that only follows the device's coarse steps
    // would stand still in most of them.
    standing += now == last;
    ++steps;
    last = now;
    return now > 500;
  }));
  EXPECT_LT(last, (System::seconds() - start) * 1000 + 60);
  EXPECT_LT(standing, steps / 2);
  source->pause();
  double paused = source->currentTime;
  EXPECT_GE(paused, last - 60);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  EXPECT_EQ(source->currentTime, paused);
  source->play();
  EXPECT_TRUE(waitUntil(paused + 100));
}

TEST_P(SourceTest, RepeatsThenCompletesOnce) {
  source->loops = 2;
  source->play();
  source->currentTime = 1300;
  if (!GetParam()) {
    using lime::media::openal::AL;  // before anybody has counted the pass
    const auto place = [&] { return AL::getSourcei(source->__backend->handle, AL::SAMPLE_OFFSET); };
    // Polls the device without running timers, so nobody here can start the sound again. 1300 ms
    // is sample 28665; a place of 20000 or less means that the device went back to the beginning
    // by itself and is still playing.
    for (double end = System::seconds() + 20; place() > 20000 && System::seconds() < end;)
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_EQ(AL::getSourcei(source->__backend->handle, AL::SOURCE_STATE), AL::PLAYING) << "without a hole";
  }
  ASSERT_TRUE(waitFor([&] { return source->loops < 2; }));
  EXPECT_TRUE(waitUntil(200));
  EXPECT_EQ(source->loops, 1) << "the device and we don't begin again at the same moment";
  source->currentTime = 1300;
  ASSERT_TRUE(waitFor([&] { return source->loops == 0; }));
  EXPECT_EQ(completed, 0);
  EXPECT_LT(source->currentTime, 1000);
  if (GetParam()) {
    EXPECT_LT(source->__backend->bufferTimeBlocks[0], 0) << "the block in which it begins again goes on";
  }
  source->currentTime = 1200;
  // The last 300 ms take 150 ms at double speed. No loops are left, so this time the end has to
  // call onComplete.
  source->pitch = 2;
  ASSERT_TRUE(waitFor([&] { return completed > 0; }));
  EXPECT_EQ(source->currentTime, source->length);
  source->play();
  EXPECT_LT(source->currentTime, 1000) << "once more";
  EXPECT_TRUE(source->__backend->playing);
}

TEST_P(SourceTest, CountsItsPassesThoughNobodyAsksForTheTime) {
  source->pitch = 4;
  source->loops = 2;
  const double start = System::seconds();
  source->play();
  ASSERT_TRUE(waitFor([&] { return completed > 0; }));
  // Two repeats make three passes of 1.5 s, at four times the speed 1.125 s; 0.05 s of that is
  // leeway.
  EXPECT_GT(System::seconds() - start, 3 * 1.5 / 4 - 0.05);
  EXPECT_EQ(source->loops, 0);
}

TEST_P(SourceTest, EndsAlsoWhenItWasPausedInItsLastMoment) {
  // Nothing is left to play from here, yet play has to lead to onComplete, or whoever waits for
  // the end would wait forever.
  source->currentTime = source->length;
  source->play();
  EXPECT_TRUE(waitFor([&] { return completed == 1; }));
}

TEST_P(SourceTest, OfNoLengthNeverBegins) {
  source->length = 0;
  source->play();
  EXPECT_FALSE(source->__backend->playing);
}

TEST_P(SourceTest, BeginsAgainWhenItHearsTooLateThatItRepeats) {
  using lime::media::openal::AL;
  source->play();
  source->currentTime = 1400;
  // Only 100 ms are left and no timers run, so the device has run out before loops is set. The
  // source then has to start again instead of completing.
  std::this_thread::sleep_for(std::chrono::milliseconds(300));  // a screen loads
  source->loops = 1;
  EXPECT_TRUE(waitFor([&] { return source->currentTime < 1000; }));
  EXPECT_TRUE(waitUntil(100));
  EXPECT_EQ(AL::getSourcei(source->__backend->handle, AL::SOURCE_STATE), AL::PLAYING);
  EXPECT_EQ(completed, 0);
}

TEST_P(SourceTest, SeeksAndEndsWhereItIsTold) {
  source->currentTime = 700;
  EXPECT_EQ(source->currentTime, 700);
  source->play();
  EXPECT_TRUE(waitUntil(730));
  double start = System::seconds();
  // The end moves to 900 while the sound is past 730, so the source has to stop before the data
  // does.
  source->length = 900;
  ASSERT_TRUE(waitFor([&] { return completed == 1; }));
  EXPECT_LT(System::seconds() - start, 5);
  source->length = 1500;
  source->play();
  // The time is held at the length and playing stops, but completed stays at 1. A later seek back
  // to 700 has to work again.
  source->currentTime = 5000;  // past the end: over, but nothing was played to its end
  EXPECT_EQ(source->currentTime, source->length);
  EXPECT_FALSE(source->__backend->playing);
  EXPECT_EQ(completed, 1);
  source->currentTime = 700;
  EXPECT_EQ(source->currentTime, 700);
  source->play();
  EXPECT_GE(source->currentTime, 600);
}

TEST_P(SourceTest, GoesOnWithAnotherDevice) {
  source->gain = 0.5;
  source->play();
  ASSERT_TRUE(waitUntil(100));
  AudioManager::shutdown();
  AudioManager::init();
  // The old device took its sources with it, so the time and gain have to be carried over to a new
  // one.
  source->__backend->reopen();
  double moved = source->currentTime;
  EXPECT_GE(moved, 100);
  EXPECT_EQ(source->gain, 0.5);
  ASSERT_TRUE(waitUntil(moved + 100));
  source->pause();  // now only the device tells the time
  EXPECT_GT(source->currentTime, moved + 40);
}

TEST_P(SourceTest, TracksStartOnTheSameSample) {
  using lime::media::openal::AL;
  Ref<AudioSource> vocals = make<AudioSource>(AudioBuffer::fromFile(kTone));
  for (int i = 0; i < 20; ++i) {
    {
      // Sources that are played while this lives begin together when it ends, so the 3 ms between
      // the two calls must not show.
      AL::SyncedStart together;
      source->play();
      std::this_thread::sleep_for(std::chrono::milliseconds(3));  // loading takes its time
      vocals->play();
    }
    auto place = [](const Ref<AudioSource>& of) { return AL::getSourcei(of->__backend->handle, AL::SAMPLE_OFFSET); };
    EXPECT_TRUE(waitFor([&] {
      // The device may move on between two queries. Reading vocals before and after source, and
      // getting the same place twice, shows that it didn't, so the two can be compared.
      int before = place(vocals), at = place(source);
      return before > 0 && before == place(vocals) && at == before;
    }));
    source->stop();
    vocals->stop();
  }
  vocals->dispose();
}

INSTANTIATE_TEST_SUITE_P(StaticAndStream, SourceTest, testing::Bool());

}  // namespace
