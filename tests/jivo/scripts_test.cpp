// Mods that do what mods do, in the real program.
#include <gtest/gtest.h>

#include "jivo/Game.h"
#include "jivo/backend/scripting/Script.h"
#include "runtime/Class.h"

namespace {

// Looks for the texts in the given order, each from one character behind the start of the last one
// found, so the same text twice needs two places. A missing text fails by itself and leaves last
// where it was, so those after it are still checked. Other output in between is allowed.
void expectLines(const Game& game, std::initializer_list<const char*> lines) {
  size_t last = 0;
  for (const char* line : lines) {
    size_t at = game.output.find(line, last);
    EXPECT_NE(at, std::string::npos) << line << "\n" << game.output;
    if (at != std::string::npos) last = at + 1;
  }
}

TEST(Scripts, ComeFromFilesPacksAndTexts) {
  Game game;
  // A pack is a file name and the code with the separator between them. The loaded script goes by
  // the inner name, so fileName + f(1) gives "a.hx2".
  game.write("mods/M/data/p.pack", "assets/data/a.hx________PACKSEP________function f(a) return a + 1;");
  // score is public and so shared by the pack: one.hx starts it at 1, two.hx raises it to 2 and
  // three.hxs reads that. width belongs to the pack's parent, an object 5 wide at first, hence
  // "one 15" from x = 1 and width 5.
  game.write("mods/M/data/one.hx", R"(public var score = 1; function hook(x) trace("one " + x + width);)");
  // After its first hook this script is disabled and the pack passes it over. A direct call
  // through getByName still reaches it, and that is what brings in three.hxs.
  game.write("mods/M/data/two.hx", R"(
    function hook(x) { score++; trace("two " + score); disableScript(); }
    function more() importScript("data/three");)");
  // Found under data/three although it ends in hxs. Loading it sets the parent's width to 7, so
  // the second hook gives "one 27" and "three 72", the latter from width 7 and score 2.
  game.write("mods/M/data/three.hxs", R"(width = 7; function hook(x) trace("three " + this.width + score);)");
  game.write("mods/M/source/foo/Bar.hx", "import foo.Bar;\nclass Bar { function twice(x) return 2 * x; }");
  // Names of internal C++ types.
  for (const std::string name : {"S", "Kind", "Tag"})
    game.write("mods/M/source/" + name + ".hx", "class " + name + " { function name() return '" + name + "'; }");
  game.write("mods/M/source/foo/Bad.hx", "\xEF\xBB\xBF\nclass Bad { function ( }");
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.Script; import jivo.backend.scripting.ScriptPack; import flixel.FlxObject;
    import foo.Bar; import foo.Bad; import S; import Kind; import Tag;
    var packed = Script.create("assets/data/p.pack"); packed.load(); trace(packed.fileName + packed.call("f", [1]));
    var text = Script.fromString("function f() return 'text';", "a/b.hsc"); text.load(); trace(text.call("f"));
    trace(new Bar().twice(4)); trace(new S().name() + new Kind().name() + new Tag().name());
    var pack = new ScriptPack("Mine"); pack.setParent(new FlxObject(0, 0, 5, 5));
    for (name in ["one", "two", "nothing"]) pack.add(Script.create("assets/data/" + name + ".hx"));
    pack.load(); pack.call("hook", [1]); pack.call("more"); pack.getByName("two.hx").call("more"); pack.call("hook", [2]);
  )");
  game.run("-mod M -nocolor");
  EXPECT_EQ(game.exitCode, 0);
  expectLines(game, {"foo/Bad.hx:2: Unexpected token", "a.hx2", "text", ": 8", "SKindTag", "one 15", "two 2", "one 27",
                     "three 72"});
}

