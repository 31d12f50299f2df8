/*
 * Determines the folder from which assets are read, registers the fonts found there and prepares
 * the first asset libraries. ApplicationMain::create() calls init() before it passes the two
 * preload lists to the preloader.
 */
#include "jivo/ManifestResources.h"

#include "lime/system/System.h"
#include "lime/text/Font.h"
#include "lime/utils/Assets.h"
#include "openfl/text/Font.h"
#include "openfl/utils/AssetLibrary.h"
#include "runtime/Files.h"

namespace jivo {

void ManifestResources::init(const Record& config) {
  using LimeAssets = lime::utils::Assets;
  preloadLibraries = Array<Ref<lime::utils::AssetLibrary>>::make();
  preloadLibraryNames = Array<String>::make();
  rootPath = config ? config["rootPath"].to<String>() : String();
  // Paths are appended without a separator, so "/game" has to become "/game/" first. Without a
  // configured root the application's folder is used.
  if (rootPath && !rootPath.view().ends_with('/')) rootPath += "/"_s;
  if (!rootPath) rootPath = lime::system::System::get_applicationDirectory();

  for (const char* name : {"fonts/pixel.otf", "fonts/vcr.ttf", "fonts/mono.ttf", "flixel/fonts/nokiafc22.ttf",
                           "flixel/fonts/monsterrat.ttf"}) {
    const String path = rootPath + "assets/"_s + name;
    // A font that isn't there is skipped, and the start continues without it.
    if (!files::isFile(path.view())) continue;
    auto font = make<openfl::text::Font>();
    font->__fromLimeFont(lime::text::Font::ofSystem(path.c_str()));  // loads glyphs on demand
    openfl::text::Font::registerFont(font);
  }

  auto manifest = lime::utils::AssetManifest::parse(
      R"({"name":null,"assets":"ah","rootPath":null,"version":2,"libraryArgs":[],"libraryType":null})", rootPath);
  LimeAssets::registerLibrary("assets", openfl::utils::AssetLibrary::fromManifest(manifest));
  LimeAssets::libraryPaths.set("libvlc", rootPath + "manifest/libvlc.json"_s);
  LimeAssets::libraryPaths.set("default", rootPath + "manifest/default.json"_s);
  // "assets" was registered just above, so it is passed on as an object. A library that isn't
  // registered yet is passed on by name.
  for (const String& name : {"assets"_s, "default"_s}) {
    if (LimeAssets::hasLibrary(name))
      preloadLibraries.push(LimeAssets::getLibrary(name));
    else
      preloadLibraryNames.push(name);
  }
}

}  // namespace jivo
