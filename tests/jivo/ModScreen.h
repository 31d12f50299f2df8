// For tests of screens that show what a mod brings: files that the test writes, found under "assets/".
#pragma once

#include <filesystem>

#include "jivo/Screen.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/ModsFolderLibrary.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "runtime/Files.h"

namespace jivo {

class ModScreenTest : public ScreenTest {
 protected:
  ModScreenTest() {
    char name[] = "/tmp/vantor-XXXXXX";
    folder_ = mkdtemp(name);
    mod_ = make<backend::assets::ModsFolderLibrary>(folder_.string(), "test"_s);
    mod_->prefix = "assets/"_s;
    backend::assets::Paths::assetsTree->addLibrary(mod_);
    Main::framerateSprite->visible = false;
  }
  ~ModScreenTest() override {
    backend::assets::Paths::assetsTree->removeLibrary(mod_);
    Main::framerateSprite->visible = true;
    std::filesystem::remove_all(folder_);
  }
  void write(const std::string& path, std::string_view bytes) const {
    std::filesystem::create_directories((folder_ / path).parent_path());
    files::write((folder_ / path).string(), bytes);
    files::changed();
  }

 private:
  std::filesystem::path folder_;
  Ref<backend::assets::ModsFolderLibrary> mod_;
};

}  // namespace jivo