// The engine calls what the script classes override, and they reach the originals through super.
// The update of global.hx is the timetable: its frame numbers have to leave each screen time to be
// made before the next switch.
TEST(Scripts, ExtendTheGameAndLeaveIt) {
  Game game;
  // alpha = 1 passes through Hero's setter and arrives as 0.5. The tween moves a field of the
  // engine and one of the script class, x to 8 and glow to 2, which reads "at 82". held keeps the
  // animation of a hero that nothing else holds and uses it in frame 12. Level's update fails in
  // each frame, yet the screen must be reset, left and destroyed as usual.
  game.write("mods/M/data/global.hx", R"(
    import flixel.FlxState; import flixel.util.FlxTimer;
    import jivo.backend.MusicBeatGroup; import jivo.backend.MusicBeatState;
    class Hub extends ModState {
      function create() { super.create(); trace("hub created"); }
      var steps = 0;
      function update(elapsed) { super.update(elapsed); if (++steps == 2) { trace("hub"); FlxG.switchState(new FlxState()); } }
    }
    class Hero extends FlxSprite {
      var steps = 0; var glow = 0;
      function new() { makeGraphic(4, 4); animation.add("a", [0]); animation.play("a"); }
      function update(elapsed) { super.update(elapsed); steps++; }
      function set_alpha(value) return super.set_alpha(value / 2);
    }
    class Label extends FlxText {
      var steps = 0;
      function update(elapsed) { super.update(elapsed); steps++; }
    }
    class Bar extends MusicBeatGroup {
      var steps = 0;
      function draw() { super.draw(); steps++; }
    }
    class View extends FlxCamera { function alterScreenPosition(thing, point) { point.x += 5; } }
    class Level extends FlxState {
      function create() trace("created " + members.length);
      function update(elapsed) { super.update(elapsed); nothing(); }
      function destroy() { trace("destroyed"); super.destroy(); }
    }
    var frame = 0; var hero; var label; var bar; var held;
    function leave() { MusicBeatState.skipTransOut = true; FlxG.switchState(new Level()); }
    function update(elapsed) {
      frame++;
      if (frame == 4) {
        FlxG.cameras.add(new View());
        FlxG.state.add(hero = new Hero()); FlxG.state.add(label = new Label()); FlxG.state.add(bar = new Bar()); hero.alpha = 1;
        for (i in 0...20) held = new Hero().animation;  // the others go in the next collection
        FlxTween.tween(hero, {x: 8, glow: 2}, 0.0001, {onComplete: function(tween) trace("at " + hero.x + hero.glow)});
        new FlxTimer().start(0.0001, function(timer) trace("timer " + timer.finished));
      }
      if (frame == 8) { trace("steps " + (hero.steps > 2) + (label.steps > 2) + (bar.steps > 2) + hero.alpha); leave(); }
      if (frame == 10) FlxG.resetState();
      if (frame == 12) { held.play("a"); held.update(1); FlxG.switchState(new FlxState()); }
      if (frame == 16) { trace("still here"); FlxG.switchState(new Hub("Hub")); }
    }
  )");
  game.run("-mod M -nocolor", 24);
  EXPECT_EQ(game.exitCode, 0) << game.output;
  // Tween and timer are equally short, so which one ends first is left open and these two are
  // looked for without an order.
  for (const char* line : {"at 82", "timer true"}) EXPECT_TRUE(game.says(line)) << line << game.output;
  // Level is made in frame 8 and again by the reset in frame 10, so "created 0" and "destroyed"
  // stand twice.
  expectLines(game, {"steps truetruetrue0.5", "created 0", "Unknown variable: nothing", "destroyed", "created 0",
                     "destroyed", "still here", "hub created", "hub"});
}

