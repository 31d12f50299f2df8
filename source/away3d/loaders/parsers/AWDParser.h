#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

class AWDParser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
};

}  // namespace away3d::loaders::parsers
