// Screens with scripts of several mods, in the real program, and the groups that screens hold.
#include "flixel/FlxG.h"
#include "jivo/Assets.h"
#include "jivo/Game.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/MusicBeatGroup.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/system/GraphicCacheSprite.h"
#include "jivo/backend/system/RotatingSpriteGroup.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo {
namespace {

using flixel::FlxG;
using flixel::FlxSprite;

// The second frame of global.hx switches to One, whose own frame count drives the rest. The whole
// trace is compared, so a hook that is lost, doubled or out of order fails the test.
TEST(Screens, TellTheScriptsOfAllModsWhatHappens) {
  Game game;
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.MusicBeatState;
    var frame = 0;
    function update(elapsed) if (++frame == 2) {
      MusicBeatState.skipTransOut = true;
      FlxG.switchState(new ModState("One", {song: "tea"}));
    })");
  // With persistentUpdate false, One's frame stays at 4 while Over is open, so "back null" comes
  // after the closing. Other is opened and cancelled inside Over's own event, which must still
  // print false.
  game.write("mods/M/data/states/One.hx", R"(
    import jivo.backend.MusicBeatSubstate;
    var frame = 0; var calls = []; var closes = 0;
    function create() trace("create " + data.song + scriptName);
    function postCreate() trace("postCreate " + persistentUpdate);
    function preUpdate(elapsed) calls.push("pre");
    function update(elapsed) {
      calls.push("update"); frame++;
      if (frame == 3) { skipped(); }
      if (frame == 4) { persistentUpdate = false; openSubState(new ModSubState("Over", this)); }
      if (frame == 5) { trace("back " + subState); FlxG.switchState(new ModState("Two")); }
    }
    function postUpdate(elapsed) { calls.push("post"); if (frame == 1) trace(calls.join(" ")); }
    function draw(event) if (frame == 2) event.cancel();
    function postDraw(event) if (frame == 2) trace("postDraw " + event);
    // Opening another one while this one is asked about must not wipe out the answer.
    function onOpenSubState(event) {
      if (event.substate.newState != null || event.substate.data == null) return;
      if (event.substate.data == 1) return event.cancel();
      openSubState(new ModSubState("Other", 1));
      trace("open " + event.substate.scriptName + event.cancelled);
    }
    function onStateSwitch(event) trace("leave for " + event.substate.scriptName);
    function destroy() trace("destroy"); )");
  // The add-on's script for the same screen runs first, and its unknown function must not keep the
  // mod's create from running.
  game.write("addons/A/data/states/One.hx", "function create() { trace('add-on'); nothing(); }");
  // parent is still null in create and set by the first update. The first close is cancelled with
  // asked at 1; the next update closes again, hence "closed after 2".
  game.write("mods/M/data/states/Over.hx", R"(
    var asked = 0;
    function create() trace("over " + (parent == null));
    function update(elapsed) { if (asked == 0) trace("parent " + (parent == data)); close(); }
    function onClose(event) if (asked++ == 0) event.cancel();
    function onClosePost() trace("closed after " + asked);)");
  game.write("mods/M/data/states/Two.hx", R"(
    function create() trace("two " + data);
    function update(elapsed) if (subState == null) uncovered();
    function uncovered() { trace("uncovered " + FlxG.cameras.list.length); disableScript(); })");
  game.run("-mod M -nocolor", 260);
  EXPECT_EQ(game.exitCode, 0);
  // "leave for Two" stands twice because a switch with a transition asks at its start and again
  // before the screen is left.
  EXPECT_EQ(traced(game),
            "add-on\ncreate teaOne\npostCreate true\npre update post\npostDraw [DrawEvent (Cancelled)]\n"
            "open Overfalse\nover true\nparent true\nclosed after 2\nback null\n"
            "leave for Two\nleave for Two\ndestroy\ntwo null\nuncovered 1\n")
      << game.output;
  EXPECT_TRUE(game.says("A:One.hx:1: ")) << game.output;
  EXPECT_TRUE(game.says("M:One.hx:")) << "an error in a frame\n" << game.output;
}

