// For tests of screens that show what a mod brings, or that write into one.
#pragma once

#include <filesystem>

#include "jivo/Screen.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "openfl/utils/AssetLibrary.h"
#include "runtime/Files.h"

namespace jivo {

// The mod that is played while this lives: files of the test, found under "assets/".
class Mod {
 public:
  explicit Mod(const std::string& name = "mod") : name_(name) {
    char temporary[] = "/tmp/vantor-mods-XXXXXX";
    mods = std::string(mkdtemp(temporary)) + "/";
    folder = mods + name + "/";
    files::makeFolder(folder);
    ModsFolder::modsPath = String(mods);
    ModsFolder::currentModFolder = String(name);
    mount();
  }
  ~Mod() {
    unmount();
    ModsFolder::modsPath = "./mods/";
    ModsFolder::currentModFolder = nullptr;
    std::filesystem::remove_all(mods);
    files::invalidateCache();
  }
  Mod(const Mod&) = delete;

  // As when the game starts with it: what was a folder may be an archive now.
  void mount() {
    unmount();
    library_ = Paths::assetsTree->addLibrary(ModsFolder::loadModLib(String(mods + name_), true, String(name_)));
  }
  void write(const std::string& path, std::string_view content) const { files::write(folder + path, content); }
  void remove(const std::string& path) const {
    std::filesystem::remove(folder + path);
    files::invalidateCache();
  }
  std::string read(const std::string& path) const { return files::readText(folder + path).value_or(""); }

  std::string mods, folder;  // of all mods, and its own among them; both end with a slash

 private:
  using ModsFolder = backend::assets::ModsFolder;
  using Paths = backend::assets::Paths;
  void unmount() { Paths::assetsTree->removeLibrary(library_); }
  std::string name_;
  Ref<lime::utils::AssetLibrary> library_;
};

class ModScreenTest : public ScreenTest {
 protected:
  ModScreenTest() { Main::framerateSprite->visible = false; }
  ~ModScreenTest() override { Main::framerateSprite->visible = true; }
  void write(const std::string& path, std::string_view content) const { mod_.write(path, content); }
  void remove(const std::string& path) const { mod_.remove(path); }
  // "quick" has no music, and its only note is far away.
  void writeSong() const {
    write("songs/quick/charts/normal.json",
          R"({"vantorChart": true, "stage": "stage", "strumLines": [{"characters": ["dad"], "type": 0, "notes": []},
              {"characters": ["bf"], "type": 1, "notes": [{"time": 60000, "id": 0, "type": 0, "sLen": 0}]}]})");
    write("songs/quick/meta.json", R"({"bpm": 240, "needsVoices": false, "difficulties": ["normal"]})");
  }

 private:
  Mod mod_;
};

}  // namespace jivo
