// Lost songs, in the real program.
#include <gtest/gtest.h>

#include "jivo/Game.h"

namespace {

// The song is lost three times. The first game over is cancelled, so it has no character, ignores
// both keys and leaves the death counter at 0. The second is ended twice in one frame but hears of
// its end once, and the song begins anew. The third cancels its end and waits until BACK leaves,
// which sets the counter to 0.
TEST(GameOver, IsTheScriptsToChangeAndThePlayersToLeave) {
  Game game;
  game.screen = "jivo.game.PlayState";
  game.write("mods/M/songs/tutorial/scripts/die.hx", R"(
    import jivo.game.GameOverSubstate;
    var frame = 0;
    function onSubstateOpen(event) persistentDraw = true;
    function update(elapsed) if (++frame == 2) { GameOverSubstate.script = "data/over"; gameOver(); })");
  // The life counter is static, so it survives from one game over to the next while frame starts
  // at 0 each time. Lives after the third are cancelled, which keeps their traces out of the lines
  // compared below.
  game.write("mods/M/data/over.hx", R"(
    import jivo.game.PlayState;
    static var life = 0;
    var frame = 0;
    function press(key) { Reflect.getProperty(controls, key); Reflect.setProperty(controls, key, true); }
    function create(event) {
      life++;
      event.lossSFX = event.retrySFX = "menu/scroll"; event.gameOverSong = "nowhere"; event.x = 50; event.bpm = 90;
      if (life == 1 || life > 3) event.cancel();
    }
    function postCreate() {
      trace(character.curCharacter + " " + x + " " + character.getAnimName() + PlayState.deathCounter);
      trace("in sight " + PlayState.instance.persistentDraw);
    }
    function update(elapsed) {
      frame++;
      if (life == 1 && frame == 3) { press("ACCEPT"); press("BACK"); }
      if (life == 1 && frame == 5) { trace("alone " + character + isEnding); FlxG.resetState(); }
      if (life == 2 && frame == 2) trace("tempo " + Conductor.bpm);
      if (life == 2 && frame == 30) { endBullshit(); endBullshit(); }
      if (life == 3 && frame == 3) endBullshit();
      if (life == 3 && frame == 20) { trace("waits " + isEnding); endBullshit(); press("BACK"); }
    }
    function onEnd(event) { trace("end"); if (life == 3) event.cancel(); }
    function destroy() trace("gone " + PlayState.deathCounter);)");
  game.run("-mod M -nocolor", 500);
  EXPECT_EQ(game.exitCode, 0);
  const std::string lines = traced(game);
  EXPECT_TRUE(
      lines.starts_with("alone nullfalse\ngone 0\nbf-dead 50 firstDeath1\nin sight true\ntempo 90\nend\ngone 1\n"
                        "bf-dead 50 firstDeath2\nin sight true\nend\nwaits true\ngone 0\n"))
      << game.output;
  int complaints = 0;
  // The search resumes one character behind each find, so no mention is counted twice. Two lives
  // get as far as asking for the missing song.
  for (size_t at = 0; (at = game.output.find("nowhere.ogg", at)) != std::string::npos; ++at) ++complaints;
  EXPECT_GT(complaints, 0);
  EXPECT_LE(complaints, 2) << "one for each life, not for each frame\n" << game.output;
}

}  // namespace
