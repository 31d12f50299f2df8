#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

// Parser for MD5 models. Their skeletal animation is in a second file next to the model: NAME.md5anim.
class MD5MeshParser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
  HIDDEN std::vector<std::string> relatedFiles(std::string_view path, std::string_view file) const override;
};

}  // namespace away3d::loaders::parsers
