// The game's own songs, as the menus list them: each can be played in all its difficulties.
#include <gtest/gtest.h>

#include "jivo/Game.h"

namespace jivo {
namespace {

using namespace std::string_literals;

// The checks run in the script, as it has the game's own parser, paths and sound lengths at hand.
// It traces BAD for what breaks a rule and one line for each song it has finished.
TEST(Songs, CanBePlayedFromTheMenus) {
  Game game;
  // A week may name only songs that the free list has too, spelled alike. Notes at one time must
  // have rising ids: 0 then 2 passes, while 2 then 0, or 2 twice, does not. As each line begins
  // with last at time 0 and id 3, a note at time 0 is refused as well. A held note must end before
  // the music does, and the second line must be of type 1 with at least 40 notes.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.chart.Chart;
    import openfl.utils.Assets;
    import Xml;

    var songs = CoolUtil.coolTextFile(Paths.txt("freeplaySonglist"));
    for (week in CoolUtil.coolTextFile(Paths.txt("weeks/weeks")))
      for (song in Xml.parse(Assets.getText(Paths.xml("weeks/weeks/" + week))).firstElement().elementsNamed("song"))
        if (!songs.contains(song.firstChild().nodeValue)) trace("BAD song in " + week);
    for (song in songs) {
      var meta = Chart.loadChartMeta(song), last = null;
      if (meta.difficulties.length < 3) trace("BAD difficulties of " + song);
      for (difficulty in meta.difficulties) {
        var music = FlxG.sound.load(Paths.inst(song, difficulty));
        var lines = Chart.parse(song, difficulty).strumLines;
        for (line in lines) {
          if (line.vocalsSuffix != null && !Assets.exists(Paths.voices(song, difficulty, line.vocalsSuffix)))
            trace("BAD voice " + line.vocalsSuffix + " of " + song);
          last = {time: 0, id: 3};
          for (note in line.notes) {  // in order of time, chords from left to right
            if (note.time < last.time || (note.time == last.time && note.id <= last.id) ||
                note.time + note.sLen > music.length || note.id < 0 || note.id > 3)
              trace("BAD note of " + song + " at " + note.time);
            last = note;
          }
        }
        if (lines[1].type != 1 || lines[1].notes.length < 40) trace("BAD chart " + difficulty + " of " + song);
      }
      trace("song " + meta.displayName);
    })");
  game.run("-mod M");
  EXPECT_EQ(game.exitCode, 0);
  // The names are required one by one, since a song that had dropped out of the list would cause
  // no BAD line.
  for (const char* song : {"Lamp Lesson", "Dusty Wings", "Copper Bell", "Gust"})
    EXPECT_TRUE(game.says("song " + std::string(song)));
  for (const char* fault : {"BAD", "ERROR", "WARNING"}) EXPECT_FALSE(game.says(fault)) << game.output;
}

// Played alone, each lane shows the keys of both sets side by side; in co-op each set has its own
// four lanes. The first set's down key is unset, so it adds no text: the arrow stands alone in one
// case, and AWD has three letters for four lanes in the other.
TEST(Songs, TheLessonShowsEachPlayersKeys) {
  for (const auto& [coop, keys, later] :
       {std::tuple("false", "A←↓W↑D→", "Q←↓W↑D→"), std::tuple("true", "←↓↑→AWD", "←↓↑→QWD")}) {
    Game game;
    // The stage's script finds none of its lights there.
    game.write("mods/M/data/stages/stage.xml", "<stage/>");
    // The labels are joined in the order of the screen's members, so the text also checks the
    // order of the lanes. The binding changes while the game is paused, on update 16, and the
    // labels are read again on update 20, after the pause screen has closed. Putting 81 in place
    // of the old key must turn A into Q.
    game.write("mods/M/data/global.hx", R"(
      import jivo.game.KeyCap;
      import jivo.game.PlayState;
      Options.P1_NOTE_DOWN = [0];  // unset
      PlayState.coopMode = )" + std::string(coop) +
                                            R"(;
      var frame = 0;
      function tellKeys() {
        var shown = "";
        for (sprite in PlayState.instance.members)
          if (Std.isOfType(sprite, KeyCap)) shown += sprite.members[1].text;
        trace("keys " + shown);
      }
      function update(elapsed) {
        if (++frame == 12) {
          tellKeys();
          for (line in PlayState.instance.strumLines.members) PlayState.instance.goodNoteHit(line, line.notes.get(0));
          PlayState.instance.pauseGame();
        }
        if (frame == 16) {
          Options.P1_NOTE_LEFT = [81];
          PlayState.instance.subState.close();
        }
        if (frame == 20) tellKeys();
      })");
    game.screen = "jivo.game.PlayState";
    game.run("-mod M", 25);
    EXPECT_TRUE(game.says("keys " + std::string(keys))) << game.output;
    EXPECT_TRUE(game.says("keys " + std::string(later))) << "changed in the pause menu: " << game.output;
    for (const char* fault : {"ERROR", "WARNING"}) EXPECT_FALSE(game.says(fault)) << game.output;
  }
}

