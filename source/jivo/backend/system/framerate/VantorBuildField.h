/*
 * A text of the overlay, drawn with the outline that it inherits.
 */
#pragma once

#include "jivo/backend/system/framerate/OverlayText.h"

namespace jivo::backend::system::framerate {

class VantorBuildField : public OverlayText {
 public:
  void construct();
};

}  // namespace jivo::backend::system::framerate
