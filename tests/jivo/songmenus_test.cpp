// The song list and the story menu, in the real program.
#include <gtest/gtest.h>

#include "jivo/Game.h"

namespace {

// Put in front of the menu scripts that press keys. It also brings in Sys, which two of them need
// for Sys.exit on their second visit, so it can't be dropped from those even if they pressed
// nothing.
const char* const kKeys = R"(
  import Sys;
  function press(key) { Reflect.getProperty(controls, key); Reflect.setProperty(controls, key, true); }
)";

// Two notes, and a script that ends the song at once.
void song(const Game& game, const std::string& name, const std::string& meta) {
  game.write("mods/M/songs/" + name + "/meta.json", meta);
  // The trace shows which song, difficulty and modes reached the play screen. The endingSong check
  // keeps endSong from being called again on later updates, and the fixed 500 points let the
  // menus' scores be foretold.
  game.write("mods/M/songs/" + name + "/scripts/end.hx", R"(
    import jivo.backend.MusicBeatState;
    import jivo.game.PlayState;
    function postCreate() {
      MusicBeatState.skipTransOut = true;
      trace("plays " + curSong + " " + PlayState.difficulty + " " + PlayState.opponentMode + PlayState.coopMode);
      canPause = false;
    }
    function update(elapsed) if (!endingSong) { songScore = 500; endSong(); })");
}

