/*
 * Starts the whole game with a command line and judges it by its exit code, its output and the
 * files it leaves behind. Tests first write mods and addons into the folder of a Game, then run
 * it, often with a global.hx whose traces tell what the scripts saw. Files stay between the runs
 * of one Game, and several tests need that: a later run finds the settings, the last mod or the
 * moved folders of an earlier one. Where nothing may be left over, each case makes a Game of its
 * own.
 */
#include <gtest/gtest.h>

#include "jivo/Game.h"
#include "jivo/backend/utils/ZipUtil.h"

namespace {

TEST(Start, CommandLine) {
  const char* help =
      "-- Vantor Engine Command Line help --\n"
      "-help                | Show this help\n"
      "-mod [mod name]      | Load a specific mod\n"
      "-modfolder [path]    | Sets the mod folder path\n"
      "-addonsfolder [path] | Sets the addons folder path\n"
      "-nocolor             | Disables colors in the terminal\n"
      "-nogpubitmap         | Forces GPU only bitmaps off\n";
  // Arguments are taken from left to right, and an option that wants a value takes whatever comes
  // next: in the last case "-help" becomes the name of the mod, so the error is about the addons
  // folder. A folder that doesn't exist ends the run before a later -help is reached.
  const struct {
    const char* arguments;
    int exitCode;
    const char* output;
  } cases[] = {
      {"-help", 0, help},
      {"-mod x -h", 0, help},
      {"nonsense -livereload help", 0, "Unknown command\n"},
      {"-mod", 1, "[ERROR] You need to specify the mod name\n"},
      {"-modfolder", 1, "[ERROR] You need to specify the mod folder path\n"},
      {"-addonsfolder", 1, "[ERROR] You need to specify the addon folder path\n"},
      {"-modfolder ./none/", 1, "[ERROR] Mod folder at \"./none/\" does not exist.\n"},
      {"-addonsfolder ./none/ -help", 1, "[ERROR] Addons folder at \"./none/\" does not exist.\n"},
      {"-mod -help -addonsfolder", 1, "[ERROR] You need to specify the addon folder path\n"},
  };
  Game game;
  for (auto& one : cases) {
    game.run(one.arguments);
    EXPECT_EQ(game.exitCode, one.exitCode) << one.arguments;
    // Only the beginning is compared, so a case need not list what is printed after it.
    EXPECT_EQ(game.output.substr(0, std::string(one.output).size()), one.output) << one.arguments;
  }
}

TEST(Start, GlobalScriptsOfModAndAddonsRunInTheirOrder) {
  Game game;
  const char* script = R"(
    trace(Assets.getText("assets/data/who.txt") + " " + Assets.getText("assets/Data/OWN_" + name + ".txt"));
    function postUpdate(elapsed) { if (!seen) trace("frame " + (elapsed >= 0)); seen = true; }
    var seen = false;
  )";
  for (const char* mod : {"mods/Pack", "addons/[LOW] Low", "addons/Plain", "addons/[HIGH]High"}) {
    std::string name = std::filesystem::path(mod).filename();
    game.write(std::string(mod) + "/data/who.txt", name);
    game.write(std::string(mod) + "/data/own_" + name + ".txt", "own");
    game.write(std::string(mod) + "/data/global.hx", "var name = \"" + name + "\";" + script);
  }
  game.write("addons/Pack/data/other.txt", "");  // named like the mod, whose script runs only once
  game.run("-mod Pack -nocolor");
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_FALSE(game.says("ERROR")) << game.output;
  size_t last = 0;
  // Every script reads who.txt from the addon that comes first, so all four lines are alike and
  // the names here only label a failure. Each search begins behind the last find, so four finds
  // mean four lines.
  for (const char* name : {"[HIGH]High", "Plain", "Pack", "[LOW] Low"}) {
    size_t at = game.output.find("global.hx:2: [HIGH]High own", last);
    EXPECT_NE(at, std::string::npos) << name << game.output;
    last = at + 1;
  }
  // A fifth line would mean that some script ran twice.
  EXPECT_EQ(game.output.find("global.hx:2: ", last), std::string::npos) << game.output;
  EXPECT_TRUE(game.says("frame true"));
}