// A reload runs the new code but keeps the values that its variables had. make comes from the
// first version and must go on working, with the class as it is after the reload.
TEST(Scripts, TakeNewCodeAndKeepTheirData) {
  Game game;
  game.write("mods/M/source/foo/Tool.hx", "class Tool {\n function new() trace('tool');\n}");
  // count raises these four variables to 1, which must outlast the 5 that the new file gives them.
  // window is also the name of a variable that scripts get by default.
  game.write("mods/M/data/a.hx", R"(
    class Thing { function name() return "old"; }
    var own = 0, window = 0; public var common = 0; static var all = 0;
    function make() return new Thing().name();
    function count() { own++; window++; common++; all++; return make; })");
  // The empty text after own makes this a string instead of a sum. own, window, common and all
  // stay 1, state and more are new and get 5 and 6, and new sets width to 7: 1151167. The disabled
  // script then shows as false.
  game.write("mods/M/new.hx", R"(
    import foo.Tool;
    class Thing { function name() return "new"; }
    var own = 5, window = 5, state = 5; public var common = 5; static var all = 5; var more = 6;
    function new() { new Tool(); disableScript(); width = 7; }
    function count() return own + "" + window + state + common + all + more + width;)");
  // The third text can't be parsed, so the code before it stays in force and the result doesn't
  // change. A file with nothing but a line break is valid, so after it count is gone and the call
  // gives null.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.Script; import jivo.backend.scripting.ScriptPack; import sys.io.File;
    var pack = new ScriptPack("Mine"); pack.setParent(new FlxSprite());
    var script = Script.create("assets/data/a.hx"); pack.add(script); pack.load();
    var make = script.call("count"); var code = File.getContent("mods/M/new.hx");
    for (text in [code, StringTools.replace(code, '"new"', '"newest"'), "function count( {"]) {
      File.saveContent("mods/M/data/a.hx", text);
      pack.reload();
      trace(script.call("count") + script.active + pack.publicVariables.get("common") + make());
    }
    File.saveContent("mods/M/data/a.hx", "\n");
    pack.reload();
    trace("emptied: " + script.call("count"));
  )");
  game.run("-mod M -nocolor");
  expectLines(game, {"foo/Tool.hx:2: tool", "1151167false1new", "1151167false1newest", "a.hx:1: Unexpected token",
                     "1151167false1newest", "emptied: null"});
}

// a imports b and b imports a again: the second import is refused with a message instead of going
// round and round. Each reload runs the imports anew, and the length of 2 shows that b isn't added
// a second time.
TEST(Scripts, AreImportedOnceHoweverOftenTheyReload) {
  Game game;
  game.write("mods/M/data/a.hx", R"(var b = importScript("data/b"); function name() return "a" + b.call("name");)");
  game.write("mods/M/data/b.hx", R"(function name() return "b"; importScript("data/a");)");
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.Script; import jivo.backend.scripting.ScriptPack;
    var pack = new ScriptPack("Mine"), first = Script.create("assets/data/a.hx"); pack.add(first); pack.load();
    for (i in 0...3) { trace(first.call("name") + pack.scripts.length); pack.reload(); }
  )");
  game.run("-mod M -nocolor");
  expectLines(game, {"b.hx:1: Script at data/a can't be imported by what it imports.", "ab2", "ab2", "ab2"});
}

// A line of the list is a package, a colon and class names; package and name joined by a dot must
// give a class. The path is relative, so the test has to be started from the directory that holds
// tools.
TEST(Scripts, FindEveryClassOfTheFrameworkThatTheyMayExtend) {
  std::ifstream list("tools/bindings/extensible.txt");
  int found = 0;
  for (std::string line; std::getline(list, line);) {
    const size_t colon = line.find(':');
    if (line.starts_with('#') || line.starts_with("jivo") || colon == line.npos) continue;
    std::istringstream names(line.substr(colon + 1));
    for (std::string name; names >> name; ++found)
      EXPECT_TRUE(Class::byName(line.substr(0, colon) + "." + name)) << name;
  }
  // Without this a list that couldn't be opened would pass, as the loop would have nothing to
  // check.
  EXPECT_GT(found, 200);
}

// The engine lists these classes by their full names: one that was renamed would be missing without a word.
TEST(Scripts, KnowTheGamesClassesByTheirShortNames) {
  int found = 0;
  for (const auto& [name, value] : jivo::backend::scripting::Script::getDefaultVariables()) {
    if (name == "window" || name == "state") continue;  // there is none without a game
    ++found;
    EXPECT_FALSE(value.isNull()) << name.str();
  }
  EXPECT_GT(found, 50);
}

