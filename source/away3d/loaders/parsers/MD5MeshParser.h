#pragma once

#include "away3d/loaders/parsers/ParserBase.h"

namespace away3d::loaders::parsers {

// Models with skeletal animation, which is in a second file next to the model: NAME.md5anim.
class MD5MeshParser : public ParserBase {
 public:
  HIDDEN Read reader() const override;
  HIDDEN std::vector<std::string> relatedFiles(std::string_view path, std::string_view file) const override;
};

}  // namespace away3d::loaders::parsers
