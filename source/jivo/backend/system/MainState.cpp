#include "jivo/backend/system/MainState.h"

#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/system/CleanEngine.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "jivo/menus/BetaWarningState.h"
#include "jivo/menus/TitleState.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsMenu.h"
#include "openfl/utils/AssetLibrary.h"
#include "runtime/Files.h"
#include "runtime/StringTools.h"

namespace jivo::backend::system {
namespace {

using assets::ModsFolder;
using assets::Paths;
using flixel::FlxG;
using options::Options;
using utils::CoolUtil;

const char* const kScratch = "./.temp/";

// Logs an error if the mod's files are one folder too deep, because it was packed or unpacked with its own folder.
void checkFolderDepth(const Ref<assets::IModsAssetLibrary>& mod, const String& where) {
  if (!mod) return;
  const auto hasFiles = [&](const String& folder) {
    for (const String& inside : mod->getFolders(folder))
      for (const char* known : {"data", "songs", "images", "sounds", "music", "shaders", "videos", "fonts", "models"})
        if (inside.toLowerCase() == known) return true;
    return false;
  };
  if (hasFiles("assets/")) return;
  for (const String& folder : mod->getFolders("assets/"))
    if (hasFiles("assets/"_s + folder + "/"_s))
      Logs::trace(
          where + ": the game finds none of its files, because they lie in a folder \""_s + folder + "\" in it"_s,
          Level::ERROR, ConsoleColor::RED);
}

// Mounts the library of a mod or add-on. Errors are only logged, because a broken mod must not prevent other mods, or
// the game, from starting.
void mount(const String& root, const String& folderName, const String& name) {
  String path = root + folderName;
  std::string archive = files::find(path.str() + ".zip"), folder = files::find(path.view());
  auto report = [&](const String& reason) {
    const char* advice = root.view().ends_with('/') ? "" : " (the path of all mods or add-ons has to end with \"/\")";
    Logs::trace("Could not load \""_s + (archive.empty() ? path : String(archive)) + "\": "_s + reason + advice,
                Level::ERROR, ConsoleColor::RED);
  };
  try {
    if (!folder.empty()) folder += '/';  // with the slash, access() fails if the path is a file
    const bool unpacked = access(folder.c_str(), R_OK | X_OK) == 0;
    if (archive.empty() && !unpacked) report(std::strerror(errno));
    if (!archive.empty() && unpacked)
      Logs::trace(archive + " takes the place of the folder "_s + folder, Level::WARNING);
    const auto library = ModsFolder::loadModLib(path, true, name);
    Paths::assetsTree->addLibrary(library);
    checkFolderDepth(assets::IModsAssetLibrary::resolve(library), archive.empty() ? folder : archive);
  } catch (...) {
    report(currentErrorText());
  }
}

struct Addons {
  std::string_view prefix;
  std::vector<std::string> folders;

  // Mounts the add-ons in reverse order, because the library that is added last has the highest priority.
  void mountAll() const {
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder) {
      std::string_view name = *folder;
      mount(ModsFolder::addonsPath, name,
            prefix.empty() ? String(name) : StringTools::ltrim(name.substr(prefix.size())));
    }
  }
};

// Returns the title screen; at the first call, the beta warning. The environment variable VANTOR_STATE can name another
// screen, such as jivo.menus.FreeplayState.
Ref<flixel::FlxState> firstScreen() {
  if (const char* wanted = std::getenv("VANTOR_STATE")) {
    Class* const type = Class::byName(wanted);
    if (auto screen = type ? type->create(nullptr, 0).to<Ref<flixel::FlxState>>() : nullptr) return screen;
    Logs::trace("VANTOR_STATE: there is no screen \""_s + wanted + "\""_s, Level::ERROR, ConsoleColor::RED);
  }
  if (std::exchange(MainState::betaWarningShown, true)) return make<menus::TitleState>();
  return make<menus::BetaWarningState>();
}

// Static variables of scripts that are kept when the same mod is reloaded: numbers, strings and booleans. A script that
// reloads the mod needs such a variable as a flag, or it would reload the mod endlessly. Objects, such as graphics and
// sounds, are destroyed.
Map<String, Value> plainStaticVariables() {
  auto plain = Map<String, Value>::make();
  for (const auto& [name, value] : scripting::Script::staticVariables)
    if (!value.isNull() && !value.isObject()) plain.set(name, value);
  return plain;
}

}  // namespace

void MainState::create() {
  FlxState::create();
  if (!initiated) Main::loadGameSettings();
  initiated = true;
  cleanEngine();
  if (mod) {
    Options::lastLoadedMod = ModsFolder::currentModFolder = *mod;
    Options::save();
  }
  static String played;
  const bool isOther = std::exchange(played, ModsFolder::currentModFolder) != ModsFolder::currentModFolder;
  scripting::Script::staticVariables = isOther || isChosen ? Map<String, Value>::make() : plainStaticVariables();
  CoolUtil::deleteFolder(kScratch);
  FlxG::bitmap->reset();
  FlxG::sound->destroy(true);
  mountLibraries();
  Main::refreshAssets();
  ModsFolder::onModSwitch->dispatch(ModsFolder::currentModFolder);
  utils::DiscordUtil::init();
  chart::EventsData::reloadEvents();
  menus::TitleState::initialized = false;
  FlxG::switchState(firstScreen());

  CoolUtil::addMissingFolders(kScratch);
  int result = utils::NativeAPI::addFileAttributes(kScratch, utils::FileAttribute::HIDDEN_);
  if (result == 0)
    Logs::trace("Failed to add attributes to "_s + kScratch + " with a code of: "_s + Value(result).toString(),
                Level::WARNING);
}

void MainState::mountLibraries() {
  Paths::assetsTree->reset();
  options::OptionsMenu::mainOptions = nullptr;  // contains options of the previous mods
  Addons low{"[LOW]", {}}, plain{"", {}}, high{"[HIGH]", {}};
  for (const std::string& name : files::list(ModsFolder::addonsPath.view())) {
    if (!files::isFolder(ModsFolder::addonsPath.str() + name)) continue;
    Addons& group = name.starts_with(low.prefix) ? low : name.starts_with(high.prefix) ? high : plain;
    group.folders.push_back(name);
  }
  low.mountAll();
  if (String mod = ModsFolder::currentModFolder) mount(ModsFolder::modsPath, mod, mod);
  plain.mountAll();
  high.mountAll();
}

}  // namespace jivo::backend::system
