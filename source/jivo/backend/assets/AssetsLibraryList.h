// All that is mounted, as one library: mods and add-ons over the game's own files. The first library that
// has an asset answers, and what was added last comes first.
#pragma once

#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/assets/IModsAssetLibrary.h"

namespace jivo::backend::assets {

using lime::utils::AssetLibrary;

class AssetsLibraryList : public AssetLibrary {
 public:
  Array<Ref<AssetLibrary>> libraries = Array<Ref<AssetLibrary>>::make();
  // The game's own, which stay when the mods change: always the last of the others.
  Array<Ref<AssetLibrary>> __defaultLibraries = Array<Ref<AssetLibrary>>::make();
  Ref<AssetLibrary> base;

  // Without a base it takes what is registered as "default" now.
  void construct(const Ref<AssetLibrary>& base = nullptr);

  bool exists(const String& id, const String& type = nullptr) override { return existsSpecific(id, type); }
  Value getAsset(const String& id, const String& type) override { return getSpecificAsset(id, type); }
  String getPath(const String& id) override { return getSpecificPath(id); }
  bool isLocal(const String&, const String& = nullptr) override { return true; }
  Array<String> namesIn(const String& folder) override { return getFiles(folder); }

  virtual Ref<AssetLibrary> removeLibrary(const Ref<AssetLibrary>& lib);
  // An id that doesn't begin with "assets/" is tried with it first.
  virtual bool existsSpecific(const String& id, const String& type, Null<bool> source = {});
  virtual String getSpecificPath(const String& id, Null<bool> source = {});
  // Names from all libraries, one after the other; the same name may come several times.
  virtual Array<String> getFiles(const String& folder, Null<bool> source = {});
  virtual Array<String> getFolders(const String& folder, Null<bool> source = {});
  virtual Value getSpecificAsset(const String& id, const String& type, Null<bool> source = {});
  virtual bool shouldSkipLib(int index, Null<bool> source);
  virtual void unloadLibraries();  // of the mods
  virtual void reset();            // back to the game's own
  virtual Ref<AssetLibrary> addLibrary(const Ref<AssetLibrary>& lib);

 private:
  // Visits the libraries that hold the asset until take() is content.
  template <class Take>
  void search(const String& id, Null<bool> source, Take take);
  template <class List>
  Array<String> collect(Null<bool> source, List list);
};

}  // namespace jivo::backend::assets