// Both requests come from screens that are still being made, One in create and Two in postCreate;
// "over" appears if neither is lost.
TEST(Screens, OpenWhatIsAskedForWhileTheyAreMade) {
  Game game;
  game.write("mods/M/data/global.hx",
             "import jivo.backend.MusicBeatState; var frame = 0; function update(elapsed)"
             "if (++frame == 2) { MusicBeatState.skipTransOut = true; FlxG.switchState(new ModState('One')); }");
  game.write("mods/M/data/states/One.hx", "function create() FlxG.switchState(new ModState('Two'));");
  game.write("mods/M/data/states/Two.hx", "function postCreate() openSubState(new ModSubState('Over'));");
  game.write("mods/M/data/states/Over.hx", "function create() trace('over');");
  game.run("-mod M -nocolor", 12);
  EXPECT_EQ(traced(game), "over\n") << game.output;
}

// The first question, at the request, is let through; the second, after the transition, is
// refused. One must then go on with no substate, persistentUpdate true and a single camera.
TEST(Screens, StayWhenAScriptRefusesTheSwitchBehindTheCurtain) {
  Game game;
  game.write("mods/M/data/global.hx", R"(
    var frame = 0;
    function update(elapsed) if (++frame == 2) FlxG.switchState(new ModState("One")); )");
  game.write("mods/M/data/states/One.hx", R"(
    var asked = 0; var frame = 0; var asleep = 0;
    function update(elapsed) {
      if (++frame == 2) FlxG.switchState(new ModState("Two"));
      if (asked == 2 && subState == null) { trace("on " + persistentUpdate + FlxG.cameras.list.length); asked = 3; }
    }
    function onStateSwitch(event) if (++asked == 2) event.cancel(); )");
  game.run("-mod M -nocolor", 160);
  EXPECT_EQ(traced(game), "on true1\n") << game.output;
}

// global.hx counts the program's frames, also during the pause, and pause.hx counts the menu's.
// The pause starts in global frame 3, so frames 6 and 10 fall in it and frame 25 after it.
TEST(Screens, ThePauseMenuLetsAScriptActAndTheSongGoOn) {
  Game game;
  game.screen = "jivo.game.PlayState";
  game.write("mods/M/data/global.hx", R"(
    var frame = 0; var way = {x: 0.0}; var seen;
    function update(elapsed) {
      if (++frame == 3) {
        PauseSubState.script = "data/pause";
        FlxTween.tween(way, {x: 1}, 100);
        FlxG.state.pauseGame();
      }
      if (frame == 6) seen = way.x;
      if (frame == 10) trace("frozen " + (way.x == seen));
      if (frame == 25) trace("on " + (way.x > seen));
    })");
  game.write("mods/M/data/states/PlayState.hx", "function onStateSwitch(event) { trace('stay'); event.cancel(); }");
  // With the added entry there are six: one up from 0 is 5, and two down from 5 is 7 - 6 = 1. The
  // accept of the first frame selects nothing. Frame 10 chooses Restart Song, which PlayState.hx
  // refuses, so the menu is still open in frame 12, where the changed name closes it.
  game.write("mods/M/data/pause.hx", R"(
    var frame = 0;
    function create(event) { trace(event.music + event.options); event.options.push("Mine"); }
    function press(accept) {
      [controls.UP_P, controls.ACCEPT];  // what was read in a frame can be written
      accept ? controls.ACCEPT = true : controls.UP_P = true;
    }
    function update(elapsed) {
      frame++;
      if (frame == 1 || frame == 4 || frame == 10 || frame == 12) press(true);
      if (frame == 2) press(false);
      if (frame == 8) changeSelection(2);
    }
    function onChangeItem(event) trace(event.oldValue + " to " + event.value);
    function onSelectOption(event) { trace(event.name); if (frame == 12) event.name = "Resume"; }
    function destroy() trace("closed"); )");
  game.run("-mod M -nocolor", 30);
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_EQ(traced(game),
            "breakfast[Resume,Restart Song,Change Controls,Change Options,Exit to menu]\n0 to 0\n0 to 5\nMine\n"
            "frozen true\n5 to 1\nRestart Song\nstay\nRestart Song\nclosed\non true\n")
      << game.output;
}

