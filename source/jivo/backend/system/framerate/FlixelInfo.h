/*
 * Debug overlay panel that adds only its title and its compose() text to the shared category
 * behaviour.
 */
#pragma once

#include "jivo/backend/system/framerate/FramerateCategory.h"

namespace jivo::backend::system::framerate {

class FlixelInfo : public FramerateCategory {
 public:
  void construct() { FramerateCategory::construct("Flixel Info"); }

 protected:
  String compose() override;
};

}  // namespace jivo::backend::system::framerate
