/*
 * Debug overlay panel that hands a fixed title to its base class and supplies its text through
 * compose().
 */
#pragma once

#include "jivo/backend/system/framerate/FramerateCategory.h"

namespace jivo::backend::system::framerate {

class AssetTreeInfo : public FramerateCategory {
 public:
  void construct() { FramerateCategory::construct("Asset Libraries Tree Info"); }

 protected:
  String compose() override;
};

}  // namespace jivo::backend::system::framerate
