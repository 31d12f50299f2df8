#pragma once

#include "vscript/ExprDef.h"

namespace vscript {

class Parser : public Object {
 public:
  Map<String, Value> preprocesorValues = Map<String, Value>::make();
  int line = 1;
  bool allowJSON = false;
  bool allowTypes = false;
  bool allowMetadata = false;

  // The whole text as one tree; throws an Error.
  Ref<Expr> parseString(const String& s, const String& origin = "vscript"_s);
};

}  // namespace vscript
