#pragma once

#include <memory>

#include "away3d/library/assets/IAsset.h"
#include "away3d/loaders/Model.h"
#include "away3d/loaders/misc/AssetLoaderContext.h"
#include "away3d/loaders/misc/AssetLoaderToken.h"
#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::library {

// Loads models and keeps their parts.
class Asset3DLibraryBundle : public Object {
 public:
  // All bundles by key. If a script removes one, getInstance() creates a new, empty bundle for the key.
  static inline Map<String, Ref<Asset3DLibraryBundle>> instances = Map<String, Ref<Asset3DLibraryBundle>>::make();
  static Ref<Asset3DLibraryBundle> getInstance(const String& key);  // created on first use

  Array<Ref<assets::IAsset>> assets = Array<Ref<assets::IAsset>>::make();

  void construct() {}
  // Loads a model asynchronously, from the content of its file. Without a parser, the format is detected: AWD or OBJ.
  // Events are dispatched only after this call has returned.
  Ref<loaders::misc::AssetLoaderToken> loadData(const Ref<Bytes>& data,
                                                const Ref<loaders::misc::AssetLoaderContext>& context = nullptr,
                                                const String& ns = nullptr,
                                                const Ref<loaders::parsers::ParserBase>& parser = nullptr);
  void stopAllLoadingSessions();

 private:
  struct Session;
  void loadPictures(const std::shared_ptr<Session>& session);
  void finish(Session& session);
  Array<Ref<loaders::misc::AssetLoaderToken>> loading_ = Array<Ref<loaders::misc::AssetLoaderToken>>::make();
};

}  // namespace away3d::library
