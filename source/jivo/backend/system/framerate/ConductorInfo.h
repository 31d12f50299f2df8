/*
 * Debug overlay panel whose title is set once in construct() and whose text is the string
 * compose() returns.
 */
#pragma once

#include "jivo/backend/system/framerate/FramerateCategory.h"

namespace jivo::backend::system::framerate {

class ConductorInfo : public FramerateCategory {
 public:
  void construct() { FramerateCategory::construct("Conductor Info"); }

 protected:
  String compose() override;
};

}  // namespace jivo::backend::system::framerate
