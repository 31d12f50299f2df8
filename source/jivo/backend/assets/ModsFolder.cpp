/*
 * Lists the installed mods, switches between them and wraps a mod's files in a library that the
 * asset system can use. A switch only opens a MainState that carries the chosen name, except for
 * the first one, which sets the name directly. Loading goes from loadModLib() to the folder or zip
 * variant, and both end in prepareModLibrary(), which hides the mod's library behind an OpenFL
 * handle. IModsAssetLibrary::resolve() later gets the mod's library back from that handle.
 */
#include "jivo/backend/assets/ModsFolder.h"

#include "flixel/FlxG.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/ModsFolderLibrary.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/assets/ZipFolderLibrary.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/options/Options.h"
#include "openfl/text/Font.h"
#include "openfl/utils/AssetLibrary.h"
#include "openfl/utils/AssetManifest.h"
#include "runtime/Files.h"

namespace jivo::backend::assets {

using options::Options;

void ModsFolder::init() {
  // A saved mod may have been deleted since the last run; the choice then falls back to no mod.
  if (!getModsList().contains(Options::lastLoadedMod)) Options::lastLoadedMod = nullptr;
}

// Sets the first mod at once. Later mods are set by MainState, after the old screen has closed: until then, that screen
// may save data of its mod, and a script can veto the switch.
void ModsFolder::switchMod(const String& mod) {
  if (__firstTime) {
    currentModFolder = Options::lastLoadedMod = mod;
    // __firstTime is still true here, so this call opens no state and merely clears the flag. The
    // next switchMod() therefore goes through MainState.
    return reloadMods();
  }
  Ref<system::MainState> start = make<system::MainState>();
  start->mod = mod;
  flixel::FlxG::switchState(start);
}

void ModsFolder::reloadMods() {
  // This MainState gets no mod name, unlike the one in switchMod().
  if (!__firstTime) flixel::FlxG::switchState(make<system::MainState>());
  __firstTime = false;
}

Array<String> ModsFolder::getModsList() {
  auto mods = Array<String>::make();
  for (const std::string& name : files::list(modsPath.view())) {
    AssetPathParts parts(name);
    // The folder test comes first, so a folder keeps its full name even with a dot in it, while
    // "Pack.zip" is listed as "Pack". A folder and a zip file of the same name give two entries.
    if (files::isFolder(modsPath.str() + name))
      mods.push(name);
    else if (String(parts.extension).toLowerCase() == "zip")
      mods.push(parts.name);
  }
  return mods;
}

Array<String> ModsFolder::getLoadedMods() {
  auto mods = Array<String>::make();
  // The handles in the tree must be resolved to reach modName; libraries of other kinds are left
  // out.
  for (const Ref<lime::utils::AssetLibrary>& library : Paths::assetsTree->libraries)
    if (auto mod = IModsAssetLibrary::resolve(library)) mods.push(mod->modName);
  return mods;
}

Ref<openfl::utils::AssetLibrary> ModsFolder::loadModLib(const String& path, bool force, const String& modName) {
  String archive = path + ".zip"_s;
  // Only the library's name is put in lower case. The path keeps its case, because it is used to
  // find the files.
  if (!files::find(archive.view()).empty()) return loadLibraryFromZip(path.toLowerCase(), archive, force, modName);
  return loadLibraryFromFolder(path.toLowerCase(), path, force, modName);
}

Ref<openfl::utils::AssetLibrary> ModsFolder::loadLibraryFromFolder(const String& libName, const String& folder,
                                                                   bool force, const String& modName) {
  return prepareModLibrary(libName, make<ModsFolderLibrary>(folder, libName, modName), force);
}

Ref<openfl::utils::AssetLibrary> ModsFolder::loadLibraryFromZip(const String& libName, const String& zipPath,
                                                                bool force, const String& modName) {
  return prepareModLibrary(libName, make<ZipFolderLibrary>(zipPath, libName, modName), force);
}

Ref<openfl::utils::AssetLibrary> ModsFolder::prepareModLibrary(const String& libName, const Ref<IModsAssetLibrary>& lib,
                                                               bool force) {
  Ref<openfl::utils::AssetLibrary> handle = prepareLibrary(libName, force);
  // Replaces the prefix from the library's constructor, which contains the library name. With
  // plain "assets/" the mod answers to the same ids as the game's files and can override them:
  // "assets/data/a.txt" is "data/a.txt" in the mod's folder.
  lib->prefix = "assets/"_s;
  // From here on the handle stands for the mod's library; resolve() depends on this link.
  handle->__proxy = lib;
  return handle;
}

Ref<openfl::utils::AssetLibrary> ModsFolder::prepareLibrary(const String& libName, bool) {
  // The manifest gets a name but no asset entries, as the proxy set by prepareModLibrary()
  // supplies the files.
  Ref<openfl::utils::AssetManifest> manifest = make<openfl::utils::AssetManifest>();
  manifest->name = libName;
  return openfl::utils::AssetLibrary::fromManifest(manifest);
}

Ref<lime::text::Font> ModsFolder::registerFont(const Ref<lime::text::Font>& font) {
  if (!font) return nullptr;
  // Text fields need an OpenFL font, so one is built from the Lime font and registered. The caller
  // still gets the Lime font back.
  Ref<openfl::text::Font> usable = make<openfl::text::Font>();
  usable->__fromLimeFont(font);
  openfl::text::Font::registerFont(usable);
  return font;
}

}  // namespace jivo::backend::assets
