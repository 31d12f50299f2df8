// Where mods and add-ons lie, which mod is played, and how a folder or an archive becomes a library.
//
// At most one mod is current; every folder in the add-ons folder is always mounted. Choosing another mod
// starts the game's first state again, which mounts everything anew.
#pragma once

#include "flixel/util/FlxTypedSignal.h"
#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace openfl::utils {
class AssetLibrary;
}

namespace jivo::backend::assets {

class ModsFolder : public Object {
 public:
  // After everything was mounted; with the current mod's name, or null.
  static inline Ref<flixel::util::FlxTypedSignal> onModSwitch = make<flixel::util::FlxTypedSignal>();
  static inline String currentModFolder;
  static inline String modsPath = "./mods/";
  static inline String addonsPath = "./addons/";
  static inline bool useLibFile = true;  // "LIB_" in file names has its meaning
  static inline bool __firstTime = true;

  static void init();
  static void switchMod(const String& mod);
  static void reloadMods();
  static Array<String> getModsList();    // what is installed
  static Array<String> getLoadedMods();  // what is mounted, in the order of look-ups

  // Of a mod's path without ".zip": the archive wins over the folder.
  static Ref<openfl::utils::AssetLibrary> loadModLib(const String& path, bool force = false,
                                                     const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> loadLibraryFromFolder(const String& libName, const String& folder,
                                                                bool force = false, const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> loadLibraryFromZip(const String& libName, const String& zipPath,
                                                             bool force = false, const String& modName = nullptr);
  static Ref<openfl::utils::AssetLibrary> prepareModLibrary(const String& libName, const Ref<IModsAssetLibrary>& lib,
                                                            bool force = false);
  static Ref<openfl::utils::AssetLibrary> prepareLibrary(const String& libName, bool force = false);
  // Text can then use the font by its name.
  static Ref<lime::text::Font> registerFont(const Ref<lime::text::Font>& font);
};

}  // namespace jivo::backend::assets
