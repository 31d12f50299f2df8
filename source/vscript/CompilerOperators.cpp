#include "vscript/Compiler.h"
#include "vscript/Machine.h"
#include "vscript/Nodes.h"
#include "vscript/Operators.h"

namespace vscript {

using enum ExprDef::Kind;

void Compiler::arithmetic(const String& op, int to, int left, const Node& right) {
  const BinaryOperator& binary = *binaryOf(op);
  Value known = literal(right);
  if (binary.withConstant != Op::Move && !known.isRemoved()) {
    int index = constant(known);
    if (index <= UINT16_MAX) {
      entered_ = right;
      emit(binary.withConstant, to, left, index);
      if (binary.withConstant == Op::ModK)
        level_->code->words.push_back({.reciprocal = known.isInt() ? reciprocalOf(known.rawInt()) : 0});
      return;
    }
  }
  int other = toAnyRegister(right);
  emit(binary.op, to, binary.swapped ? other : left, binary.swapped ? left : other);
}

void Compiler::binary(const ExprDef& e, int to) {
  String op = e.get<String>(0);
  Node left = e.expr(1), right = e.expr(2);
  if (op == "="_s) return assign(left, right, to);
  if (String plain = compoundOf(op)) return compound(plain, left, right, to);
  if (op == "&&"_s || op == "||"_s) return logical(entered_, to);
  int result = to == kNone ? temp() : to;
  if (op == "??"_s) {
    value(left, result);
    int found = emitJump(Op::JumpNotNull, result);
    value(right, result);
    land(found);
  } else if (op == "is"_s) {
    int tested = toAnyRegister(left, {right});
    if (isName(right, "Class"))
      emit(Op::IsClass, result, tested);
    else if (isName(right, "Map") || isName(right, "IMap"))
      emit(Op::IsMap, result, tested);
    else
      emit(Op::IsType, result, tested, toAnyRegister(right));
  } else if (binaryOf(op)) {
    arithmetic(op, result, toAnyRegister(left, {right}), right);
  } else {
    emit(Op::InvalidOperator, 0, 0, 0, field(op));
  }
}

// Compiles "&&" and "||" to jumps, the fastest form of a condition. One branch then loads true, the other one false.
void Compiler::logical(const Node& node, int to) {
  Jumps no;
  jump(node, false, no);
  int result = to == kNone ? temp() : to;
  load(result, true);
  int end = emitJump(Op::Jump);
  land(no);
  load(result, false);
  land(end);
}

void Compiler::jump(const Node& node, bool when, Jumps& jumps) {
  Machine::mine().checkNative();
  entered_ = node;
  const ExprDef& e = *node->e;
  int top = level_->top;
  Value known = literal(node);
  if (!known.isRemoved()) {
    if (isTrue(known) == when) jumps.push_back(emitJump(Op::Jump));
    return;
  }
  if (e.kind() == EParent) return jump(e.expr(0), when, jumps);
  if (e.kind() == EUnop && e.get<String>(0) == "!"_s) return jump(e.expr(2), !when, jumps);
  if (e.kind() == EBinop && (!level_->code->operators || node.get() == builtIn_)) {
    String op = e.get<String>(0);
    Node left = e.expr(1), right = e.expr(2);
    if (op == "&&"_s || op == "||"_s) {
      bool decides = op == "||"_s;  // value of the left side that decides the result
      if (decides == when) {
        jump(left, when, jumps);
        jump(right, when, jumps);
      } else {
        Jumps settled;
        jump(left, decides, settled);
        jump(right, when, jumps);
        land(settled);
      }
      return;
    }
    const BinaryOperator* binary = binaryOf(op);
    if (binary && binary->op >= Op::Equal && binary->op <= Op::LessEqual) {
      int a = toAnyRegister(left, {right});
      bool expect = binary->op == Op::NotEqual ? !when : when;
      Value constant = literal(right);
      int index = constant.isRemoved() ? -1 : this->constant(constant);
      if (index >= 0 && index <= UINT16_MAX) {
        entered_ = right;
        Op withConstant = op == "<"_s    ? Op::JumpLessK
                          : op == ">"_s  ? Op::JumpGreaterK
                          : op == "<="_s ? Op::JumpLessEqualK
                          : op == ">="_s ? Op::JumpGreaterEqualK
                                         : Op::JumpEqualK;
        jumps.push_back(emitCompare(withConstant, a, index, expect));
      } else {
        int b = toAnyRegister(right);
        if (binary->swapped) std::swap(a, b);
        Op jump = binary->op == Op::Less        ? Op::JumpLess
                  : binary->op == Op::LessEqual ? Op::JumpLessEqual
                                                : Op::JumpEqual;
        jumps.push_back(emitCompare(jump, a, b, expect));
      }
      level_->top = top;
      return;
    }
  }
  int reg = toAnyRegister(node);
  jumps.push_back(emitJump(when ? Op::JumpTrue : Op::JumpFalse, reg));
  level_->top = top;
}

void Compiler::unary(const ExprDef& e, int to) {
  String op = e.get<String>(0);
  Node operand = e.expr(2);
  if (op == "++"_s || op == "--"_s) return increment(operand, e.get<bool>(1), op == "++"_s ? 1 : -1, to);
  int result = to == kNone ? temp() : to;
  if (op == "!"_s)
    emit(Op::Not, result, toAnyRegister(operand));
  else if (op == "-"_s)
    emit(Op::Negate, result, toAnyRegister(operand));
  else if (op == "~"_s)
    emit(Op::Complement, result, toAnyRegister(operand));
  else
    emit(Op::InvalidOperator, 0, 0, 0, field(op));
}

void Compiler::assign(const Node& target, const Node& source, int to) {
  const ExprDef& place = *target->e;
  switch (place.kind()) {
    case EIdent: {
      const Name* local = plainLocal(target);
      int from;
      if (local && writesLast(source)) {
        from = local->reg;
        value(source, from);
      } else {
        from = toAnyRegister(source);
      }
      write(place.get<String>(0), from);
      if (to != kNone && to != from) emit(Op::Move, to, from);
      break;
    }
    case EField: {
      int from = toAnyRegister(source, {place.expr(0)});
      int object = toAnyRegister(place.expr(0));
      FieldCache* site = field(place.get<String>(1));
      site->safe = place.get<bool>(2);
      emit(Op::FieldSet, object, from, to == kNone ? temp() : to, site);
      break;
    }
    case EArray: {
      int from = toAnyRegister(source, {place.expr(0), place.expr(1)});
      int container = toAnyRegister(place.expr(0), {place.expr(1)});
      emit(Op::IndexSet, container, toAnyRegister(place.expr(1)), from);
      if (to != kNone && to != from) emit(Op::Move, to, from);
      break;
    }
    default: toAnyRegister(source); emit(Op::InvalidOperator, 0, 0, 0, field("="_s));
  }
}

// Compiles a compound assignment, such as "+=". The code reads the target first and then evaluates the right side, even
// for "??=" if the target isn't null. "a?.b += c" does nothing if "a" is null.
void Compiler::compound(const String& op, const Node& target, const Node& source, int to) {
  auto combine = [&](int result, int old) {
    if (op != "??"_s) return arithmetic(op, result, old, source);
    int other = toAnyRegister(source);
    if (result != old) emit(Op::Move, result, old);
    int keeps = emitJump(Op::JumpNotNull, result);
    emit(Op::Move, result, other);
    land(keeps);
  };
  const ExprDef& place = *target->e;
  switch (place.kind()) {
    case EIdent: {
      String name = place.get<String>(0);
      if (op == "+"_s && tryEmitCellAdd(name, source)) {
        if (to != kNone) read(name, to);
        break;
      }
      int old = toAnyRegister(target, {source});
      const Name* local = plainLocal(target);
      int result = local ? local->reg : temp();
      combine(result, old);
      write(name, result);
      if (to != kNone) emit(Op::Move, to, result);
      break;
    }
    case EField: {
      int object = toAnyRegister(place.expr(0), {source});
      int result = temp();
      int missing = -1;
      if (place.get<bool>(2)) {
        emit(Op::LoadNull, result);
        missing = emitJump(Op::JumpNull, object);
      }
      emit(Op::FieldGet, result, object, 0, field(place.get<String>(1)));
      combine(result, result);
      emit(Op::FieldSet, object, result, result, field(place.get<String>(1)));
      if (missing >= 0) land(missing);
      if (to != kNone) emit(Op::Move, to, result);
      break;
    }
    case EArray: {
      int container = toAnyRegister(place.expr(0), {place.expr(1), source});
      int index = toAnyRegister(place.expr(1), {source});
      int result = temp();
      emit(Op::IndexGet, result, container, index);
      combine(result, result);
      emit(Op::IndexSet, container, index, result);
      if (to != kNone) emit(Op::Move, to, result);
      break;
    }
    default: emit(Op::InvalidOperator, 0, 0, 0, field(op + "="_s));
  }
}

void Compiler::increment(const Node& target, bool prefix, int delta, int to) {
  entered_ = target;
  const ExprDef& place = *target->e;
  auto step = static_cast<uint16_t>(delta);
  // Puts the new value into "result" and the value of the expression into "to".
  auto count = [&](int result, int old) {
    if (to != kNone && !prefix) emit(Op::Move, to, old);
    emit(Op::Increment, result, old, step);
    if (to != kNone && prefix) emit(Op::Move, to, result);
  };
  switch (place.kind()) {
    case EIdent: {
      const Name* local = plainLocal(target);
      int reg = local ? local->reg : temp();
      if (!local) read(place.get<String>(0), reg);
      count(reg, reg);
      write(place.get<String>(0), reg);
      break;
    }
    case EField: {
      int object = toAnyRegister(place.expr(0)), result = temp();
      if (to != kNone) emit(Op::LoadNull, to);
      int missing = place.get<bool>(2) ? emitJump(Op::JumpNull, object) : -1;
      emit(Op::FieldGet, result, object, 0, field(place.get<String>(1)));
      count(result, result);
      emit(Op::FieldSet, object, result, result, field(place.get<String>(1)));
      if (missing >= 0) land(missing);
      break;
    }
    case EArray: {
      int container = toAnyRegister(place.expr(0), {place.expr(1)});
      int index = toAnyRegister(place.expr(1)), result = temp();
      emit(Op::IndexGet, result, container, index);
      emit(Op::Number, result, result);
      count(result, result);
      emit(Op::IndexSet, container, index, result);
      break;
    }
    default: emit(Op::InvalidOperator, 0, 0, 0, field(delta > 0 ? "++"_s : "--"_s));
  }
}

}  // namespace vscript
