// Half a minute of the song that the game ships, in the real program, against a clock that knows nothing of sound.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "jivo/Game.h"

namespace {

TEST(SongTime, NotesFollowTheMusicThroughASongAndAStop) {
  Game game;
  game.screen = "jivo.game.PlayState";
  game.write("mods/M/songs/tutorial/scripts/watch.hx", R"(
    import lime.system.System;
    import lime.utils.Timer;
    var began = 0.0;
    canDie = canDadDie = false;
    function postCreate() FlxG.camera.visible = camHUD.visible = false;
    function onSongStart() began = Timer.stamp();
    function update(elapsed) {
      if (began == 0) return;
      var time = Timer.stamp() - began;
      trace(time * 1000 + " " + Conductor.songPosition);
      if (time > 31) System.exit(0);
    })");
  // Somewhere in the song the whole program is stopped for two seconds.
  game.write("run", "(sleep 14; kill -STOP $$; sleep 2; kill -CONT $$) > /dev/null 2>&1 &\nexec " + game.program +
                        " \"$@\"\n");
  game.program = "sh run";
  game.run("-mod M -nocolor", 10000);
  EXPECT_EQ(game.exitCode, 0);
  struct Look {
    double time, position;
  };
  std::vector<Look> looks;
  Look before{0, -1e9};
  double stopped = 0, longest = 0;
  std::istringstream lines(traced(game));
  for (Look look; lines >> look.time >> look.position; before = look) {
    EXPECT_GE(look.position, before.position) << "at " << look.time;
    const double stop = look.time - before.time;
    longest = std::max(longest, stop);
    if (stop > 100) stopped = look.time;  // a busy machine makes stops of its own
    if (look.time > stopped + 500) looks.push_back(look);
  }
  EXPECT_GT(longest, 1900);
  ASSERT_GT(looks.size(), 500u) << game.output.substr(0, 5000);
  // A device that nobody hears takes the song in steps of 23 ms and looks twice a step whether one is due, later on a
  // busy machine: by so much the song may begin ahead.
  std::vector<double> ahead;
  for (const Look& look : looks) ahead.push_back(look.position - look.time);
  std::nth_element(ahead.begin(), ahead.begin() + ahead.size() / 2, ahead.end());
  const double middle = ahead[ahead.size() / 2];
  EXPECT_GT(middle, -30);
  EXPECT_LT(middle, 80);
  double sum = 0;
  for (double& one : ahead) sum += one = std::abs(one - middle);
  std::sort(ahead.begin(), ahead.end());
  // On a busy machine the device itself is late now and then, for some frames.
  const double average = sum / ahead.size(), most = ahead[ahead.size() * 99 / 100], worst = ahead.back();
  EXPECT_LT(average, 3);
  EXPECT_LT(most, 15);
  EXPECT_LT(worst, 50);
  std::printf("%zu frames, %.2f ms off on average, %.2f at most, began %.1f ms ahead\n", ahead.size(), average, worst,
              middle);
}

}  // namespace