TEST(Start, AModWorksAlikeAsAFolderAnArchiveAndAnAddon) {
  Game game;
  game.write("mods/M/data/Names.txt", "Anna");
  game.write("mods/M/data/events/Shake.json", "{\"params\": []}");
  game.write("mods/M/songs/My Song/charts/Hard.json", "{}");
  // The update runs once, since it disables its own script; otherwise each further frame would add
  // a line and the exact comparison would fail. Names.txt is asked for through ".." and in another
  // case.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.chart.EventsData;
    import jivo.menus.FreeplaySonglist;
    trace(Assets.exists("assets/songs/My Song") + " " + Assets.getText("assets/data/events/../names.TXT"));
    trace(Paths.getFolderContent("data", true, false) + " " + Paths.getFolderDirectories("data", true, false));
    function update(elapsed) {
      trace(EventsData.eventsList.pop() + " " + FreeplaySonglist.get().songs[0].name);
      disableScript();
    }
  )");
  const std::string traces = "true Anna\n[data/global.hx,data/Names.txt] [data/events]\nShake My Song\n";
  game.run("-mod M");
  EXPECT_EQ(traced(game), traces) << game.output;

  const std::filesystem::path folder = game.folder / "mods/M", addons = game.folder / "addons";
  // The archive is made from the folder while that still lies in mods, and closed before the game
  // reads it.
  const auto archive = jivo::backend::utils::ZipUtil::createZipFile(folder.string() + ".zip");
  jivo::backend::utils::ZipUtil::writeFolderToZip(archive, folder.string());
  archive->flush();
  archive->close();
  // A rename doesn't create the folder it moves into, so addons must be there before the last
  // step.
  std::filesystem::create_directory(addons);
  // Out of mods, the folder can't stand in for the archive, so the same traces must come from the
  // archive alone.
  std::filesystem::rename(folder, game.folder / "M");
  game.run("-mod M");
  EXPECT_EQ(traced(game), traces) << game.output;

  std::filesystem::remove(folder.string() + ".zip");
  std::filesystem::rename(game.folder / "M", addons / "M");
  // No -mod this time: an addon is loaded without being named.
  game.run();
  EXPECT_EQ(traced(game), traces) << game.output;
}

// What beginners get wrong most often would leave them in the dark.
TEST(Start, SlipsOfModsAreNamedInOneLineEach) {
  Game game;
  game.screen = "jivo.game.PlayState";
  game.write("addons/Deep/Deep/data/global.hx", "");
  game.write("addons/Both/data/global.hx", "");
  // The smallest valid archive: the four bytes that mark the end record and 18 zeros, 22 bytes
  // with no entry. It only has to share its name with the folder.
  game.write("addons/Both.zip", std::string("PK\5\6") + std::string(18, '\0'));
  game.write("mods/M/data/events/Shake.hx", "");
  game.write("mods/M/data/freeplaySonglist.txt", "gust\ngusd\n");
  // "mine" is as unknown as "sprit", but stage.hx gives it a sprite, so only "sprit" may be
  // reported. The first sprite asks for two animations, yet its picture may be named only once.
  game.write("mods/M/data/stages/stage.xml", R"(<stage folder="menus">
    <high-memory/> <sprit name="a"/> <mine/>
    <sprite name="whole" sprite="menuDesat"><anim name="bob" anim="bob"/><anim name="up" anim="up"/></sprite>
    <sprite name="arrow" sprite="storymenu/assets"><anim name="bob" anim="arow"/></sprite>
  </stage>)");
  game.write("mods/M/data/stages/stage.hx",
             "function onStageNodeParsed(event) if (event.name == 'mine') event.sprite = new FlxSprite();");
  // Frame 5 reads the song list and asks for a state that no mod has. From frame 10 on, once that
  // state is shown, BACK is pressed from the script, and the trace proves that the player gets
  // back to the main menu from there.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.MusicBeatState;
    import jivo.menus.FreeplaySonglist;
    var frame = 0;
    function update(elapsed) {
      if (++frame == 5) { FreeplaySonglist.get(); FlxG.game._requestedState = new ModState("Jukebx"); }
      if (frame < 10 || !Std.isOfType(FlxG.state, ModState)) return;
      MusicBeatState.skipTransOut = true;
      FlxG.state.controls.BACK;  // what was read in a frame can be written
      FlxG.state.controls.BACK = true;
    }
    function preStateCreate(state) if (Std.isOfType(state, MainMenuState)) trace("back");
  )");
  game.run("-mod M -nocolor", 300);
  EXPECT_EQ(traced(game), "back\n") << game.output;
  for (const std::string slip :
       {"lie in a folder \"Deep\"", "Both.zip takes the place of the folder",
        "data/events/Shake.hx belongs to no event", "\"gusd\" can't be played",
        "data/stages/stage.xml: there is no element \"sprit\"", "images/menus/menuDesat.png is shown whole",
        "assets.png begins with \"arow\"", "no mod has data/states/Jukebx.hx"}) {
    // A second find would mean that the same slip is told twice, so the search goes on behind the
    // first.
    const size_t at = game.output.find(slip);
    EXPECT_NE(at, std::string::npos) << slip << "\n" << game.output;
    EXPECT_EQ(game.output.find(slip, at + 1), std::string::npos) << slip;
  }
  // These are right as they stand and must not be complained about.
  for (const char* fine : {"\"mine\"", "\"high-memory\"", "\"gust\""}) EXPECT_FALSE(game.says(fine)) << fine;
}

