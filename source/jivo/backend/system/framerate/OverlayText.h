#pragma once

#include "openfl/text/TextField.h"

namespace jivo::backend::system::framerate {

// White on any ground, so with a black edge.
class OverlayText : public openfl::text::TextField {
 public:
  HIDDEN void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override;
};

}  // namespace jivo::backend::system::framerate
