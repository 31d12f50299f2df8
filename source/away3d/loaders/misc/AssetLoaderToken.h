#pragma once

#include "openfl/events/EventDispatcher.h"

namespace away3d::loaders::misc {

// Dispatches the events of a load: "assetComplete" for each part of the model, then "resourceComplete". If the model
// can't be read, there is only a message in the log.
class AssetLoaderToken : public openfl::events::EventDispatcher {
 public:
  HIDDEN bool stopped = false;
};

}  // namespace away3d::loaders::misc