TEST(Start, BrokenModsAndScriptsDontKeepTheGameFromStarting) {
  Game game;
  game.write("mods/Broken.zip", "PK\3\4 this is no archive");
  game.write("addons/Bad/data/global.hx",
             "function update(e) { var x = null; x.y(); }\nfunction postUpdate(a, b, c) {}");
  game.write("addons/Worse/data/global.hx", "function update( {");
  game.write("addons/Good/data/global.hx", "function update(elapsed) { trace(\"good\"); }");
  for (int start = 0; start < 2; ++start) {
    // Only the first start names the mod. The second has to come up with the broken one
    // remembered, and still tells of it.
    game.run("-nocolor" + std::string(start ? "" : " -mod Broken"));
    EXPECT_EQ(game.exitCode, 0);
    EXPECT_TRUE(game.says("Broken")) << game.output;
    EXPECT_TRUE(game.says("Bad:global.hx:1: ")) << game.output;
    EXPECT_TRUE(game.says("Worse:global.hx:1: ")) << game.output;
    EXPECT_TRUE(game.says("global.hx:1: good")) << game.output;
  }
}

// An archive with one packed entry that holds more than it says.
std::string damagedArchive(const std::string& name) {
  const std::string data = "\x4b\x4c\x4c\x4c\x4c\x04\x00";  // "aaaaa"
  std::string header = "PK\3\4";
  // Appends a number with its lowest byte first, as the zip format wants it: put(4, 20) gives 14
  // 00 00 00 in hex.
  auto put = [&](int size, size_t number) {
    for (; size > 0; --size, number >>= 8) header += static_cast<char>(number);
  };
  // These calls fill the local header in order, some covering two fields at once: version and
  // flags, method 8 for deflate, then time, date and checksum as zeros. The packed size follows,
  // then 2 as the unpacked size, though the data holds five letters. The last call writes the
  // length of the name and, in its upper two bytes, an empty extra field.
  put(4, 20);
  put(2, 8);
  put(8, 0);
  put(4, data.size());
  put(4, 2);
  put(4, name.size());
  // The end record counts no entries, so the file can only be found through its local header.
  return header + name + data + "PK\5\6" + std::string(18, '\0');
}

