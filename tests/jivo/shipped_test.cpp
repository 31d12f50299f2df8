/*
 * Runs the real program on its shipped pictures, data and songs, with a small mod added for the
 * purpose. The mod's scripts look at live objects from inside and trace what they find; the C++
 * side judges nothing but that output. The first test walks through named animations in one run,
 * the second starts the play screen six times, for three songs with two sets of options. A Game's
 * files are written before its run and its output is read after.
 */
#include <gtest/gtest.h>

#include "jivo/Game.h"

namespace {

// The pictures and the data files that name their frames are made apart. Each animation must have all of its frames.
TEST(Shipped, PicturesHaveTheFramesThatDataFilesName) {
  Game game;
  // An absent animation and one with too few frames are reported alike. A character's animation
  // needs as many frames as its data lists indices, a splash 5, the others at least 1. Glyphs
  // named in otherSheets are sought in the languages picture instead. The counter also stops a
  // second walk when the state switches again.
  game.write("mods/check/data/global.hx", R"(
    import jivo.game.Character;
    import jivo.game.Stage;
    import jivo.game.SplashGroup;
    import jivo.menus.ui.Alphabet;
    import jivo.menus.ui.AlphaCharacter;

    function check(owner, sprite, name, count) {
      var anim = sprite.animation.getByName(name);
      if (anim == null || anim.numFrames < count) trace("MISSING: " + owner + ", " + name);
      checked++;
    }
    // Animations by the beginning of their frames' names.
    function prefixes(picture, names) {
      var sprite = new FlxSprite();
      sprite.frames = Paths.getFrames(picture);
      for (name in names) {
        sprite.animation.addByPrefix(name, name);
        check(picture, sprite, name, 1);
      }
    }
    var checked = 0;

    function postStateSwitch() {
      if (checked > 0) return;
      for (name in ["bf", "bf-dead", "dad", "dad-dead", "gf"]) {
        var character = new Character(0, 0, name);
        for (anim in character.getAnimOrder()) check(name, character, anim, character.animDatas.get(anim).indices.length);
      }
      var stage = new Stage("stage", FlxG.state);
      for (name in stage.stageSprites.keys()) {
        var sprite = stage.getSprite(name);
        for (anim in sprite.animation.getNameList()) check("stage", sprite, anim, 1);
      }
      var splashes = new SplashGroup("assets/data/splashes/default.xml");
      for (lane in splashes.animationNames) for (anim in lane) check("splash", splashes.members[0], anim, 5);
      new Alphabet(0, 0, "A", true);
      var elsewhere = AlphaCharacter.otherSheets;
      prefixes(AlphaCharacter.boldAlphabetPath, [for (anim in AlphaCharacter.boldAnims) if (!elsewhere.exists(anim)) anim]);
      prefixes(AlphaCharacter.letterAlphabetPath,
        [for (anim in AlphaCharacter.letterAnims) if (!elsewhere.exists(anim)) anim]);
      prefixes("ui/alphabet-languages", [for (anim in elsewhere.keys()) anim]);
      prefixes("game/notes/default", ["arrowLEFT", "arrowDOWN", "arrowUP", "arrowRIGHT", "left press", "down press",
        "up press", "right press", "left confirm", "down confirm", "up confirm", "right confirm", "purple0", "blue0",
        "green0", "red0", "purple hold piece", "blue hold piece", "green hold piece", "red hold piece",
        "pruple end hold", "blue hold end", "green hold end", "red hold end"]);
      trace("checked " + checked);
    }
  )");
  game.run("-mod check -nocolor");
  // "checked" is traced last, so it proves that the script reached its end; one that broke off
  // early could lack MISSING too.
  EXPECT_TRUE(game.says("checked") && !game.says("MISSING") && !game.says("ERROR")) << game.output;
}

// The songs' scripts dye the stage and answer the chart, with everything and with what the options take away.
TEST(Shipped, EachSongHasItsHour) {
  const std::pair<std::string, std::string> songs[] = {
      {"dusty wings", "dyed lanterns"}, {"copper bell", "dyed lanterns"}, {"gust", "dyed lanterns aberration"}};
  for (const auto& [song, whole] : songs) {
    for (const std::string sparing : {"false", "true"}) {
      Game game;
      game.screen = "jivo.game.PlayState";
      // Pasted as script text: "true" gives lowMemoryMode = true and sets both others to !true, so
      // one word turns everything down.
      game.write("mods/check/data/global.hx",
                 "import jivo.game.PlayState;\nPlayState.loadSong('" + song + "', 'hard');\nOptions.lowMemoryMode = " +
                     sparing + ";\nOptions.gameplayShaders = Options.flashingMenu = !" + sparing + ";");
      // The song starts on the sixth update, the two calls come on the eighth and the look on the
      // twelfth, when their effects should show.
      game.write("mods/check/songs/check.hx", R"(
        var frame = 0;
        function update(elapsed) {
          if (frame++ == 5) startSong();
          if (frame == 8) for (call in ["stroke", "strike"]) scripts.call(call);
          if (frame != 12) return;
          var seen = [];
          if (stage.getSprite("sky").colorTransform.redMultiplier != 1) seen.push("dyed");
          if (stage.getSprite("lanterns") != null) seen.push("lanterns");
          if (camGame.filters != null && camGame.filters.length > 0) seen.push("aberration");
          trace(seen.join(" "));
        })");
      game.run("-mod check -nocolor", 40);
      // The match is exact: dusty wings may have no camera filter even with shaders on, and a
      // sparing run must keep the dye while losing the lanterns.
      EXPECT_EQ(traced(game), (sparing == "true" ? "dyed" : whole) + "\n") << song << game.output;
      EXPECT_FALSE(game.says("ERROR")) << game.output;
    }
  }
}

}  // namespace