// Runs its tests on a plain FlxState in this process instead of starting the program.
class Members : public AssetsTest {
 protected:
  Members() { start(make<flixel::FlxState>()); }
};

class Counter : public backend::JivoSprite {
 public:
  void beatHit(int beat) override { beats += std::to_string(beat); }
  std::string beats;
};

// A plain sprite has no beatHit, and the null goes in past add; both are passed over on the way
// down. "78" would mean that the step arrived as a beat.
TEST_F(Members, OfNestedGroupsMoveWithTheMusic) {
  auto outer = make<backend::MusicBeatGroup>(), inner = make<backend::MusicBeatGroup>();
  auto counter = make<Counter>();
  inner->add(make<FlxSprite>());
  inner->add(counter);
  inner->group->members.push(nullptr);
  outer->add(inner);
  outer->beatHit(7);
  outer->stepHit(8);
  EXPECT_EQ(counter->beats, "7");
}

// The ring has room for three. Until it is full a call makes a new member; the fourth comes back
// to the first and revives it.
TEST_F(Members, OfARingComeInTurn) {
  auto ring = make<backend::system::RotatingSpriteGroup>(0.0, 0.0, 3);
  auto next = [&] { return ring->recycleLoop(classOf<FlxSprite>()); };
  EXPECT_FALSE(ring->recycleLoop());
  Ref<FlxSprite> a = next(), b = next(), c = next();
  EXPECT_TRUE(a && b && c && a != b && b != c);
  a->kill();
  EXPECT_EQ(next(), a);
  EXPECT_TRUE(a->exists);
  ring->remove(b);
  EXPECT_EQ(next(), c) << "a removed one is passed over";
}

// clearCache may drop a graphic that nobody uses, so the same call shows that the hold outlasts
// drawing and ends with destroy.
TEST_F(Members, OfACacheStayLoadedWhileItLives) {
  auto cache = make<backend::system::GraphicCacheSprite>();
  picture("late", 4, 4);
  cache->cache("assets/images/late.png");
  Ref<flixel::graphics::FlxGraphic> late = cache->cachedGraphics[0];
  cache->draw();
  cache->draw();
  FlxG::bitmap->clearCache();
  EXPECT_FALSE(late->isDestroyed);
  cache->destroy();
  FlxG::bitmap->clearCache();
  EXPECT_TRUE(late->isDestroyed);
}

TEST_F(Members, ScreensOfScriptsRememberTheirNameAndData) {
  using backend::scripting::ModState;
  // The rows build on each other, since the last name and data are kept: don't reorder them. No
  // name means the last one; data left out stays with the same name and is dropped by a new one,
  // so B after "A 1" gives "B null".
  struct {
    const char* name;
    Value data;
    const char* shown;
  } cases[] = {{nullptr, {}, "null null"}, {"A", 1, "A 1"}, {nullptr, {}, "A 1"}, {"A", {}, "A 1"},
               {"B", {}, "B null"},        {"C", 2, "C 2"}, {nullptr, 3, "C 3"}};
  for (auto& [name, data, shown] : cases) {
    auto screen = make<ModState>(name, data);
    EXPECT_EQ(Value(screen->scriptName).toString() + " " + screen->data.toString(), shown);
  }
}