// Mod and addon both bring a script for songs in general and one for the Shake event. The general
// ones differ in the case of their names and must still count as one, and in both pairs the
// addon's must win.
TEST(Songs, HaveEachScriptOnce) {
  Game game;
  game.screen = "jivo.game.PlayState";
  for (const auto& [folder, name] : {std::pair("mods/M/", "all.hx"), std::pair("addons/A/", "All.hx")}) {
    game.write(std::string(folder) + "songs/" + name, "trace('all of "s + folder + "');");
    game.write(std::string(folder) + "data/events/Shake.hx", "trace('shake of "s + folder + "');");
    game.write(std::string(folder) + "data/events/Shake.json", "{}");
  }
  // No song is loaded by this test, so the event goes to the tutorial, which the play screen then
  // falls back on. The script traces as soon as it is loaded.
  game.write("mods/M/songs/tutorial/events.json", R"({"events": [{"name": "Shake", "time": 1, "params": []}]})");
  game.run("-mod M -nocolor");
  EXPECT_EQ(traced(game), "all of addons/A/\nshake of addons/A/\n") << game.output;
}

// What a mod's files ask for in vain is said, once and with the file; what a script takes care of is not.
TEST(Songs, SayWhatTheyAskForInVain) {
  // The folder's capitals, accents, colon and space must survive the way to the file, though the
  // messages give the path in lower case.
  const std::string song = "mods/M/songs/Ấm áp: Zero/";
  const char* const lines[] = {
      "ấm áp: zero/charts/dễ: 2.json: there is no event \"Shakee\"",
      "ấm áp: zero/charts/dễ: 2.json: \"VScript Call\" finds no function \"myFunk\"",
      "stages/stage.xml: there is no element \"lamp\"",
      "PauseSubState.script: there is no script \"data/none\"",
  };
  // Both runs ask for the same things. In the first nobody answers, so each line must appear; in
  // the second the scripts take care of them, so none may.
  for (const bool handled : {false, true}) {
    Game game;
    game.write(song + "meta.json", R"({"bpm": "6000", "needsVoices": false})");
    // Numbers written as text must be read as numbers: "3.5" as the speed, "7" as the interval.
    // Shakee comes twice to show that it is reported once. The camera event is last, so its effect
    // shows that the others have had their turn.
    game.write(song + "charts/DỄ: 2.json", R"({"vantorChart": true, "scrollSpeed": "3.5", "strumLines": [], "events": [
      {"name": "Shakee", "time": 1, "params": []}, {"name": "Shakee", "time": 2, "params": []},
      {"name": "VScript Call", "time": 3, "params": ["myFunk", ""]},
      {"name": "Camera Modulo Change", "time": "4", "params": ["7", 1]}]})");
    game.write("mods/M/data/stages/stage.xml", "<stage><lamp/></stage>");
    // In the handled run an event handler, a function of the wanted name and whole picture paths
    // are supplied, and the pause screen's script is left alone. The lamp is taken care of by the
    // stage's own script.
    game.write(song + "scripts/a.hx", handled ? R"(
      function onEvent(event) if (event.event.name == "Shakee") health = 1;
      function myFunk() {}
      introSprites = [null, "assets/images/game/ready.png", "assets/images/game/set.png"];)"
                                              : "PauseSubState.script = 'data/none';");
    if (handled)
      game.write("mods/M/data/stages/stage.hx",
                 "var lamps = 0; function onStageNodeParsed(event) if (event.name == 'lamp') lamps++;");
    // Pausing opens the screen that looks for the absent script, so it has to happen before the
    // run ends. The check of paused keeps the speed from being traced again.
    game.write("mods/M/data/global.hx", R"(
      import jivo.backend.MusicBeatState;
      var frame = 0;
      function update(elapsed) {
        frame++;
        var game = PlayState.instance;
        if (frame == 4) {
          PlayState.loadSong("Ấm áp: Zero", "DỄ: 2");
          MusicBeatState.skipTransOut = MusicBeatState.skipTransIn = true;
          FlxG.switchState(new PlayState());
        }
        if (game != null && game.camZoomingInterval == 7 && !game.paused) {  // before the song is over
          trace("speed " + game.scrollSpeed + ", every 7 beats");
          game.pauseGame();
        }
      })");
    game.run("-mod M -nocolor", 70);
    EXPECT_TRUE(game.says("speed 3.5, every 7 beats")) << game.output;
    for (const char* line : lines) {
      // The second search starts one place after the first hit, so a repeated message is found. If
      // there was no hit, at + 1 wraps to 0 and the search finds nothing again; the check before
      // it has failed already.
      const size_t at = game.output.find(line);
      EXPECT_EQ(at != std::string::npos, !handled) << line << "\n" << game.output;
      EXPECT_TRUE(handled || game.output.find(line, at + 1) == std::string::npos) << line;
    }
    // Paths that already begin with assets/images must not get that beginning a second time.
    EXPECT_FALSE(game.says("assets/images/assets")) << game.output;
  }
}

}  // namespace
}  // namespace jivo
