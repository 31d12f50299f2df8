#pragma once

#include "away3d/loaders/Model.h"
#include "runtime/runtime.h"

namespace away3d::loaders::parsers {

// Reads one kind of model. It only says how, for the reading is done on another thread. All readers are our own: the
// usual library ends the whole program, or never comes back, when a file is damaged.
class ParserBase : public Object {
 public:
  void construct() {}
  using Read = Model (*)(const Files& files);  // may throw
  HIDDEN virtual Read reader() const { return nullptr; }
  // Names of further files that the model needs, if they are there. The last one, named like the model at "path",
  // stands in where there is none of the others: many models were renamed.
  HIDDEN virtual std::vector<std::string> needs(std::string_view, std::string_view) const { return {}; }
};

}  // namespace away3d::loaders::parsers