// What can't be meant is said, once for each place and with it.
TEST(Scripts, AreToldWhatLooksWrong) {
  Game game;
  game.write("mods/M/data/global.hx", R"(import Sys; var end = Sys.time() + 7, frame = 0; while (Sys.time() < end) {}
    var lost = new FlxSprite(); lost.destroy();
    for (i in 0...3) {
      new FlxSprite().makeGraphic(10, 10, "red");
      FlxTween.tween({x: 1}, {x: 2}, 1, {onCompleted: function(t) {}});
      FlxTween.tween({x: 1}, {x: 2}, 1, {ease: "quadOut", type: 8});
    }
    FlxG.state.add(lost);
    new FlxSprite().loadGraphic(Paths.image("icons/face.png"));
    new FlxSprite().loadGraphic("assets/images/icons/fcae.png");
    new FlxText(0, 0, 0, "text").font = "assets/fonts/nothing.ttf";
    function update(elapsed) { if (++frame == 5) Sys.sleep(2.5); nothing(); }
    var names = [1 => "one"], name = names["a"];
    names.remove("a");
    FlxG.state.add("hello");
    new FlxText(0, 0, 0, "text").borderStyle = "OUTLINE";
    FlxG.camera.follow(new FlxTimer());
    FlxG.state.add(null);
    new FlxTimer().start(function(timer) {}, 1);
    FlxG.keys.anyPressed(["SPACE", "W"]);
    new CustomShader("gray").strength = 1;
    FlxG.save.data["best"] = 5;
    break;
  )");
  game.write("mods/M/shaders/gray.frag", "#pragma header\nvoid main() { gl_FragColor = vec4(0.5); }");
  game.run("-mod M -nocolor", 30);
  const auto count = [&](const std::string& text) {
    int found = 0;
    for (size_t at = 0; (at = game.output.find(text, at)) != std::string::npos; ++at) ++found;
    return found;
  };
  for (const char* hint :
       {"global.hx:4: A number belongs there, not \"red\"", "global.hx:5: Tweens have no option \"onCompleted\"",
        "global.hx:6: ease takes a function such as FlxEase.quadOut, not quadOut",
        "global.hx:8: This flixel.FlxSprite was destroyed",
        "face.png.png\" (global.hx:9, perhaps \"assets/images/icons/face.png\")",
        "fcae.png\" (global.hx:10, perhaps \"assets/images/icons/face.png\")", "nothing.ttf\" (global.hx:11",
        "global.hx:13: The keys of this map are numbers, not \"a\"",
        "global.hx:14: The keys of this map are numbers, not \"a\"",
        "global.hx:15: \"hello\" counts as nothing there: it is no flixel.FlxBasic",
        "global.hx:16: \"OUTLINE\" counts as NONE there: import flixel.text.FlxTextBorderStyle and write "
        "FlxTextBorderStyle.OUTLINE",
        "global.hx:17: this flixel.util.FlxTimer counts as nothing there: it is no flixel.FlxObject",
        "global.hx:19: A number belongs there, not a function", "global.hx:20: A number belongs there, not \"SPACE\"",
        "global.hx:21: The shader has no uniform \"strength\"", "global.hx:22: Only arrays and maps have elements",
        "global.hx:23: A break outside of a loop ends the function",
        "global.hx:1: This has been running for five seconds",
        "M:global.hx:12: global.hx:12: Unknown variable: nothing"})
    EXPECT_EQ(count(hint), 1) << hint << "\n" << game.output;
}

