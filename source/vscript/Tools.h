#pragma once

#include "vscript/ExprDef.h"

namespace vscript {

// Functions that visit the direct children of a syntax tree node. To visit deeper nodes, the callback calls iter or map
// again. Children come in the order of the ExprDef's arguments. Default values of arguments aren't visited.
class Tools : public Object {
 public:
  static void iter(const Ref<Expr>& e, const Function& f);
  // A copy of the node, with each child replaced by the result of f.
  static Ref<Expr> map(const Ref<Expr>& e, const Function& f);
  static Ref<ExprDef> expr(const Ref<Expr>& e);
  static Ref<Expr> mk(const Ref<ExprDef>& e, const Ref<Expr>& p);  // new node with the position of "p"
};

}  // namespace vscript
