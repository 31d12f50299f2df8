#include "jivo/backend/system/MainState.h"

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "jivo/menus/StartState.h"
#include "jivo/options/Options.h"
#include "openfl/utils/AssetLibrary.h"
#include "runtime/Files.h"
#include "runtime/StringTools.h"

namespace jivo::backend::system {
namespace {

using assets::ModsFolder;
using assets::Paths;
using flixel::FlxG;
using utils::CoolUtil;

const char* const kScratch = "./.temp/";

// A broken mod must not keep the others, or the game, from starting.
void mount(const String& path, const String& name) {
  try {
    Paths::assetsTree->addLibrary(ModsFolder::loadModLib(path, true, name));
  } catch (...) {
    Logs::trace("Could not load \""_s + path + "\": "_s + currentErrorText(), Level::ERROR, ConsoleColor::RED);
  }
}

struct Addons {
  std::string_view prefix;
  std::vector<std::string> folders;

  // What is mounted last is looked up first, so the first of the list comes last.
  void mountAll() const {
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder)
      mount(ModsFolder::addonsPath + String(*folder),
            StringTools::ltrim(std::string_view(*folder).substr(prefix.size())));
  }
};

}  // namespace

void MainState::create() {
  FlxState::create();
  if (!initiated) Main::loadGameSettings();
  initiated = true;
  CoolUtil::deleteFolder(kScratch);
  options::Options::save();
  FlxG::bitmap->reset();
  FlxG::sound->destroy(true);
  mountLibraries();
  Main::refreshAssets();
  ModsFolder::onModSwitch->dispatch(ModsFolder::currentModFolder);
  FlxG::switchState(make<menus::StartState>());

  CoolUtil::addMissingFolders(kScratch);
  int result = utils::NativeAPI::addFileAttributes(kScratch, utils::FileAttribute::HIDDEN_);
  if (result == 0)
    Logs::trace("Failed to add attributes to "_s + kScratch + " with a code of: "_s + Value(result).toString(),
                Level::WARNING);
}

void MainState::mountLibraries() {
  Paths::assetsTree->reset();
  Addons low{"[LOW]", {}}, plain{"", {}}, high{"[HIGH]", {}};
  for (const std::string& name : files::list(ModsFolder::addonsPath.view())) {
    if (!files::isFolder(ModsFolder::addonsPath.str() + name)) continue;
    Addons& group = name.starts_with(low.prefix) ? low : name.starts_with(high.prefix) ? high : plain;
    group.folders.push_back(name);
  }
  low.mountAll();
  if (ModsFolder::currentModFolder)
    mount(ModsFolder::modsPath + ModsFolder::currentModFolder, ModsFolder::currentModFolder);
  plain.mountAll();
  high.mountAll();
}

}  // namespace jivo::backend::system
