// Combines all mounted libraries into one: mods, add-ons and the game's own files. An asset comes from the first
// library that has it; the library that was added last is searched first.
#pragma once

#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace jivo::backend::assets {

using lime::utils::AssetLibrary;

class AssetsLibraryList : public AssetLibrary {
 public:
  Array<Ref<AssetLibrary>> libraries = Array<Ref<AssetLibrary>>::make();
  // The game's own libraries, which stay when the mods change. They are also the last entries of "libraries".
  Array<Ref<AssetLibrary>> __defaultLibraries = Array<Ref<AssetLibrary>>::make();
  Ref<AssetLibrary> base;

  // If "base" is null, the library that is registered as "default" is used.
  void construct(const Ref<AssetLibrary>& base = nullptr);

  bool exists(const String& id, const String& type = nullptr) override { return existsSpecific(id, type); }
  Value getAsset(const String& id, const String& type) override { return getSpecificAsset(id, type); }
  String getPath(const String& id) override { return getSpecificPath(id); }
  bool isLocal(const String&, const String& = nullptr) override { return true; }
  Array<String> namesIn(const String& folder) override { return getFiles(folder); }

  virtual Ref<AssetLibrary> removeLibrary(const Ref<AssetLibrary>& lib);
  // Returns true if a library has the asset. An id that doesn't begin with "assets/" is first looked up with this
  // prefix, in all libraries: "source" applies only to the id as given.
  virtual bool existsSpecific(const String& id, const String& type, Null<bool> source = {});
  virtual String getSpecificPath(const String& id, Null<bool> source = {});
  // Names from all libraries, in the order of look-ups; may contain duplicates.
  virtual Array<String> getFiles(const String& folder, Null<bool> source = {});
  virtual Array<String> getFolders(const String& folder, Null<bool> source = {});
  virtual Value getSpecificAsset(const String& id, const String& type, Null<bool> source = {});
  virtual bool shouldSkipLib(int index, Null<bool> source);
  virtual void unloadLibraries();  // unloads all libraries except the game's own
  virtual void reset();            // unloads and removes all libraries except the game's own
  virtual Ref<AssetLibrary> addLibrary(const Ref<AssetLibrary>& lib);

 private:
  // Calls take() for each library that has the asset, until take() returns true.
  template <class Take>
  void search(const String& id, Null<bool> source, Take take);
  template <class List>
  Array<String> collect(Null<bool> source, List list);
};

}  // namespace jivo::backend::assets
