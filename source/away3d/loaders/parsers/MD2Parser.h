#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

// Figures that move from pose to pose.
class MD2Parser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
};

}  // namespace away3d::loaders::parsers
