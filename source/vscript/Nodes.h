// Queries on syntax trees, for the compiler.
#pragma once

#include "vscript/Code.h"

namespace vscript {

struct BinaryOperator {
  Op op;
  Op withConstant = Op::Move;  // variant for a constant right operand; Move if there is none
  bool swapped = false;        // a > b runs as b < a
};
const BinaryOperator* binaryOf(const String& text);  // null for operators that need several instructions
// The operator in a compound assignment ("+" in "+="); null for every other operator.
String compoundOf(const String& op);

// The value of a literal; Value::removed() if the node isn't one.
Value literal(const Ref<Expr>& node);
bool isName(const Ref<Expr>& node, const char* name);
// Name of the variable that an expression assigns to; null if it assigns to none.
String assignedName(const ExprDef& e);
// Whether the expression's code writes its result as the last step. Then the result can go directly to a variable that
// the expression uses.
bool writesLast(const Ref<Expr>& node);

template <class F>
void eachChild(const ExprDef& e, F f) {
  auto visit = [&](const Value& value) {
    if (Ref<Expr> node = value.to<Ref<Expr>>()) f(node);
  };
  for (int i = 0; i < e.count(); ++i) {
    if (!e[i].isObject() || e[i].rawObject()->kind() == Kind::EnumValue) continue;
    auto* array = objectAs<ArrayObject>(e[i].rawObject());
    if (!array) {
      visit(e[i]);
    } else if (e.kind() == ExprDef::Kind::EFunction) {
      for (const Ref<FunctionArgument>& argument : e.get<Array<Ref<FunctionArgument>>>(i)) visit(argument->value);
    } else if (e.kind() == ExprDef::Kind::EObject) {
      for (const Ref<ObjectField>& field : e.get<Array<Ref<ObjectField>>>(i)) visit(field->e);
    } else if (e.kind() == ExprDef::Kind::ESwitch) {
      for (const Ref<SwitchCase>& one : e.get<Array<Ref<SwitchCase>>>(i)) {
        for (const Ref<Expr>& node : one->values) f(node);
        visit(one->expr);
      }
    } else {
      for (int k = 0; k < array->length(); ++k) visit(array->at(k));
    }
  }
}

}  // namespace vscript