TEST(Scripts, OneThatNeverEndsDoesWhenSomebodyClosesTheGame) {
  Game game;
  // The catch takes what is thrown inside the loop, and update calls forever again should it
  // return, so the interrupt has to get past both. The shell waits a second in the background and
  // then signals its parent, the game; this needs a POSIX shell.
  game.write("mods/M/data/global.hx", R"(import Sys;
    function forever() while (true) try [0].map(x -> x) catch (e:Dynamic) {}
    var frame = 0;
    function update(elapsed) {
      if (++frame == 1) Sys.command("(sleep 1; kill -INT $PPID) &");
      while (true) forever();
    }
  )");
  // A limit far too large to matter: the end has to come from the signal, and still with exit code
  // 0.
  game.run("-mod M -nocolor", 1000000);
  EXPECT_TRUE(game.says("This ran on and on until somebody closed the game")) << game.output;
  EXPECT_EQ(game.exitCode, 0);
}

// The two ways of refusing differ: preventDefault ends the round, so "two" isn't heard, while
// cancel marks the event and lets the others hear it. Both leave cancelled true; with neither it
// is false.
TEST(Scripts, AnEventThatOneKeepsToItselfGoesNoFurther) {
  Game game;
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.Script; import jivo.backend.scripting.ScriptPack;
    import jivo.backend.scripting.events.CancellableEvent;
    for (how in ["", "event.preventDefault();", "event.cancel();"]) {
      var pack = new ScriptPack("Mine");
      for (name in ["one", "two"]) pack.add(Script.fromString("function hook(event) { trace('" + name + "'); " + how + "}", name + ".hx"));
      pack.load();
      trace(pack.event("hook", new CancellableEvent()).cancelled);
    })");
  game.run("-mod M -nocolor");
  EXPECT_EQ(traced(game), "one\ntwo\nfalse\none\ntrue\none\ntwo\ntrue\n") << game.output;
}

// Neither the one that set it off nor those behind it.
TEST(Scripts, OneThatFailsKeepsNobodyElseFromHearing) {
  Game game;
  // two.hx takes a parameter in over and none in hook, the reverse of what it is given, so it
  // fails between one.hx and three.hx. The pack is also called from within its own call, and it
  // holds itself and a null; still each trace comes once.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.Script; import jivo.backend.scripting.ScriptPack;
    import jivo.backend.scripting.events.CancellableEvent;
    var pack = new ScriptPack("Mine");
    pack.add(Script.fromString("function end() { pack.call('over'); trace('went on'); pack.event('hook', event); trace('to the end'); }", "one.hx"));
    pack.add(Script.fromString("function over(event) {} function hook() {}", "two.hx"));
    pack.add(Script.fromString("function over() trace('over'); function hook(event) trace('hook');", "three.hx"));
    pack.set("pack", pack);
    pack.set("event", new CancellableEvent());
    pack.load();
    pack.scripts.push(pack);
    pack.scripts.push(null);
    pack.call("end");)");
  game.run("-mod M -nocolor");
  EXPECT_EQ(traced(game), "over\nwent on\nhook\nto the end\n") << game.output;
  EXPECT_TRUE(game.says("two.hx: ")) << game.output;
}