// One script drives the menu through its own methods and traces a line after each step. The song
// it then plays leads back to the menu, where the static visit counter, which outlives the screen,
// tells the script to exit.
TEST(SongMenus, FreeplayShowsWhatIsKnownAndPlaysWhatWasChosen) {
  Game game;
  game.screen = "jivo.menus.FreeplayState";
  song(game, "both", R"({"difficulties": ["easy", "hard"], "coopAllowed": true, "opponentModeAllowed": true})");
  song(game, "two sing", R"({"difficulties": ["only"], "coopAllowed": true, "color": "#FF0000"})");
  // The comment line, the blank line, the spaces around a name and the CRLF ends must leave just
  // three entries. The third, bare, gets no files from this test, so index 2 is a song with
  // nothing to play.
  game.write("mods/M/data/freeplaySonglist.txt", "# in this order\r\n\r\nboth\r\n  two sing \r\nbare\r\n");
  // Changes by 5 are cancelled by the script's own handler, so hard stays; a change by 1 from
  // hard, the last of two, wraps to easy. The score is saved under "Both" and "EASY" but must be
  // found for both and easy, and just in the mode that has both flags. The selection on update 5
  // is cancelled because frame is below 10; the key on update 12 goes through.
  game.write("mods/M/data/states/FreeplayState.hx", std::string(kKeys) + R"(
    import jivo.backend.MusicBeatState;
    import jivo.savedata.HighscoreChange;
    import jivo.savedata.JivoSave;
    static var visit = 0;
    var frame = 0, lead = -1;
    function show(what) trace(what + ": " + curSelected + " " + diffText.text + " "
      + (coopText.visible ? coopText.text : "") + " " + __opponentMode + __coopMode + " " + intendedScore);
    function onChangeSelection(event) if (lead >= 0) event.value = lead;
    function onChangeDiff(event) if (event.change == 5) event.cancel();
    function onSelect(event) if (frame < 10) event.cancel();
    function postCreate() {
      MusicBeatState.skipTransIn = MusicBeatState.skipTransOut = true;
      show("visit " + (++visit));
      if (visit > 1) Sys.exit(0);
      JivoSave.setSongHighscore("Both", "EASY", {score: 700}, [HighscoreChange.COpponentMode, HighscoreChange.CCoopMode]);
      changeDiff(5); show("refused");
      changeDiff(1); show("difficulty wraps");
      for (i in 0...3) { changeCoopMode(1); show("mode"); }
      changeSelection(1); show("fewer modes");
      changeCoopMode(1); show("alone");
      changeCoopMode(1); show("together");
      changeSelection(1); show("nothing to play"); select();
      lead = 77; changeSelection(1); show("led astray");
    }
    function update(elapsed) {
      frame++;
      if (frame == 5) select();
      if (frame == 12) { show("back"); press("ACCEPT"); }
    })");
  game.run("-mod M -nocolor", 400);
  EXPECT_EQ(game.exitCode, 0);
  // Only the beginning is compared, as the script may trace more after it has asked to exit. The
  // mode is carried between songs: the fourth one reads as Solo where only co-op is allowed, and
  // needs two steps to reach Co-Op. An index of 77 among three songs ends at 0. On the second
  // visit easy is kept, but the mode is Solo again and shows none of the 500 points won in
  // Opponent Mode.
  EXPECT_TRUE(
      traced(game).starts_with("visit 1: 0 < hard > [TAB] Solo falsefalse 0\n"
                               "refused: 0 < hard > [TAB] Solo falsefalse 0\n"
                               "difficulty wraps: 0 < easy > [TAB] Solo falsefalse 0\n"
                               "mode: 0 < easy > [TAB] Opponent Mode truefalse 0\n"
                               "mode: 0 < easy > [TAB] Co-Op Mode falsetrue 0\n"
                               "mode: 0 < easy > [TAB] Co-Op Mode (Switched) truetrue 700\n"
                               "fewer modes: 1 only [TAB] Solo falsefalse 0\n"
                               "alone: 1 only [TAB] Solo falsefalse 0\n"
                               "together: 1 only [TAB] Co-Op Mode falsetrue 0\n"
                               "nothing to play: 2 -  falsetrue 0\n"
                               "led astray: 0 < easy > [TAB] Opponent Mode truefalse 0\n"
                               "back: 0 < easy > [TAB] Opponent Mode truefalse 0\n"
                               "plays both easy truefalse\n"
                               "visit 2: 0 < easy > [TAB] Solo falsefalse 0\n"))
      << game.output;
}

// Two visits to the song list and then another screen. The first visit checks that moving away and
// back doesn't start the same song anew; the second leaves as soon as a song is playing, to see
// which music the next screen has.
TEST(SongMenus, ASongIsHeardOnceAndNeverInTheNextScreen) {
  Game game;
  game.screen = "jivo.menus.FreeplayState";
  // The persist flag tells the two kinds of music apart here: the script waits until the current
  // music lacks it, which means the song has taken over. It then keeps that sound object and
  // compares it 30 updates later, so a restarted song would show as a different object. As wait
  // passes 30 once, the result is traced once.
  game.write("mods/M/data/states/FreeplayState.hx", R"(
    import jivo.backend.MusicBeatState;
    import jivo.backend.scripting.ModState;
    static var visit = 0;
    var heard, wait = 0;
    function postCreate() {
      MusicBeatState.skipTransIn = MusicBeatState.skipTransOut = true;
      visit++;
      timeUntilAutoplay = 0;
    }
    function postUpdate(elapsed) {
      if (curPlayingInst == null) return;
      if (visit == 2) FlxG.switchState(new ModState("After"));
      if (FlxG.sound.music.persist) return;
      if (heard == null) {
        heard = FlxG.sound.music;
        changeSelection(1);
        changeSelection(-1);
      }
      if (++wait != 30) return;
      trace((FlxG.sound.music == heard) + " " + (heard.volume > 0));
      FlxG.switchState(new FreeplayState());
    })");
  // ModState is given the name "After", which picks this script. After 30 updates the music must
  // be the persistent kind, not the song that was playing when the list was left.
  game.write("mods/M/data/states/After.hx", R"(
    var frame = 0;
    function update(elapsed) if (++frame == 30) trace("after " + FlxG.sound.music.persist);)");
  game.run("-mod M -nocolor", 400);  // two curtains take their time, however quick the frames are
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_EQ(traced(game), "true true\nafter true\n") << game.output;
}

// Each of the three entries gets its own output folder, out0 to out2, so what one conversion
// writes can't be taken for another's.
TEST(SongMenus, ConvertingAChartNeverWritesNothingOverItNorElsewhere) {
  Game game;
  game.screen = "jivo.menus.FreeplayState";
  const std::string old = R"({"song": {"song": "x", "bpm": 100, "notes": [], "player1": "bf", "player2": "dad"}})";
  game.write("mods/M/songs/good/charts/easy.json", old);
  game.write("mods/M/songs/broken/charts/easy.json", "{");
  game.write("mods/M/data/freeplaySonglist.txt", "good\nbroken\n../songs/good");
  game.write("mods/M/data/states/FreeplayState.hx", R"(
    import jivo.backend.system.Main;
    function postCreate() {
      for (i in 0...3) { Main.pathBack = "out" + i + "/"; curSelected = i; curDifficulty = 0; convertChart(); }
    })");
  game.run("-mod M -nocolor");
  // The old chart doesn't contain this word, so finding it shows that a conversion took place and
  // not a mere copy. The chart that can't be parsed and the name that climbs out of the songs
  // folder must not even create their output folders.
  EXPECT_NE(game.read("out0/assets/songs/good/charts/easy.json").find("vantorChart"), std::string::npos) << game.output;
  EXPECT_FALSE(std::filesystem::exists(game.folder / "out1")) << game.output;
  EXPECT_FALSE(std::filesystem::exists(game.folder / "out2")) << game.output;
}

// Five week files in the mod and one in an addon must come down to two weeks. The script browses
// them, has one selection refused, plays the first week to its end and reads the summed score on
// its return.
TEST(SongMenus, TheStoryReadsItsWeeksPlaysOneAndShowsItsScore) {
  Game game;
  game.screen = "jivo.menus.StoryMenuState";
  song(game, "one", "{}");
  song(game, "two", "{}");
  const std::string week = "mods/M/data/weeks/weeks/";
  game.write(week + "a broken.xml", "<week name='x'");
  game.write(week + "b nameless.xml", "<week><song>one</song></week>");
  // All three songs drop out, each for its own reason: no content, only a blank, and an element in
  // place of text. A week left without songs is then dropped as well.
  game.write(week + "c empty.XML", "<week name='Empty'><song/><song> </song><song><b>one</b></song></week>");
  // The names differ only in case and the second copy lies in an addon, yet the week must be
  // listed once: in the script, one step on from Second leads back to First. The nameless
  // difficulty is ignored, and a hidden song is missing from the track list but is still played.
  for (const std::string& copy : {week + "d.xml", std::string("addons/first/data/weeks/weeks/D.xml")})
    game.write(copy, R"(<week name="First" chars=",dad, none">
      <difficulty name="Calm"/><difficulty/><difficulty name="hard"/>
      <song> One </song><song hide="true">two</song></week>)");
  game.write(week + "e.xml", R"(<week name="Second" sprite="week1" chars="dad,dad,bf"><song>two</song></week>)");
  game.write("mods/M/data/weeks/characters/dad.xml", "<c scale='x' x='7'><anim name='idle' anim='idle'/></c>");
  // Second is left at difficulty 2. First has just two, so the index wraps to 0, which is calm.
  // ACCEPT is pressed twice in one update, but "asked" may follow only once.
  game.write("mods/M/data/states/StoryMenuState.hx", std::string(kKeys) + R"(
    import jivo.backend.MusicBeatState;
    static var visit = 0;
    var frame = 0;
    function show(what) trace(what + ": " + weekTitle.text + " " + tracklist.text.split("\n").join("|") + " "
      + [for (c in characterSprites.members) c.visible] + " " + curDifficulty + __oldDiffName + " " + intendedScore);
    function onWeekSelect(event) trace("asked");
    function postCreate() {
      MusicBeatState.skipTransIn = MusicBeatState.skipTransOut = true;
      show("visit " + (++visit));
      if (visit > 1) Sys.exit(0);
      changeWeek(1); changeDifficulty(-1); show("second");
      changeWeek(1); show("difficulty wraps");
    }
    function update(elapsed) {
      frame++;
      if (frame == 5) { selectWeek(); trace("refused " + canSelect); }
      if (frame == 8) { press("ACCEPT"); press("ACCEPT"); }
      if (frame == 10) trace("chosen " + canSelect + weekSprites.members[0].isFlashing);
    })");
  // This second script for the same screen runs beside the mod's. It refuses a selection made
  // while its own counter is below 6, which covers the one on update 5 but not the one on update
  // 8.
  game.write("addons/first/data/states/StoryMenuState.hx", R"(
    var frame = 0;
    function update(elapsed) frame++;
    function onWeekSelect(event) if (frame < 6) event.preventDefault();)");
  game.run("-mod M -nocolor", 900);
  EXPECT_EQ(game.exitCode, 0);
  for (const char* line :
       {"Cannot parse week \"a broken.xml\": ", "Story Menu: Week at index 2 has no name. Skipping...",
        "Story Menu: Song at index 0 in week Empty cannot contain any other XML nodes in its name.",
        "Story Menu: Song at index 1 in week Empty has no name. Skipping...",
        "Story Menu: Song at index 2 in week Empty cannot contain any other XML nodes in its name.",
        "Story Menu: Week Empty has no songs. Skipping...", "Story Menu: Cannot parse character \"none.xml\": "})
    EXPECT_TRUE(game.says(line)) << line << "\n" << game.output;
  // The menu keeps the difficulty's name in lower case, while the songs get it as the week spells
  // it. Each song ends with 500 points, so the week shows 500 + 500 = 1000 on the second visit.
  EXPECT_TRUE(
      traced(game).starts_with("visit 1: First TRACKS||ONE [false,true,false] 0calm 0\n"
                               "second: Second TRACKS||TWO [true,true,true] 2hard 0\n"
                               "difficulty wraps: First TRACKS||ONE [false,true,false] 0calm 0\n"
                               "asked\nrefused true\nasked\n"
                               "chosen falsetrue\n"
                               "plays one Calm falsefalse\n"
                               "plays two Calm falsefalse\n"
                               "visit 2: First TRACKS||ONE [false,true,false] 0calm 1000\n"))
      << game.output;
}

// With nothing listed, moving and accepting must do nothing, while BACK must still work. The
// switch is cancelled after being traced, so the menu stays and no other screen is needed. Had
// ACCEPT left the menu on update 5, the trace would say so.
TEST(SongMenus, WithoutSongsOneCanStillLeave) {
  for (const char* name : {"FreeplayState", "StoryMenuState"}) {
    Game game;
    game.screen = std::string("jivo.menus.") + name;
    game.write("mods/M/data/freeplaySonglist.txt", "# none");
    game.write("mods/M/data/weeks/weeks.txt", "# none");
    game.write(std::string("mods/M/data/states/") + name + ".hx", std::string(kKeys) + R"(
      var frame = 0;
      function update(elapsed) if (++frame == 5) for (key in ["DOWN_P", "LEFT_P", "ACCEPT"]) press(key);
        else if (frame == 8) press("BACK");
      function onStateSwitch(event) { trace("leaves " + frame); event.cancel(); })");
    game.run("-mod M -nocolor", 30);
    EXPECT_EQ(game.exitCode, 0);
    EXPECT_EQ(traced(game), "leaves 8\n") << game.output;
    EXPECT_FALSE(game.says("ERROR")) << game.output;
  }
}

}  // namespace
