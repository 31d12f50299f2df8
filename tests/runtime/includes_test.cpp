// Who includes whom: packages may only know those below them. Within the game a source file may reach up, because
// that ties no other file to what is above; a header may not.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>

namespace {

// The lowest first.
const char* const packages[] = {
    "runtime",   "sys",        "vscript",      "lime",          "openfl",       "away3d",
    "flixel",    "flxanimate", "flx3d",        "jivo/savedata", "jivo/backend", "jivo/editors/ui",
    "jivo/game", "jivo/menus", "jivo/options", "jivo/editors",  "jivo"};

// Of the same height.
constexpr std::string_view equals[][2] = {{"jivo/menus", "jivo/options"}, {"jivo/savedata", "jivo/backend"}};

int packageOf(const std::string& file) {
  int found = -1;
  for (int i = 0; i < static_cast<int>(std::size(packages)); ++i)
    if (file.starts_with(std::string(packages[i]) + "/") &&
        (found < 0 || std::string_view(packages[i]).size() > std::string_view(packages[found]).size()))
      found = i;
  return found;
}

bool runsUp(int from, int to) {
  if (to <= from) return false;
  return std::none_of(std::begin(equals), std::end(equals),
                      [&](auto& pair) { return pair[0] == packages[from] && pair[1] == packages[to]; });
}

TEST(Includes, NeverRunUp) {
  const std::filesystem::path source = "source";
  int read = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator(source)) {
    const std::string file = entry.path().lexically_relative(source).string();
    const bool header = file.ends_with(".h");
    if ((!header && !file.ends_with(".cpp")) || (!header && file.starts_with("jivo/"))) continue;
    std::ifstream text(entry.path());
    for (std::string line; std::getline(text, line);) {
      if (!line.starts_with("#include \"")) continue;
      const std::string included = line.substr(10, line.find('"', 10) - 10);
      const int from = packageOf(file), to = packageOf(included);
      if (from < 0 || to < 0) continue;
      ++read;
      EXPECT_FALSE(runsUp(from, to)) << file << " includes " << included;
    }
  }
  EXPECT_GT(read, 1000);
}

}  // namespace