// Both mods get the same script with their letter in place of MOD, so each listener says whose it
// is. Once a listener of B is heard, the one of A in the same place must be silent.
TEST(Scripts, GlobalListenersEndWithTheirMod) {
  Game game;
  // After the replacement "MOD" == "A" holds in A alone, so B doesn't switch again. The listener
  // from screen.hx waits for the state switch that the change of mod causes and must still be
  // heard then.
  const char* listens = R"(
    import jivo.backend.assets.ModsFolder; import jivo.backend.scripting.Script; import jivo.backend.MusicBeatState;
    import jivo.backend.system.Main; import jivo.options.PlayerSettings; import openfl.Lib;
    class Ear { function hear() trace("MOD object"); }
    FlxG.signals.postUpdate.add(() -> trace("MOD signal"));
    FlxG.signals.postUpdate.add(new Ear().hear);
    FlxG.stage.window.onRender.add(() -> trace("MOD window"));
    PlayerSettings.onAvatarAdd.add(() -> trace("MOD variable"));
    function listen(place, name) place.addEventListener("enterFrame", event -> trace("MOD " + name));
    listen(FlxG.stage, "stage"); listen(FlxG.game, "game"); listen(Main.instance, "main"); listen(Lib.current, "root");
    var frame = 0;
    function postUpdate(elapsed) PlayerSettings.onAvatarAdd.dispatch();
    function update(elapsed) if (++frame == 3 && "MOD" == "A") {
      var screen = Script.fromString("FlxG.signals.preStateSwitch.addOnce(() -> trace('from the screen'));", "screen.hx");
      screen.load();
      trace("leaving");
      MusicBeatState.skipTransOut = true;
      ModsFolder.switchMod("B");
    }
  )";
  for (std::string mod : {"A", "B"}) {
    std::string text = listens;
    for (size_t at; (at = text.find("MOD")) != std::string::npos;) text.replace(at, 3, mod);
    game.write("mods/" + mod + "/data/global.hx", text);
  }
  game.run("-mod A -nocolor", 20);
  for (const char* what : {"object", "signal", "window", "variable", "stage", "game", "main", "root"}) {
    const size_t first = game.output.find(std::string("B ") + what);
    EXPECT_NE(first, std::string::npos) << what << game.output;
    EXPECT_EQ(game.output.find(std::string("A ") + what, first), std::string::npos) << what << game.output;
  }
  expectLines(game, {"leaving", "from the screen", "B "});
}

