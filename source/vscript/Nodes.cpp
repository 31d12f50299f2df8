#include "vscript/Nodes.h"

#include <unordered_map>

#include "vscript/Operators.h"

namespace vscript {

using enum ExprDef::Kind;

const BinaryOperator* binaryOf(const String& text) {
  static const std::unordered_map<String, BinaryOperator> table = {
      {"+"_s, {Op::Add, Op::AddK}},
      {"-"_s, {Op::Sub, Op::SubK}},
      {"*"_s, {Op::Mul, Op::MulK}},
      {"/"_s, {Op::Div, Op::DivK}},
      {"%"_s, {Op::Mod, Op::ModK}},
      {"&"_s, {Op::And}},
      {"|"_s, {Op::Or}},
      {"^"_s, {Op::Xor}},
      {"<<"_s, {Op::Shl}},
      {">>"_s, {Op::Shr}},
      {">>>"_s, {Op::Ushr}},
      {"=="_s, {Op::Equal}},
      {"!="_s, {Op::NotEqual}},
      {"<"_s, {Op::Less}},
      {"<="_s, {Op::LessEqual}},
      {">"_s, {Op::Less, Op::Move, true}},
      {">="_s, {Op::LessEqual, Op::Move, true}},
      {"..."_s, {Op::MakeRange}},
  };
  auto found = table.find(text);
  return found == table.end() ? nullptr : &found->second;
}

String compoundOf(const String& op) {
  std::string_view text = op.view();
  if (text.size() < 2 || text.back() != '=') return {};
  String plain = String::intern(text.substr(0, text.size() - 1));
  if (plain == "??"_s) return plain;
  const BinaryOperator* known = binaryOf(plain);
  return known && known->op >= Op::Add && known->op <= Op::Ushr ? plain : String();
}

bool isName(const Ref<Expr>& node, const char* name) {
  return node->e->kind() == EIdent && node->e->get<String>(0) == name;
}

Value literal(const Ref<Expr>& node) {
  const ExprDef& e = *node->e;
  if (e.kind() == EConst) {
    Ref<Const> c = e.get<Ref<Const>>(0);
    return c->kind() == Const::Kind::CFloat ? number(c->get<double>(0)) : (*c)[0];
  }
  if (e.kind() == EUnop && e.get<String>(0) == "-"_s && e.expr(2)->e->kind() == EConst) {
    Value operand = literal(e.expr(2));
    return operand.isNumber() ? number(-operand.toFloat()) : Value::removed();
  }
  if (e.kind() != EIdent) return Value::removed();
  String name = e.get<String>(0);
  return name == "null"_s    ? Value()
         : name == "true"_s  ? Value(true)
         : name == "false"_s ? Value(false)
                             : Value::removed();
}

String assignedName(const ExprDef& e) {
  Ref<Expr> target;
  if (e.kind() == EBinop && (e.get<String>(0) == "="_s || compoundOf(e.get<String>(0))))
    target = e.expr(1);
  else if (e.kind() == EUnop && (e.get<String>(0) == "++"_s || e.get<String>(0) == "--"_s))
    target = e.expr(2);
  return target && target->e->kind() == EIdent ? target->e->get<String>(0) : String();
}

bool writesLast(const Ref<Expr>& node) {
  switch (node->e->kind()) {
    case EConst:
    case EIdent:
    case ECall:
    case EArray:
    case ENew: return true;
    case EField: return !node->e->get<bool>(2);
    // "x = o.n++" sets x to the old value before it writes o.n.
    case EUnop: return node->e->get<String>(0) != "++"_s && node->e->get<String>(0) != "--"_s;
    case EBinop: return node->e->get<String>(0) != "??"_s;
    default: return false;
  }
}

}  // namespace vscript
