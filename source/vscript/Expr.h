#pragma once

#include "vscript/Syntax.h"

namespace vscript {

class ExprDef;

// One node of the syntax tree. Positions are UTF-16 units of the source, both ends included.
// Nobody changes a node once it is built: trees are shared.
class Expr : public SyntaxRecord {
 public:
  Ref<ExprDef> e;
  int pmin = 0;
  int pmax = 0;
  String origin;
  int line = 0;

  void construct(const Ref<ExprDef>& e = {}, int pmin = 0, int pmax = 0, const String& origin = {}, int line = 0);
};

}  // namespace vscript