// The second one of an evening finds what it finds when the game starts with it.
TEST(Scripts, AModLeavesNothingToTheNext) {
  Game game;
  // Changes settings throughout the engine and the game, partly by taking things away, then
  // switches to B. A setting added here also has to be read in B's list, or nobody will notice
  // that it stays. destroy sets two values once more at the last moment, which must not reach B
  // either.
  game.write("mods/A/data/global.hx", R"(
    import flixel.FlxBasic; import flixel.system.scaleModes.RatioScaleMode; import flixel.tweens.FlxTween;
    import flixel.util.FlxTimer; import jivo.backend.MusicBeatState; import jivo.backend.assets.ModsFolder;
    import jivo.backend.scripting.Script; import jivo.backend.system.Main; import jivo.game.PlayState;
    import jivo.menus.PauseSubState;
    import jivo.options.OptionsScreen; import jivo.options.PlayerSettings; import openfl.display.Sprite;
    import openfl.filters.BlurFilter;
    static var redirect = "A";
    var frame = 0;
    function update(elapsed) if (++frame == 3) {
      FlxG.save.data.wins = 1;
      FlxG.save.bind("other");
      FlxG.save.data.wins = 2;
      PauseSubState.script = Paths.SOUND_EXT = PlayState.difficulty = "A";
      FlxG.game.filters = [new BlurFilter()];
      FlxG.game.scaleX = OptionsScreen.optionHeight = FlxG.worldBounds.x = 2;
      FlxG.game.soundTray.addChild(new Sprite());
      FlxG.game.removeChild(FlxG.game.soundTray);
      FlxG.game.soundTray = null;
      FlxG.initialWidth = 960;
      FlxG.scaleMode = new RatioScaleMode();
      FlxG.sound.volume = 0.5;
      FlxG.sound.volumeUpKeys.push(65);
      FlxG.sound.muteKeys = null;
      FlxG.timeScale = 0.5;
      FlxG.fixedTimestep = true;
      FlxG.autoPause = false;
      Options.P1_RESET = null;
      FlxG.updateFramerate = 20;
      FlxG.keys.enabled = FlxG.mouse.enabled = false;
      FlxTween.globalManager.active = FlxTimer.globalManager.active = false;
      Paths.assetsTree.libraries.push(null);
      FlxG.stage.color = 0xff0000;
      FlxG.stage.focus = new Sprite();
      FlxG.stage.window.opacity = 0.5;
      FlxG.stage.window.borderless = FlxG.stage.window.alwaysOnTop = true;
      FlxG.stage.window.resizable = FlxG.stage.window.visible = false;
      Main.instance.setChildIndex(FlxG.game, 1);
      FlxG.stage.addChild(new Sprite());
      FlxG.plugins.add(new FlxBasic());
      PlayerSettings.solo.controls.gamepadsAdded.push(0);
      for (signal in Reflect.fields(FlxG.signals)) Reflect.field(FlxG.signals, signal).removeAll();
      ModsFolder.onModSwitch.removeAll();
      new ModState("Own", "A");
      Script.fromString("FlxG.signals.postStateSwitch.add(() -> trace('of a screen of A'));", "screen.hx").load();
      MusicBeatState.skipTransOut = true;
      ModsFolder.switchMod("B");
    }
    function destroy() FlxG.save.data.wins = FlxG.timeScale = 3;)");
  game.write("mods/B/data/global.hx", R"(
    import flixel.tweens.FlxTween; import flixel.util.FlxTimer; import jivo.backend.scripting.ModState;
    import jivo.backend.system.Main; import jivo.game.PlayState; import jivo.menus.PauseSubState; import jivo.options.OptionsScreen;
    import jivo.options.PlayerSettings;
    static var redirect = "B";
    var frame = 0;
    function update(elapsed) if (++frame == 3)
      for (found in [
        FlxG.save.data.wins, redirect, PauseSubState.script, Paths.SOUND_EXT, PlayState.difficulty, FlxG.game.filters,
        FlxG.game.scaleX, OptionsScreen.optionHeight, FlxG.worldBounds.x, FlxG.game.soundTray.parent, FlxG.game.soundTray.numChildren, FlxG.width, FlxG.scaleMode, FlxG.sound.volume, FlxG.sound.volumeUpKeys, FlxG.sound.muteKeys,
        FlxG.timeScale, FlxG.fixedTimestep, FlxG.autoPause, FlxG.updateFramerate, FlxG.keys.enabled, FlxG.mouse.enabled,
        FlxTween.globalManager.active, FlxTimer.globalManager.active, FlxG.stage.color, FlxG.stage.focus, FlxG.stage.numChildren,
        FlxG.stage.window.opacity, FlxG.stage.window.borderless, FlxG.stage.window.alwaysOnTop,
        FlxG.stage.window.resizable, FlxG.stage.window.visible, Main.instance.getChildIndex(FlxG.game),
        FlxG.plugins.list.length, PlayerSettings.solo.controls.gamepadsAdded, ModState.lastName, ModState.lastData])
        trace(found);)");
  game.run("-mod A -nocolor", 40);
  // Taken before the second run, which replaces the output. 1 is what A wrote to the game's own
  // save, not the 2 or 3 that it wrote later, and B is the mod's own redirect, not the static of
  // the same name in A.
  const std::string second = traced(game);
  EXPECT_TRUE(second.starts_with("1\nB\n")) << game.output;
  // Started without A, B must trace the same lines, so the expected values needn't be written down
  // here. wins is among them: what A saved has to last from one run to the next.
  game.run("-mod B -nocolor");
  EXPECT_EQ(second, traced(game)) << game.output;
}

TEST(Scripts, ModSwitchKeepsGamepadsIfOneIsUnplugged) {
  Game game;
  // Connects two gamepads and takes the first away before the switch. The second must keep its id
  // 1 and stay with player two rather than move up; player one has no gamepad left but still has
  // inputs for accept, hence [[],true].
  game.write("mods/A/data/global.hx", R"(
    import jivo.backend.assets.ModsFolder; import lime.ui.Gamepad;
    var frame = 0;
    function update(elapsed) if (++frame == 3) {
      var first = new Gamepad();
      for (gamepad in [first, new Gamepad()]) Gamepad.onConnect.dispatch(gamepad);
      first.onDisconnect.dispatch();
      ModsFolder.switchMod("B");
    })");
  game.write("mods/B/data/global.hx", R"(
    import jivo.options.PlayerSettings;
    var frame = 0;
    function update(elapsed) if (++frame == 3)
      for (player in [PlayerSettings.player1, PlayerSettings.player2])
        trace([player.controls.gamepadsAdded, player.controls._accept.inputs.length > 0]);)");
  game.run("-mod A -nocolor", 40);
  EXPECT_EQ(traced(game), "[[],true]\n[[1],true]\n") << game.output;
}

