#pragma once

#include "flixel/text/FlxText.h"

namespace jivo::backend {

// Text in the engine's own font, white with a thin black outline.
class JivoText : public flixel::text::FlxText {
 public:
  using Self = JivoText;
  void construct(double x = 0, double y = 0, double fieldWidth = 0, const String& text = nullptr, int size = 16,
                 bool border = true);
};

}  // namespace jivo::backend
