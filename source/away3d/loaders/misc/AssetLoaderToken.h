#pragma once

#include "openfl/events/EventDispatcher.h"

namespace away3d::loaders::misc {

// Tells how a load goes on: "assetComplete" for each part of the model, then "resourceComplete". A model that can't be
// read is a line in the log.
class AssetLoaderToken : public openfl::events::EventDispatcher {
 public:
  HIDDEN bool stopped = false;
};

}  // namespace away3d::loaders::misc
