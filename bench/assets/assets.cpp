// Time to look up assets while ten mods are loaded, most of which don't contain them.
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "openfl/utils/AssetLibrary.h"

namespace fs = std::filesystem;
using namespace jivo::backend::assets;

int main() {
  World::Lock lock;
  // Leftovers of an aborted run are removed before the mods are written, because stray files would
  // change the number found.
  fs::path root = fs::temp_directory_path() / "vantor-bench-assets";
  fs::remove_all(root);
  constexpr int kMods = 10, kFiles = 50;
  // The folder repeats after kFiles sprites: 53 gives "images/Stage3/sprite53.png".
  auto name = [](int i) {
    return "images/Stage" + std::to_string(i % kFiles) + "/sprite" + std::to_string(i) + ".png";
  };
  Ref<AssetsLibraryList> mods = make<AssetsLibraryList>(make<lime::utils::AssetLibrary>());
  for (int mod = 0; mod < kMods; ++mod) {
    fs::path folder = root / ("Mod" + std::to_string(mod));
    // Steps of kMods give every mod its own 100 of the 1,000 sprites: Mod3 gets 3, 13, 23 up to
    // 993, so no sprite is in two mods.
    for (int i = mod; i < kFiles * 20; i += kMods) {
      fs::create_directories((folder / name(i)).parent_path());
      std::ofstream(folder / name(i)) << i;
    }
    mods->addLibrary(ModsFolder::loadModLib(folder.string()));
  }
  double best = 1e9;
  int found = 0;
  for (int round = 0; round < 7; ++round) {
    auto start = std::chrono::steady_clock::now();
    found = 0;
    // Numbers 1000 to 1999 were never written, so half of the look-ups ask for a sprite that no
    // mod has.
    for (int i = 0; i < 10000; ++i) found += mods->exists(String("assets/" + name(i % 2000)));
    std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    best = std::min(best, time.count());
  }
  // Written after the libraries were loaded and looked up in capitals, so this checks both late
  // files and case.
  std::ofstream(root / "Mod3" / "new.txt") << "new";
  bool sees = mods->exists("assets/NEW.txt");
  std::printf("10,000 look-ups in ten mods %6.1f ms (%d found, a new file is %s)\n", best, found,
              sees ? "found, too" : "NOT FOUND");
  fs::remove_all(root);
}
