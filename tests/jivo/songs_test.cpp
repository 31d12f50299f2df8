// The game's own songs, as the menus list them: each can be played in all its difficulties.
#include <gtest/gtest.h>

#include "jivo/Game.h"

namespace jivo {
namespace {

TEST(Songs, CanBePlayedFromTheMenus) {
  Game game;
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.chart.Chart;
    import openfl.utils.Assets;
    import Xml;

    var songs = CoolUtil.coolTextFile(Paths.txt("freeplaySonglist"));
    for (week in CoolUtil.coolTextFile(Paths.txt("weeks/weeks")))
      for (song in Xml.parse(Assets.getText(Paths.xml("weeks/weeks/" + week))).firstElement().elementsNamed("song"))
        if (!songs.contains(song.firstChild().nodeValue)) trace("BAD song in " + week);
    for (song in songs) {
      var meta = Chart.loadChartMeta(song), last = 0.0;
      if (meta.difficulties.length < 3) trace("BAD difficulties of " + song);
      for (difficulty in meta.difficulties) {
        var music = FlxG.sound.load(Paths.inst(song, difficulty));
        var lines = Chart.parse(song, difficulty).strumLines;
        for (line in lines) {
          if (line.vocalsSuffix != null && !Assets.exists(Paths.voices(song, difficulty, line.vocalsSuffix)))
            trace("BAD voice " + line.vocalsSuffix + " of " + song);
          last = 0;
          for (note in line.notes) {
            if (note.time <= last || note.time + note.sLen > music.length || note.id < 0 || note.id > 3)
              trace("BAD note of " + song + " at " + note.time);
            last = note.time;
          }
        }
        if (lines[1].type != 1 || lines[1].notes.length < 40) trace("BAD chart " + difficulty + " of " + song);
      }
      trace("song " + meta.displayName);
    })");
  game.run("-mod M");
  EXPECT_EQ(game.exitCode, 0);
  for (const char* song : {"Lamp Lesson", "Dusty Wings", "Copper Bell", "Gust"})
    EXPECT_TRUE(game.says("song " + std::string(song)));
  for (const char* fault : {"BAD", "ERROR", "WARNING"}) EXPECT_FALSE(game.says(fault)) << game.output;
}

TEST(Songs, TheLessonShowsEachPlayersKeys) {
  for (const auto& [coop, keys] : {std::pair("false", "A←↓W↑D→"), std::pair("true", "←↓↑→AWD")}) {
    Game game;
    // The stage's script finds none of its lights there.
    game.write("mods/M/data/stages/stage.xml", "<stage/>");
    game.write("mods/M/data/global.hx", R"(
      import jivo.game.KeyCap;
      import jivo.game.PlayState;
      Options.P1_NOTE_DOWN = [0];  // unset
      PlayState.coopMode = )" + std::string(coop) +
                                            R"(;
      var frame = 0;
      function update(elapsed) if (++frame == 12) {
        var shown = "";
        for (sprite in PlayState.instance.members)
          if (Std.isOfType(sprite, KeyCap)) shown += sprite.members[1].text;
        trace("keys " + shown);
        for (line in PlayState.instance.strumLines.members) PlayState.instance.goodNoteHit(line, line.notes.get(0));
      })");
    game.screen = "jivo.game.PlayState";
    game.run("-mod M", 15);
    EXPECT_TRUE(game.says("keys " + std::string(keys))) << game.output;
    for (const char* fault : {"ERROR", "WARNING"}) EXPECT_FALSE(game.says(fault)) << game.output;
  }
}

}  // namespace
}  // namespace jivo