TEST(Scripts, StartTheGameOrThemselvesAnewAsOftenAsTheySay) {
  Game game;
  // step outlives each restart while frame starts at 0 again, so each round acts in its second
  // frame. The list of sprites is empty after the first three restarts; the last one, by
  // onModSwitch alone, leaves the earlier sprite in it, so step 4 counts 2.
  game.write("mods/A/data/global.hx", R"(
    import jivo.backend.MusicBeatState; import jivo.backend.assets.ModsFolder;
    static var step = 0;
    static var objects = [];
    var frame = 0;
    function update(elapsed) if (++frame == 2) {
      objects.push(new FlxSprite());
      trace("step " + step + ", objects: " + objects.length);
      MusicBeatState.skipTransOut = true;
      switch (step++) {
        case 0: ModsFolder.reloadMods();
        case 1: FlxG.resetGame();
        case 2: ModsFolder.switchMod("A");
        case 3: ModsFolder.onModSwitch.dispatch("A");
      }
    }
    function destroy() trace("ends");)");
  game.run("-mod A -nocolor", 60);
  EXPECT_EQ(traced(game),
            "step 0, objects: 1\nends\nstep 1, objects: 1\nends\nstep 2, objects: 1\nends\nstep 3, objects: 1\nends\n"
            "step 4, objects: 2\n")
      << game.output;
}

TEST(Scripts, CantKeepThePlayerFromAnotherMod) {
  Game game;
  // A puts its own screen in place of the next one before a switch, and Own does so again when it
  // is destroyed. The change to B must come through all the same.
  game.write("mods/A/data/global.hx", R"(
    import jivo.backend.assets.ModsFolder;
    function preStateSwitch() FlxG.game._requestedState = new ModState("Own");
    function postStateSwitch() if (Std.isOfType(FlxG.state, ModState)) ModsFolder.switchMod("B");)");
  game.write("mods/A/data/states/Own.hx", R"(
    function update(elapsed) {}
    function destroy() FlxG.game._requestedState = new ModState("Own");)");
  game.write("mods/B/data/global.hx", "trace('the next one');");
  game.run("-mod A -nocolor", 90);
  expectLines(game, {"the next one"});
}

TEST(Scripts, WorkOnThreadsWhileTheGameGoesOn) {
  Game game;
  game.write("mods/M/data/work.hx", R"(
    function sum(n) { var all = 0; for (i in 0...n) all += i; return all; }
    function fails() { var x = null; x.y(); }
    function spin() while (true) count++;
    var count = 0;)");
  // Nothing is expected of callEnded next to the sum, since the second sum may still be running.
  // spin has no end: a count above 1000 shows that it runs, and the 20 frames after that show that
  // the game isn't held up.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.scripting.MultiThreadedScript;
    var work = new MultiThreadedScript("assets/data/work.hx"); var endless; var frames = 0;
    for (call in ["fails", "sum", "sum"]) work.call(call, [100]);
    function update(elapsed) {
      if (endless == null && work.returnValue != null) {
        trace("sum " + work.returnValue + work.callEnded);
        work.destroy();
        endless = new MultiThreadedScript("assets/data/work.hx");
        endless.call("spin");
      }
      if (endless != null && endless.count > 1000 && ++frames == 20) trace("spinning " + endless.callEnded);
    }
  )");
  game.run("-mod M -nocolor", 120);
  // The program has to end properly even though spin is still going on its thread.
  EXPECT_EQ(game.exitCode, 0);
  expectLines(game, {"work.hx:3: ", "sum 4950", "spinning false"});
}

}  // namespace
