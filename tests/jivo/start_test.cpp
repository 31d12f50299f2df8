#include <gtest/gtest.h>

#include "jivo/Game.h"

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
  game.run("-mod Pack -nocolor");
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_FALSE(game.says("ERROR")) << game.output;
  size_t last = 0;
  for (const char* name : {"[HIGH]High", "Plain", "Pack", "[LOW] Low"}) {
    size_t at = game.output.find("global.hx:2: [HIGH]High own", last);
    EXPECT_NE(at, std::string::npos) << name << game.output;
    last = at + 1;
  }
  EXPECT_TRUE(game.says("frame true"));
}

TEST(Start, BrokenModsAndScriptsDontKeepTheGameFromStarting) {
  Game game;
  game.write("mods/Broken.zip", "PK\3\4 this is no archive");
  game.write("addons/Bad/data/global.hx", "function update(e) { var x = null; x.y(); }\nfunction postUpdate(a, b, c) {}");
  game.write("addons/Worse/data/global.hx", "function update( {");
  game.write("addons/Good/data/global.hx", "function update(elapsed) { trace(\"good\"); }");
  for (int start = 0; start < 2; ++start) {
    game.run("-nocolor" + std::string(start ? "" : " -mod Broken"));
    EXPECT_EQ(game.exitCode, 0);
    EXPECT_TRUE(game.says("Broken")) << game.output;
    EXPECT_TRUE(game.says("Bad:global.hx:1: ")) << game.output;
    EXPECT_TRUE(game.says("global.hx:1: good")) << game.output;
  }
}

TEST(Start, SettingsLastAndAreNeverLost) {
  Game game;
  game.write("mods/A/data/global.hx", "if (Options.hitWindow == 250) Options.hitWindow = 123.5; trace(\"window \" + Options.hitWindow);");
  game.run("-mod A -nocolor");
  EXPECT_TRUE(game.says("Saving settings...")) << game.output;
  game.run("-nocolor");  // the same mod again, without being told
  EXPECT_TRUE(game.says("window 123.5")) << game.output;

  // A record that can't be read is put aside, not overwritten.
  std::filesystem::path record;
  for (auto& entry : std::filesystem::recursive_directory_iterator(game.folder))
    if (entry.is_regular_file() && entry.path().string().find("VantorEngine") != std::string::npos) record = entry;
  ASSERT_FALSE(record.empty());
  std::ofstream(record) << "half a rec";
  game.run("-nocolor");
  EXPECT_EQ(game.exitCode, 0);
  bool kept = false;
  for (auto& entry : std::filesystem::directory_iterator(record.parent_path())) {
    std::ifstream file(entry.path());
    std::string text{std::istreambuf_iterator<char>(file), {}};
    kept |= text == "half a rec";
  }
  EXPECT_TRUE(kept);
}

}  // namespace