TEST(Start, DamagedFilesCountAsMissing) {
  Game game;
  game.write("mods/Font.zip", damagedArchive("fonts/vcr.ttf"));
  game.write("mods/Script.zip", damagedArchive("data/global.hx"));
  game.write("mods/Pack.zip", damagedArchive("data/global.pack"));
  game.write("mods/Text.zip", damagedArchive("data/a.txt"));
  // This addon runs with every mod below, so the text and the font are asked for each time, and
  // the mod decides which of them is damaged.
  game.write("addons/Reader/data/global.hx",
             "Assets.loadText('assets/data/a.txt').onError(function(error) trace('told ' + error));\n"
             "function postStateSwitch() FlxG.state.add(new FlxText(0, 0, 0, 'A').setFormat(Paths.font('vcr.ttf')));");
  const struct {
    const char* mod;
    const char* output;
  } cases[] = {
      {"Font", "Could not read \"assets/fonts/vcr.ttf\": Invalid compressed data for fonts/vcr.ttf"},
      {"Pack", "Error while reading assets/data/global.pack: Invalid compressed data for data/global.pack"},
      {"Script", "Error while reading assets/data/global.hx: Invalid compressed data for data/global.hx"},
      {"Text", "told Invalid compressed data for data/a.txt"},
      {"None", "Could not load \"./mods/None\": No such file or directory"},
  };
  for (auto& one : cases) {
    game.run(std::string("-nocolor -mod ") + one.mod);
    EXPECT_EQ(game.exitCode, 0);
    EXPECT_TRUE(game.says(one.output)) << game.output;
  }
}

TEST(Start, ScriptsMeetWhatTheyKnow) {
  for (const char* script :
       {"controls", "data", "editor", "faults", "framework", "libraries", "names", "platform", "system"}) {
    // A new game for each script, so no settings or saves of one reach the next.
    Game game;
    // The path is relative to the working directory. If the file can't be opened, global.hx is
    // empty, "all checked" never appears and the test fails.
    std::ifstream file(std::string("tests/jivo/scripts/") + script + ".hx");
    game.write("mods/A/data/global.hx", std::string(std::istreambuf_iterator<char>(file), {}));
    game.run("-nocolor -mod A", 30);
    EXPECT_TRUE(game.says("all checked")) << game.output;
    EXPECT_FALSE(game.says("BAD")) << game.output;
  }
}

TEST(Start, ModsThatAreMadeMeanwhileBelongWhereTheGameWasStarted) {
  // A mods folder in the working directory would be taken into account as well, and the list would
  // not be just [Late].
  if (std::filesystem::exists("mods")) GTEST_SKIP() << "those beside the game count";
  Game game;
  // This removes a link or an empty folder; a filled one would make it throw.
  std::filesystem::remove(game.folder / "assets");
  // The folder is made and listed in the same script, so a mod must show up without a restart.
  game.write("addons/A/data/global.hx", R"(
      import jivo.backend.assets.ModsFolder;
      import sys.FileSystem;
      FileSystem.createDirectory(ModsFolder.modsPath + "Late");
      trace("mods " + ModsFolder.getModsList());)");
  game.run("-nocolor");
  EXPECT_TRUE(game.says("mods [Late]")) << game.output;
  EXPECT_TRUE(std::filesystem::exists(game.folder / "mods/Late"));
}

