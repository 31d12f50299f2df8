#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

// Parser for COLLADA models (.dae).
class DAEParser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
};

}  // namespace away3d::loaders::parsers
