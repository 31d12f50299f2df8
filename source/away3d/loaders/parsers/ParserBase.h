#pragma once

#include "away3d/loaders/Model.h"
#include "runtime/runtime.h"

namespace away3d::loaders::parsers {

// Parser for one model format. reader() returns a plain function, because files are parsed on a worker thread, which
// must not use any Object. We parse all formats ourselves: the usual library crashes or hangs on damaged files.
class ParserBase : public Object {
 public:
  void construct() {}
  using Read = Model (*)(const Files& files);  // may throw
  HIDDEN virtual Read reader() const { return nullptr; }
  // Returns the names of files that may belong to the model. The arguments are the path and the content of the model's
  // file. The last name is the name of the model's file with another extension. It is used only if none of the other
  // files exists: after a model was renamed, its content still refers to the old name.
  HIDDEN virtual std::vector<std::string> relatedFiles(std::string_view, std::string_view) const { return {}; }
};

}  // namespace away3d::loaders::parsers
