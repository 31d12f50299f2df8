// A game with assets of its own: files that the test writes, found under "assets/" as in a mod.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "flixel/Game.h"
#include "jivo/backend/assets/ModsFolderLibrary.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/modules/JivoCache.h"
#include "lime/graphics/Image.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"

namespace jivo {

class AssetsTest : public flixel::GameTest {
 protected:
  // Gives each test a fresh folder as the default library. Cached frames must go, as the next test
  // may use the same names for other pictures.
  AssetsTest() {
    backend::system::modules::JivoCache::init();
    // Must be an array that can be written to: mkdtemp replaces the X's with the name it has
    // chosen.
    char name[] = "/tmp/vantor-XXXXXX";
    folder = mkdtemp(name);
    auto files = make<backend::assets::ModsFolderLibrary>(folder.string(), "test");
    files->prefix = "assets/";
    openfl::utils::Assets::registerLibrary("default", files);
    backend::assets::Paths::tempFramesCache.clear();
  }
  ~AssetsTest() override {
    openfl::utils::Assets::unloadLibrary("default");
    std::filesystem::remove_all(folder);
  }

  // The stream is a temporary and closes at the end of its statement, so the bytes are on disk
  // before the cache forgets what it knew of the files.
  void write(const std::string& path, std::string_view bytes) const {
    std::filesystem::create_directories((folder / path).parent_path());
    std::ofstream(folder / path, std::ios::binary) << bytes;
    files::invalidateCache();
  }
  // A sheet with so many frames side by side, named "move0000" and on.
  void sheet(const std::string& name, int frames, int side = 10) const {
    std::string xml = "<TextureAtlas>";
    // Frame i begins at i * side, so the third of side 10 has x 20. The names have four digits for
    // up to ten frames.
    for (int i = 0; i < frames; ++i)
      xml += "<SubTexture name='move000" + std::to_string(i) + "' x='" + std::to_string(i * side) + "' y='0' width='" +
             std::to_string(side) + "' height='" + std::to_string(side) + "'/>";
    picture(name, frames * side, side);
    write("images/" + name + ".xml", xml + "</TextureAtlas>");
  }
  void picture(const std::string& name, int width, int height) const {
    auto image = make<lime::graphics::Image>(nullptr, width, height, -1);
    write("images/" + name + ".png", image->encode()->view());
  }

  std::filesystem::path folder;
};

}  // namespace jivo
