#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

// Parser for MD2 models. They have vertex animation: each pose contains the positions of all vertices.
class MD2Parser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
};

}  // namespace away3d::loaders::parsers