TEST(Start, SettingsLastAndAreNeverLost) {
  Game game;
  // The condition holds only on the first run, while the setting is at 250. Later the trace can
  // show 123.5 only if it was read back from the record.
  game.write("mods/A/data/global.hx", R"(
      if (Options.hitWindow == 250) Options.hitWindow = 123.5;
      trace("window " + Options.hitWindow + ", wins " + FlxG.save.data.wins);
      FlxG.save.data.wins = 3;)");
  // The folder is called "A", so the name of a mod is found in any case.
  game.run("-mod a -nocolor");
  EXPECT_TRUE(game.says("Saving settings...")) << game.output;
  game.run("-nocolor");  // the same mod again, without being told
  EXPECT_TRUE(game.says("window 123.5, wins 3")) << game.output;

  std::filesystem::path record;
  for (auto& entry : std::filesystem::recursive_directory_iterator(game.folder))
    if (entry.path().filename() == "options.json") record = entry;
  // The code below writes to this path, so there is no sense in going on without it.
  ASSERT_FALSE(record.empty());

  // Values of another kind become what the setting is; what a later version added stays.
  std::ofstream(record) << "\xEF\xBB\xBF"
                           R"({"downscroll": 1, "ghostTapping": "yes", "framerate": 60.7, "P1_UP": [1, 2.9, null],
      "P2_UP": "none", "autoPause": null, "freeplayLastSong": 12, "later": [1], "lastLoadedMod": "A",
      "hitWindow": "wide", "maxUndos": true})";
  // Each of the four settings gets a text, an object and a list of text, and must keep its value.
  // Only "90" for maxUndos can be read as what the setting is.
  game.write("mods/A/data/global.hx", R"(
      import jivo.options.PlayerSettings;
      for (name in ["downscroll", "framerate", "P1_UP", "hitWindow"])
        for (wrong in ["wide", {}, ["x"]]) Reflect.setProperty(Options, name, wrong);
      Options.maxUndos = "90";
      trace([for (name in ["downscroll", "ghostTapping", "framerate", "P1_UP", "P2_UP", "autoPause", "freeplayLastSong",
          "hitWindow", "maxUndos"])
        Reflect.field(Options, name)].join(" "));
      trace("keys " + [for (input in PlayerSettings.player1.controls._up.inputs) input.inputID]); )");
  game.run("-nocolor");
  // 1 becomes true, 60.7 loses its fraction, 2.9 and null in the list become 2 and 0, and 12
  // becomes text. "none", null and "wide" leave [38], true and 250 in place. The mark of three
  // bytes before the record must not disturb the reading.
  EXPECT_TRUE(game.says("true false 60 [1,2,0] [38] true 12 250 90\r\n")) << game.output;
  EXPECT_TRUE(game.says("keys [1,2,0]")) << game.output;
  // The run has saved the record again, so the unknown key was carried through reading and
  // writing.
  EXPECT_NE(game.read(std::filesystem::relative(record, game.folder)).find("later"), std::string::npos);

  // Nobody could play at one frame a second, not even to put it right.
  std::ofstream(record) << R"({"framerate": 0, "lastLoadedMod": "A"})";
  game.write("mods/A/data/global.hx",
             "trace('rate ' + Options.framerate + ' ' + FlxG.updateFramerate + ' ' + FlxG.autoPause);");
  game.run("-nocolor");
  // 0 is raised to 30 both in the options and in the running game, and autoPause, which the record
  // leaves out, is true.
  EXPECT_TRUE(game.says("rate 30 30 true")) << game.output;

  // A record that can't be read is put aside, not overwritten.
  std::ofstream(record) << "half a rec";
  game.run("-nocolor");
  EXPECT_EQ(game.exitCode, 0);
  bool kept = false;
  for (auto& entry : std::filesystem::directory_iterator(record.parent_path())) {
    if (!entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    std::string text{std::istreambuf_iterator<char>(file), {}};
    // The name of the copy doesn't matter: one file beside the record with exactly the old text is
    // enough.
    kept |= text == "half a rec";
  }
  EXPECT_TRUE(kept);
}

