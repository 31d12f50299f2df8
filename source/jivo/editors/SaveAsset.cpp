/*
 * Decides where an editor's files go and keeps autosaves from overwriting each other. Before a
 * normal save, the mounted libraries are searched for one that would hide the file, and the answer
 * also steers the path proposed for "Save As". An autosave goes through three steps in order:
 * choose the folder, find a free name, then reserve that name on disk and write the text. When a
 * file is opened, the dated names are recognized again to find a newer autosave.
 */
#include "jivo/editors/SaveAsset.h"

#include <cctype>
#include <cerrno>
#include <cstdio>
#include <filesystem>

#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/ui/DialogParts.h"
#include "runtime/DateTools.h"
#include "runtime/Files.h"
#include "runtime/Path.h"

namespace jivo::editors {

using backend::assets::IModsAssetLibrary;
using backend::assets::ModsFolder;
using backend::assets::Paths;

String whyIgnored(const String& asset) {
  const String mod = ModsFolder::currentModFolder, own = mod ? (ModsFolder::modsPath + mod).toLowerCase() : String();
  if (mod && files::isFile((ModsFolder::modsPath + mod + ".zip"_s).view()))
    return "The mod is an archive. Unpack it to edit it.";
  const Ref<backend::assets::AssetsLibraryList>& mounted = Paths::assetsTree;
  // Libraries are searched from the front, without the default ones at the end of the list. The
  // search stops at the mod's own library, because only libraries before it can hide its files.
  for (int i = 0; i < mounted->libraries.length() - mounted->__defaultLibraries.length(); ++i) {
    const Ref<IModsAssetLibrary> library = IModsAssetLibrary::resolve(mounted->libraries[i]);
    if (library && library->libName == own) break;
    if (mounted->libraries[i]->exists(asset, "TEXT"_s))
      return "This belongs to an add-on, which would hide what is saved here.";
  }
  return nullptr;
}

String proposedFile(const String& asset, const String& own) {
  if (!whyIgnored(asset)) return own;
  const String read = Paths::assetsTree->getSpecificPath(asset, backend::assets::AssetSource::MODS);
  return read && files::isFile(read.view()) ? read : Path::withoutDirectory(own);
}

String autosaveFolder(const String& mod, const String& below) {
  // "below" has no effect in the fallback folder, which is named after the last part of "mod".
  return files::isFolder(mod.view()) ? mod + below + "/autosaves/"_s
                                     : "./assets/autosaves/"_s + Path::withoutDirectory(mod) + "/"_s;
}

String unusedAutosaveName(const String& folder, const String& name, const String& extension) {
  const String dated = name + DateTools::format(Date::now(), "%m-%d_%H-%M"_s);
  String unused = dated;
  for (int i = 2; files::isFile((folder + unused + extension).view()); ++i)
    unused = dated + "_"_s + Value(i).toString();
  return unused;
}

// Creates an empty file, so that no other instance of the game uses the same name. Returns false if the file exists
// already.
static bool reserveName(const String& path) {
  std::FILE* const file = std::fopen(files::resolveForWriting(path.view()).c_str(), "wx");
  if (file) std::fclose(file);
  // Only an existing file counts as taken. After another error, such as a missing folder, this
  // returns true, so that the loop in writeAutosave() ends and saveFile() can report the problem.
  return file || errno != EEXIST;
}

String writeAutosave(const String& folder, String& name, const String& extension, const String& text) {
  files::makeFolder(folder.view());
  const String wanted = name;
  // Each attempt starts from "wanted", so the suffixes don't pile up: "a", "a_2", "a_3".
  for (int i = 2; !reserveName(folder + name + extension); ++i) name = wanted + "_"_s + Value(i).toString();
  const String path = folder + name + extension, why = backend::utils::saveFile(path, text);
  // Removes the reserved file, which would otherwise stay behind as an empty or incomplete
  // autosave.
  if (why) std::remove(files::resolveForWriting(path.view()).c_str());
  return why;
}

void notifyNewerAutosave(const String& folder, const String& name, const String& file) {
  const auto changed = [](const String& path) {
    std::error_code ignored;  // a missing file counts as the oldest
    return std::filesystem::last_write_time(files::find(path.view()), ignored);
  };
  const std::string own = name.toLowerCase().str(), dated = own + "00-00_00-00";
  String newest = file;
  for (const String copy : files::list(folder.view())) {
    // Replaces the digits after the name by zeros, to compare only the pattern: for "hard",
    // "hard12-26_14-05_2.xml" is cut to 15 characters and becomes "hard00-00_00-00". Digits in the
    // name itself are kept, and "hard-remix12-26_14-05" doesn't match.
    std::string shape = copy.toLowerCase().str().substr(0, dated.size());
    for (size_t i = own.size(); i < shape.size(); ++i)
      if (std::isdigit(static_cast<unsigned char>(shape[i]))) shape[i] = '0';
    if (shape == dated && changed(folder + copy) > changed(newest)) newest = folder + copy;
  }
  if (newest != file)
    backend::system::Notice::show("This is newer than what you opened, and was never saved:\n"_s + newest);
}

void reportSaveError(flixel::FlxState* screen, const String& error) {
  backend::utils::logUnsaved(error, false);
  dialog::refuse(screen, "Not saved!", error);
}

}  // namespace jivo::editors
