#pragma once

#include "openfl/text/TextField.h"

namespace jivo::backend::system::framerate {

// White text with a black outline, readable on any background.
class OverlayText : public openfl::text::TextField {
 public:
  HIDDEN void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override;
};

}  // namespace jivo::backend::system::framerate