TEST(Start, AScriptThatEndsTheGameSavesAsEveryEndDoes) {
  // The exit comes from an update, from drawing, from a second thread, and from a handler that
  // runs when the end is already under way. In the third, wins turns 2 so that only one thread is
  // started; it is the script's own variable, not the saved 5.
  for (const char* way :
       {"function update(elapsed) Sys.exit(3);", "FlxG.signals.preDraw.add(function() Sys.exit(3));",
        "function update(elapsed) if (wins == 1) { wins = 2; ThreadUtil.createSafe(function() Sys.exit(3)); }",
        "Application.current.onExit.add(function(code) Sys.exit(3));"}) {
    Game game;
    game.write("mods/A/data/global.hx", std::string(R"(
        import jivo.backend.utils.ThreadUtil;
        import lime.app.Application;
        import Sys;
        var wins = 1;
        FlxG.save.data.wins = 5;
        Options.hitWindow = 123.5;
        )") + way);
    game.run("-nocolor -mod A", 60);
    EXPECT_EQ(game.exitCode, 3) << way << game.output;
    std::string saved;
    // Both files must be complete although the script ends the process itself.
    for (const char* name : {"save", "options"})
      saved += game.read(std::string(".local/share/VantorEngine/") + name + ".json");
    EXPECT_NE(saved.find("\"wins\": 5"), std::string::npos) << way;
    EXPECT_NE(saved.find("\"hitWindow\": 123.5"), std::string::npos) << way;
  }
}

TEST(Start, LogsInOneFormAndTellsWhatEndedIt) {
  Game game;
  // A list given to warn makes one line for each item, and the unknown level 7 is shown as
  // INFORMATION. The listener then fails outside any script function, which must end the game with
  // code 1 and name the method that failed.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.system.Logs; import openfl.display.Sprite;
    FlxG.log.warn(["one", "two"]); Logs.trace("odd level", 7);
    FlxG.stage.addEventListener("enterFrame", new Sprite().addChild);  // which wants an object, not an event
  )");
  game.run("-nocolor -mod M");
  EXPECT_EQ(game.exitCode, 1);
  for (const char* text : {"  |   WARNING   ] [FLIXEL] one\r\n", "  |   WARNING   ] [FLIXEL] two\r\n",
                           "  | INFORMATION ] odd level\r\n", "Vantor Engine Crash Handler\nUncaught Error:Null Object",
                           "openfl.display.DisplayObjectContainer - addChild\r\n"})
    EXPECT_TRUE(game.says(text)) << game.output;
}

TEST(Start, ClosesWhenAskedAndEndsWhenAScriptNeverReturns) {
  Game game;
  // $PPID is the parent of the shell, which is the game itself, so it gets the signal while its
  // script is still loading.
  game.write("mods/Asks/data/global.hx", "import Sys; Sys.command(\"kill -TERM $PPID\");");
  game.run("-mod Asks -nocolor", 0);  // no limit of frames
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_TRUE(game.says("Saving settings...")) << game.output;
  // Here the script never gives control back, so an orderly end can't be reached and only a code
  // other than 0 is asked for.
  game.write("mods/Hangs/data/global.hx", "import Sys; while (true) Sys.command(\"kill -TERM $PPID\");");
  game.run("-mod Hangs -nocolor", 0);
  EXPECT_NE(game.exitCode, 0);
}

TEST(Start, WhateverEndsItUnsavedWorkIsKept) {
  for (const std::string end :
       {R"(Sys.command("kill -TERM $PPID"))", R"(FlxG.stage.addEventListener("enterFrame", new Sprite().addChild))"}) {
    Game game;
    game.write("mods/M/songs/tune/charts/hard.json", R"({"vantorChart": true, "events": [], "strumLines": [
      {"type": 1, "characters": ["bf"], "notes": [{"time": 1000, "id": 0, "type": 0, "sLen": 0}]}]})");
    // Waits for the editor and its list of undos, then makes a change and ends the game at once.
    // As the change sets unsaved, the function returns early from then on and the end is asked for
    // only once.
    game.write("mods/M/data/global.hx", R"(
      import jivo.editors.charter.Charter; import openfl.display.Sprite; import Sys;
      var frames = 0;
      function update(elapsed) {
        if (++frames == 3) FlxG.switchState(new Charter("tune", "hard"));
        var editor = Charter.instance;
        if (editor == null || Charter.undos == null || Charter.undos.unsaved) return;
        editor._note_selectall();
        editor.changeNoteSustain(1);
        )" + end + "; }");
    game.run("-mod M -nocolor", 600);
    const std::filesystem::path folder = game.folder / "mods/M/songs/tune/autosaves";
    // Listing a folder that doesn't exist would throw, so the test stops here with the output
    // instead.
    ASSERT_TRUE(std::filesystem::exists(folder)) << end << game.output;
    for (const auto& file : std::filesystem::directory_iterator(folder))
      EXPECT_TRUE(game.says(file.path().filename())) << game.output;
  }
}

}  // namespace
