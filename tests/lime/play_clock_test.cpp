// What a player hears against what is told of it, for devices of all habits.
#include "lime/media/PlayClock.h"

#include <gtest/gtest.h>

#include <cmath>

namespace lime::media {
namespace {

struct Device {
  const char* what;
  double step;         // of its reports; 0: exact
  double frame;        // how often it is asked
  double late = 0;     // until it begins
  double silent = 0;   // reports nothing for so long, though it plays
  double speed = 1;    // of the song
  double drift = 0;    // of its crystal against ours, per million
  double rest = 0;     // from second 10 on it stands for so long
  double pause = 0;    // at second 20 the program is stopped for so long,
  bool stops = false;  // and the sound with it
  double minutes = 1;
};

class PlayClockTest : public testing::TestWithParam<Device> {};

TEST_P(PlayClockTest, StaysWithTheSoundAndNeverRunsBack) {
  const Device& device = GetParam();
  const double speed = device.speed * (1 + device.drift / 1e6), end = device.minutes * 60000;
  constexpr double kBegin = 5e6;  // the program runs for a while already
  PlayClock clock;
  clock.start(0, kBegin);
  double heard = 0, told = 0, before = 0, errors = 0, unsettled = 700;
  int frames = 0;
  for (double now = 0; now < end;) {
    double passed = device.frame;
    if (device.pause > 0 && now < 20000 && now + passed >= 20000) {
      passed = device.pause;
      unsettled = now + passed + 500;
    }
    now += passed;
    const bool stands =
        now < device.late || (now > 10000 && now < 10000 + device.rest) || (device.stops && passed > device.frame);
    if (!stands) heard += passed * speed;
    if (now > 10000 && now < 10000 + device.rest) unsettled = now + 500;
    double reported = device.step > 0 ? std::floor(heard / device.step + 1e-9) * device.step : heard;
    if (now < device.silent) reported = 0;
    told = clock.read(kBegin + now, reported, device.speed);
    ASSERT_GE(told, before) << "at " << now;
    before = told;
    errors += std::abs(told - heard);
    ++frames;
    if (now > unsettled) {
      ASSERT_NEAR(told, heard, 8) << "at " << now;
    }
  }
  EXPECT_LT(errors / frames, 3);
}

INSTANTIATE_TEST_SUITE_P(
    Devices, PlayClockTest,
    testing::Values(Device{"exact", 0, 16.7}, Device{"30 ms steps", 30, 16.7},
                    Device{"30 ms steps, fast game", 30, 4.2}, Device{"30 ms steps in time with the frames", 30, 10},
                    Device{"23 ms steps, slow game", 23.2, 33.3}, Device{"silent at first", 30, 16.7, 0, 500},
                    Device{"exact, silent at first", 0, 8.3, 0, 500}, Device{"late", 20, 16.7, 80},
                    Device{"double speed", 30, 16.7, 13, 0, 2}, Device{"half speed", 30, 8.3, 7, 0, 0.5},
                    Device{"half an hour", 30, 16.7, 5, 0, 1, 150, 0, 0, false, 30},
                    Device{"slow crystal", 23.2, 16.7, 5, 0, 1, -300, 0, 0, false, 5},
                    Device{"stands for a second", 30, 16.7, 0, 0, 1, 0, 1000, 0, false, 5},
                    Device{"program stopped", 30, 16.7, 0, 0, 1, 0, 0, 2000},
                    Device{"program and sound stopped", 30, 16.7, 0, 0, 1, 0, 0, 2000, true}),
    [](const auto& test) {
      std::string name;
      for (char c : std::string(test.param.what)) name += std::isalnum(static_cast<unsigned char>(c)) ? c : '_';
      return name;
    });

}  // namespace
}  // namespace lime::media
