/*
 * Answers asset requests by walking a list of libraries from front to back. addLibrary() puts
 * newcomers at the front, where they hide the same ids further down, so the default libraries end
 * up last. Assets and paths are found through search(), folder listings through collect(), and
 * shouldSkipLib() decides which entries count. That decision rests on positions, so the tail of
 * "libraries" has to match __defaultLibraries in length.
 */
#include "jivo/backend/assets/AssetsLibraryList.h"

#include "openfl/utils/Assets.h"

namespace jivo::backend::assets {
namespace {

bool isBare(const String& id) { return !id.view().starts_with("assets/"); }
String prefixed(const String& id) { return "assets/"_s + id; }

}  // namespace

void AssetsLibraryList::construct(const Ref<AssetLibrary>& base) {
  this->base = base ? base : openfl::utils::Assets::getLibrary("default");
  if (!this->base) return;
  addLibrary(this->base);
  __defaultLibraries.push(this->base);
}

Ref<AssetLibrary> AssetsLibraryList::addLibrary(const Ref<AssetLibrary>& lib) {
  // A list inside itself would make look-ups recurse without end.
  if (lib && lib->resolvesTo(this)) throwError("A list of libraries can't hold itself");
  libraries.unshift(lib);
  return lib;
}

Ref<AssetLibrary> AssetsLibraryList::removeLibrary(const Ref<AssetLibrary>& lib) {
  if (lib) libraries.remove(lib);
  return lib;
}

template <class Take>
void AssetsLibraryList::search(const String& id, Null<bool> source, Take take) {
  for (int i = 0; i < libraries.length(); ++i) {
    if (shouldSkipLib(i, source)) continue;
    Ref<AssetLibrary> library = libraries[i];
    // The check uses the type that the library itself records for the id, not the requested one.
    // If take() refuses the result, the search goes on with the next library.
    if (library->exists(id, library->types.get(id)) && take(library)) return;
  }
}

bool AssetsLibraryList::existsSpecific(const String& id, const String& type, Null<bool> source) {
  // The recursion ends after one step, because the prefixed id is no longer bare.
  if (isBare(id) && existsSpecific(prefixed(id), type)) return true;
  for (int i = 0; i < libraries.length(); ++i)
    if (!shouldSkipLib(i, source) && libraries[i]->exists(id, type)) return true;
  return false;
}

Value AssetsLibraryList::getSpecificAsset(const String& id, const String& type, Null<bool> source) {
  Value asset;
  if (isBare(id)) asset = getSpecificAsset(prefixed(id), type, source);
  // The id as given is the fallback: for "images/a.png", the libraries are first asked for
  // "assets/images/a.png".
  if (asset.isNull()) {
    search(id, source, [&](const Ref<AssetLibrary>& library) {
      asset = library->getAsset(id, type);
      return !asset.isNull();
    });
  }
  return asset;
}

String AssetsLibraryList::getSpecificPath(const String& id, Null<bool> source) {
  String path;
  // The id is used as given, without trying the prefix. A null path counts as not found and passes
  // the request on.
  search(id, source, [&](const Ref<AssetLibrary>& library) { return static_cast<bool>(path = library->getPath(id)); });
  return path;
}

template <class List>
Array<String> AssetsLibraryList::collect(Null<bool> source, List list) {
  auto names = Array<String>::make();
  for (int i = 0; i < libraries.length(); ++i) {
    if (shouldSkipLib(i, source)) continue;
    // Libraries that aren't an IModsAssetLibrary resolve to null and add no names.
    if (auto library = IModsAssetLibrary::resolve(libraries[i]))
      for (const String& name : list(library)) names.push(name);
  }
  return names;
}

Array<String> AssetsLibraryList::getFiles(const String& folder, Null<bool> source) {
  return collect(source, [&](const Ref<IModsAssetLibrary>& library) { return library->getFiles(folder); });
}

Array<String> AssetsLibraryList::getFolders(const String& folder, Null<bool> source) {
  return collect(source, [&](const Ref<IModsAssetLibrary>& library) { return library->getFolders(folder); });
}

bool AssetsLibraryList::shouldSkipLib(int index, Null<bool> source) {
  const Ref<AssetLibrary> library = libraries[index];
  if (!library || library == this) return true;  // scripts may have added null, or this list itself
  if (!source) return false;
  // With 5 libraries and 2 defaults, indices 0 to 2 belong to mods: SOURCE (true) skips these,
  // MODS (false) skips 3 and 4.
  bool ofMods = index < libraries.length() - __defaultLibraries.length();
  return *source == ofMods;
}

void AssetsLibraryList::unloadLibraries() {
  for (const Ref<AssetLibrary>& library : libraries)
    if (library && !__defaultLibraries.contains(library)) library->unload();
}

void AssetsLibraryList::reset() {
  // Must run before the list is replaced, since it finds the libraries to unload there.
  unloadLibraries();
  libraries = Array<Ref<AssetLibrary>>::make();
  for (const Ref<AssetLibrary>& library : __defaultLibraries) addLibrary(library);
}

}  // namespace jivo::backend::assets