class MenuText : public Members {
 protected:
  MenuText() {
    // Widths of 20 and 30 tell the sheets apart in the positions below, and the second alone has a
    // move0003.
    sheet("ui/alphabet", 3, 20);
    sheet("ui/more", 4, 30);
    write("data/alphabet.xml",
          "<a><bold><letter char='A' anim='move0000'/><letter char='B'/>"
          "<letter char='\u00c4' anim='move0003' spritesheet='ui/more'/></bold>"
          "<normal><letter char='a' anim='move0001'/><letter char='\u2192' anim='move0002'/></normal></a>");
    // This static outlives a test, so it is cleared before each one makes letters from its own
    // files.
    menus::ui::AlphaCharacter::__alphaPath = nullptr;
  }
  // Gives each glyph's x, cut to a whole number, with a minus behind a hidden one.
  static std::string places(const Ref<menus::ui::Alphabet>& text) {
    std::string all;
    for (const Ref<FlxSprite>& glyph : text->members.get())
      all += std::to_string(static_cast<int>(glyph->x)) + (glyph->visible ? " " : "- ");
    return all;
  }
};

TEST_F(MenuText, StandsSideBySideAndFollowsItsText) {
  // A Unicode escape takes four hex digits here, so the last A is a letter of its own. The a is 20
  // wide, the space 40 and the arrow 20, which gives 10, 30, 70 and 90.
  auto text = make<menus::ui::Alphabet>(10.0, 5.0, "a \u2192A");
  EXPECT_EQ(places(text), "10 30- 70 90- ") << "no capitals in the normal face";
  EXPECT_EQ(text->members.get()[0]->y, 5 + 110 - 20);
  text->text = "aa";
  text->update(0.1);
  EXPECT_EQ(places(text), "10 30 ");
  text->text = nullptr;
  text->update(0.1);
  EXPECT_EQ(places(text), "");

  auto bold = make<menus::ui::Alphabet>(0.0, 0.0, "aAb", true);
  EXPECT_EQ(places(bold), "0 20 40- ") << "a small letter takes the capital's picture";
  bold->text = "\u00c4A";
  bold->update(0.1);
  EXPECT_EQ(places(bold), "0 30 ") << "a letter from a sheet of its own";
  bold->text = std::string(100'000, 'A');
  bold->update(0.1);
  EXPECT_LT(bold->members->length(), 300) << "letters that no screen has room for";
}

// alpha comes after color and must leave it alone. Normal letters take the colour as offsets,
// 0xff8000 giving 255 and 128, bold ones as multipliers, where ff is 1 and 00 is 0.
TEST_F(MenuText, KeepsItsColourWhenItFades) {
  auto text = make<menus::ui::Alphabet>(0.0, 0.0, "a"), bold = make<menus::ui::Alphabet>(0.0, 0.0, "a", true);
  for (auto& one : {text, bold}) {
    one->color = 0xff8000;
    one->alpha = 0.5;
  }
  auto& added = *text->members.get()[0]->colorTransform;
  auto& multiplied = *bold->members.get()[0]->colorTransform;
  EXPECT_EQ(added.redOffset, 255);
  EXPECT_EQ(added.greenOffset, 128);
  EXPECT_EQ(multiplied.redMultiplier, 1);
  EXPECT_EQ(multiplied.blueMultiplier, 0);
  EXPECT_EQ(multiplied.alphaMultiplier, 0.5);
}

// Typed text starts empty and gains its glyphs over the frames. The line break puts the second one
// at x 0 again.
TEST_F(MenuText, IsTypedLetterByLetterAndEndsWithItsOwner) {
  auto text = make<menus::ui::Alphabet>(0.0, 0.0, "a\na", true, true);
  EXPECT_EQ(places(text), "");
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(places(text), "0 0 ");
  EXPECT_EQ(text->yMulti, 2);
  // Destroyed before its letters appear. The frames that follow compare nothing; they have to pass
  // without the typing touching it.
  auto gone = make<menus::ui::Alphabet>(0.0, 0.0, "aaaa", true, true);
  gone->destroy();
  for (int i = 0; i < 20; ++i) frame();
}

}  // namespace
}  // namespace jivo
