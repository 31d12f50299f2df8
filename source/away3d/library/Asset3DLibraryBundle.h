#pragma once

#include <memory>

#include "away3d/library/assets/IAsset.h"
#include "away3d/loaders/Model.h"
#include "away3d/loaders/misc/AssetLoaderContext.h"
#include "away3d/loaders/misc/AssetLoaderToken.h"
#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::library {

// Loads models, and holds what came of them.
class Asset3DLibraryBundle : public Object {
 public:
  // By their keys. Whoever takes one out gets a new, empty one under that key.
  static inline Map<String, Ref<Asset3DLibraryBundle>> instances = Map<String, Ref<Asset3DLibraryBundle>>::make();
  static Ref<Asset3DLibraryBundle> getInstance(const String& key);  // made when it's first asked for

  Array<Ref<assets::IAsset>> assets = Array<Ref<assets::IAsset>>::make();

  void construct() {}
  // The bytes of a model's file; without a parser, AWD and OBJ are told apart. All events come after the call.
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
