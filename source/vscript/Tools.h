#pragma once

#include "vscript/ExprDef.h"

namespace vscript {

// Walks over trees, one level at a time: the function that is handed in goes on by itself where it
// wants to. Children come in source order; default values of arguments are none.
class Tools : public Object {
 public:
  static void iter(const Ref<Expr>& e, const Function& f);
  // The node with each child replaced by what f makes of it.
  static Ref<Expr> map(const Ref<Expr>& e, const Function& f);
  static Ref<ExprDef> expr(const Ref<Expr>& e);
  static Ref<Expr> mk(const Ref<ExprDef>& e, const Ref<Expr>& p);  // at the place of p
};

}  // namespace vscript
