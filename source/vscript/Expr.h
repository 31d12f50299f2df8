#pragma once

#include "vscript/Syntax.h"

namespace vscript {

class ExprDef;

// A node of the syntax tree (AST). pmin and pmax are the positions of its first and last character in the source, in
// UTF-16 units. Nodes must not be changed after they are built, because trees are shared.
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
