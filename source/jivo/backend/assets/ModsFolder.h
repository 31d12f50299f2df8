// The folders of mods and add-ons, the current mod, and functions that load a mod (a folder or a zip file) as an asset
// library.
//
// At most one mod is current; all add-ons are always mounted. Choosing another mod opens the game's first state again,
// which mounts all libraries anew.
#pragma once

#include "flixel/util/FlxTypedSignal.h"
#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace openfl::utils {
class AssetLibrary;
}

namespace jivo::backend::assets {

class ModsFolder : public Object {
 public:
  // Dispatched after all libraries were mounted. The argument is the name of the current mod; null: no mod.
  static inline Ref<flixel::util::FlxTypedSignal> onModSwitch = make<flixel::util::FlxTypedSignal>();
  static inline String currentModFolder;
  static inline String modsPath = "./mods/";
  static inline String addonsPath = "./addons/";
  static inline bool useLibFile = true;  // whether the file name "LIB_NAME" selects the mod NAME: see IModsAssetLibrary
  static inline bool __firstTime = true;

  static void init();
  static void switchMod(const String& mod);
  static void reloadMods();
  static Array<String> getModsList();    // names of the installed mods
  static Array<String> getLoadedMods();  // names of the mounted mods, add-ons and the game, in the order of look-ups

  // "path" has no ".zip". If there are a zip file and a folder of this name, the zip file is loaded.
  static Ref<openfl::utils::AssetLibrary> loadModLib(const String& path, bool force = false,
                                                     const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> loadLibraryFromFolder(const String& libName, const String& folder,
                                                                bool force = false, const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> loadLibraryFromZip(const String& libName, const String& zipPath,
                                                             bool force = false, const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> prepareModLibrary(const String& libName, const Ref<IModsAssetLibrary>& lib,
                                                            bool force = false);
  static Ref<openfl::utils::AssetLibrary> prepareLibrary(const String& libName, bool force = false);
  // Registers a font, so that text fields can select it by name.
  static Ref<lime::text::Font> registerFont(const Ref<lime::text::Font>& font);
};

}  // namespace jivo::backend::assets
