#include "vscript/Compiler.h"

#include <algorithm>
#include <unordered_map>

#include "vscript/Machine.h"
#include "vscript/Operators.h"

namespace vscript {

using enum ExprDef::Kind;

namespace {

struct Binary {
  Op op;
  Op withConstant = Op::Move;  // none
  bool swapped = false;        // a > b is b < a
};
const Binary* binaryOf(const String& text) {
  static const std::unordered_map<String, Binary> table = {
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

// The operator of a compound assignment, null for every other text.
String compoundOf(const String& op) {
  std::string_view text = op.view();
  if (text.size() < 2 || text.back() != '=') return {};
  String plain = String::intern(text.substr(0, text.size() - 1));
  if (plain == "??"_s) return plain;
  const Binary* known = binaryOf(plain);
  return known && known->op >= Op::Add && known->op <= Op::Ushr ? plain : String();
}

bool isName(const Ref<Expr>& node, const char* name) {
  return node->e->kind() == EIdent && node->e->get<String>(0) == name;
}

// A literal, as the value it has; removed when the node is none.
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
  return name == "null"_s ? Value() : name == "true"_s ? Value(true) : name == "false"_s ? Value(false) : Value::removed();
}

template <class F>
void eachChild(const ExprDef& e, F f) {
  auto visit = [&](const Value& value) {
    if (Ref<Expr> node = value.to<Ref<Expr>>()) f(node);
  };
  for (int i = 0; i < e.count(); ++i) {
    if (!e[i].isObject()) continue;
    auto* array = objectAs<ArrayObject>(e[i].rawObject());
    if (!array) {
      if (e[i].rawObject()->kind() != Kind::EnumValue) visit(e[i]);
    } else if (e.kind() == EFunction) {
      for (const Ref<FunctionArgument>& argument : e.get<Array<Ref<FunctionArgument>>>(i)) visit(argument->value);
    } else if (e.kind() == EObject) {
      for (const Ref<ObjectField>& field : e.get<Array<Ref<ObjectField>>>(i)) visit(field->e);
    } else if (e.kind() == ESwitch) {
      for (const Ref<SwitchCase>& one : e.get<Array<Ref<SwitchCase>>>(i)) {
        for (const Ref<Expr>& node : one->values) f(node);
        visit(one->expr);
      }
    } else {
      for (int k = 0; k < array->length(); ++k) visit(array->at(k));
    }
  }
}

// The name that an expression assigns to, null for none.
String assignedName(const ExprDef& e) {
  Ref<Expr> target;
  if (e.kind() == EBinop && (e.get<String>(0) == "="_s || compoundOf(e.get<String>(0))))
    target = e.expr(1);
  else if (e.kind() == EUnop && (e.get<String>(0) == "++"_s || e.get<String>(0) == "--"_s))
    target = e.expr(2);
  return target && target->e->kind() == EIdent ? target->e->get<String>(0) : String();
}

// Whether the last thing such an expression does is to write its value.
bool writesLast(const Ref<Expr>& node) {
  switch (node->e->kind()) {
    case EConst:
    case EIdent:
    case EUnop:
    case ECall:
    case EArray:
    case ENew: return true;
    case EField: return !node->e->get<bool>(2);
    case EBinop: return node->e->get<String>(0) != "??"_s;
    default: return false;
  }
}

}  // namespace

// ---- Functions

Ref<Code> Compiler::script(const Node& node) {
  auto code = make<Code>();
  code->node = node;
  code->top = true;
  Uses uses;
  Compiler compiler(uses);
  Level level{code, nullptr};
  compiler.body(level, node);
  return code;
}

Ref<Code> Compiler::within(const Node& node, const Code& around, const Word* at) {
  auto code = make<Code>();
  code->node = node;
  code->top = true;
  code->borrowed = code->registers = around.registers;
  Uses uses;
  Compiler compiler(uses);
  // What the function around has taken with it stays at its place, too.
  auto outside = make<Code>();
  Level outer{outside, nullptr};
  Level level{code, &outer};
  code->captures = around.captures;
  for (const Code::Capture& capture : around.captures) {
    Name name{capture.name, --compiler.ids_, 0, -1};
    name.cell = capture.cell;
    name.uncertain = true;
    outer.names.push_back(name);
    level.captured.push_back(name.id);
  }
  level.top = around.registers;
  int offset = static_cast<int>(at - around.words.data());
  for (const Code::Local& local : around.locals)
    if (local.from <= offset && offset < local.to) {
      Name name{local.name, --compiler.ids_, local.reg, -1};
      name.cell = local.cell;
      name.uncertain = true;
      level.names.push_back(name);
    }
  compiler.body(level, node);
  return code;
}

Ref<Code> Compiler::function(const Node& node) {
  auto code = make<Code>();
  code->node = node;
  code->name = node->e->get<String>(2);
  for (const Ref<FunctionArgument>& argument : node->e->get<Array<Ref<FunctionArgument>>>(0)) {
    bool optional = argument->opt.value_or(false);
    code->parameters.push_back({argument->name.interned(), optional});
    if (!optional) ++code->required;
  }
  code->arity = static_cast<int>(code->parameters.size());
  code->registers = code->arity;
  return code;
}

void Compiler::finish(Code* code) {
  Uses uses;
  study(code->node->e->expr(1), false, uses);
  Compiler compiler(uses);
  Level level{code, nullptr};
  compiler.body(level, code->node);
}

void Compiler::study(const Node& node, bool inside, Uses& uses) {
  Machine::mine().checkNative();
  const ExprDef& e = *node->e;
  if (inside && e.kind() == EIdent) uses.inner.insert(e.get<String>(0));
  if (String name = assignedName(e)) uses.assigned.insert(name);
  eachChild(e, [&](const Node& child) { study(child, inside || e.kind() == EFunction, uses); });
}

bool Compiler::assigns(const Node& node, const String& name) {
  bool found = assignedName(*node->e) == name && name;
  eachChild(*node->e, [&](const Node& child) { found = found || assigns(child, name); });
  return found;
}

void Compiler::body(Level& level, const Node& node) {
  Level* outer = level_;
  Node entered = entered_;
  level_ = &level;
  entered_ = node;
  Code* code = level.code;
  Node inner = node;
  if (!code->top) {
    inner = node->e->expr(1);
    temp(code->arity);
    auto arguments = node->e->get<Array<Ref<FunctionArgument>>>(0);
    for (int i = 0; i < code->arity; ++i) {
      if (Node standard = arguments[i]->value) {
        int given = emitJump(Op::JumpNotNull, i);
        value(standard, i);
        land(given);
      }
      fill(declare(code->parameters[i].name, i), i);
    }
  }
  int result = temp();
  expectDeclarations(inner);
  value(inner, result);
  emit(Op::Return, result);
  close(0, 0);
  code->compiled = true;
  level_ = outer;
  entered_ = entered;
}

// ---- Expressions

void Compiler::value(const Node& node, int to) {
  Machine::mine().checkNative();
  entered_ = node;
  const ExprDef& e = *node->e;
  int top = level_->top;
  Value constant = literal(node);
  if (!constant.isRemoved()) {
    if (to != kNone) load(to, constant);
    return;
  }
  auto orTemp = [&] { return to == kNone ? temp() : to; };
  auto nothing = [&] {
    if (to != kNone) emit(Op::LoadNull, to);
  };
  switch (e.kind()) {
    case EConst: break;
    case EIdent: read(e.get<String>(0), orTemp()); break;
    case EVar:
      variable(e, false);
      nothing();
      break;
    case EParent:
    case ECheckType: value(e.expr(0), to); break;
    case EBlock: block(e.exprs(0), to); break;
    case EField: {
      int object = any(e.expr(0));
      int result = orTemp();
      FieldSite* site = field(e.get<String>(1));
      site->safe = e.get<bool>(2);
      emit(Op::FieldGet, result, object, 0, site);
      break;
    }
    case EBinop: binary(e, to); break;
    case EUnop: unary(e, to); break;
    case ECall: call(e, orTemp()); break;
    case EIf:
    case ETernary: conditional(e, to); break;
    case EWhile:
    case EDoWhile:
      whileLoop(e, e.kind() == EDoWhile);
      nothing();
      break;
    case EFor:
      forLoop(e);
      nothing();
      break;
    case EBreak:
    case EContinue: leaveLoop(e.kind() == EContinue); break;
    case EFunction: function(node, orTemp(), false); break;
    case EReturn: {
      int result = e.expr(0) ? any(e.expr(0)) : temp();
      if (!e.expr(0)) emit(Op::LoadNull, result);
      if (!level_->bypasses.empty()) emit(Op::BypassOff, level_->bypasses.front());
      emit(Op::Return, result);
      break;
    }
    case EArray: {
      int container = any(e.expr(0), {e.expr(1)});
      int index = any(e.expr(1));
      emit(Op::IndexGet, orTemp(), container, index);
      break;
    }
    case EArrayDecl: arrayOrMap(e, to); break;
    case ENew: {
      int first = arguments(e.exprs(1));
      emit(Op::New, orTemp(), first, e.exprs(1).length(), global(e.get<String>(0)));
      break;
    }
    case EThrow: emit(Op::Throw, any(e.expr(0))); break;
    case ETry: attempt(e, to); break;
    case EObject: record(e, to); break;
    case ESwitch: choice(e, to); break;
    case EMeta: metadata(e, to); break;
    case EImport:
      emit(Op::Import, 0, 0, 0, node.get());
      nothing();
      break;
    case EClass:
      emit(Op::DeclareClass, 0, 0, 0, node.get());
      nothing();
      break;
  }
  level_->top = top;
}

int Compiler::any(const Node& node, std::initializer_list<Node> before) {
  entered_ = node;
  if (node->e->kind() == EParent) return any(node->e->expr(0), before);
  if (const Name* local = plainLocal(node)) {
    bool changes = uses_.assigned.count(local->name) || level_->code->top;
    if (!changes || std::none_of(before.begin(), before.end(),
                                 [&](const Node& other) { return other && assigns(other, local->name); }))
      return local->reg;
  }
  int reg = temp();
  value(node, reg);
  return reg;
}

// Declarations that stand for themselves in a block are always reached.
void Compiler::statement(const Node& node, int to) {
  const ExprDef& e = *node->e;
  if (e.kind() == EMeta && e.get<String>(0) != ":bypassAccessor"_s) return statement(e.expr(2), to);
  bool named = e.kind() == EFunction && e.get<String>(2) && !level_->code->top;
  if (e.kind() != EVar && !named) {
    expectDeclarations(node);
    value(node, to);
    return;
  }
  entered_ = node;
  if (named) {
    function(node, to, true);
  } else {
    variable(e, true);
    if (to != kNone) emit(Op::LoadNull, to);
  }
}

void Compiler::block(const Nodes& nodes, int to) {
  size_t names = level_->names.size();
  int top = level_->top, count = nodes.length();
  for (int i = 0; i < count; ++i) statement(nodes[i], i == count - 1 ? to : kNone);
  if (count == 0 && to != kNone) emit(Op::LoadNull, to);
  close(names, top);
}

void Compiler::variable(const ExprDef& e, bool certain) {
  String name = e.get<String>(0).interned();
  Node start = e.expr(2);
  if (start && certain) expectDeclarations(start);
  int reg = temp();
  if (start)
    value(start, reg);
  else
    emit(Op::LoadNull, reg);
  if (level_->code->top) {
    GlobalSite* site = global(name);
    site->isPublic = e.get<bool>(3);
    site->isStatic = e.get<bool>(4);
    emit(Op::Declare, reg, 0, 0, site);
  }
  Name* before = certain ? nullptr : expected(name);
  Name& made = before ? *before : declare(name, reg);
  made.global = level_->code->top;
  fill(made, reg);
}

void Compiler::function(const Node& node, int to, bool certain) {
  const ExprDef& e = *node->e;
  auto code = Compiler::function(node);
  level_->code->functions.push_back(code);
  int index = static_cast<int>(level_->code->functions.size()) - 1;
  String name = code->name ? code->name.interned() : String();
  bool local = name && !level_->code->top;
  Name* own = nullptr;
  if (local) {
    own = certain ? nullptr : expected(name);
    if (!own) own = &declare(name, temp());
    own->self = own->cell ? nullptr : code.get();
    if (own->cell) {
      emit(Op::LoadNull, own->reg);
      emit(Op::Box, own->reg, own->reg);
    }
  }
  bool cell = own && own->cell;
  int place = own ? own->reg : 0;
  // Functions of the top level take no variables with them, so they can wait until somebody calls them.
  if (!level_->code->top) {
    Level level{code, level_};
    body(level, node);
  }
  entered_ = node;
  int reg = to != kNone ? to : temp();
  emitWide(Op::Closure, reg, index);
  if (local) {
    emit(cell ? Op::CellSet : Op::Move, place, reg);
  } else if (name) {
    GlobalSite* site = global(name);
    site->isPublic = e.get<bool>(4);
    site->isStatic = e.get<bool>(5);
    emit(Op::DeclareFunction, reg, 0, 0, site);
  }
}

void Compiler::arithmetic(const String& op, int to, int left, const Node& right) {
  const Binary& binary = *binaryOf(op);
  Value known = literal(right);
  if (binary.withConstant != Op::Move && !known.isRemoved()) {
    int index = constant(known);
    if (index <= UINT16_MAX) {
      entered_ = right;
      emit(binary.withConstant, to, left, index);
      return;
    }
  }
  int other = any(right);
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
    int tested = any(left, {right});
    if (isName(right, "Class"))
      emit(Op::IsClass, result, tested);
    else if (isName(right, "Map") || isName(right, "IMap"))
      emit(Op::IsMap, result, tested);
    else
      emit(Op::IsType, result, tested, any(right));
  } else if (binaryOf(op)) {
    arithmetic(op, result, any(left, {right}), right);
  } else {
    emit(Op::InvalidOperator, 0, 0, 0, field(op));
  }
}

// Code that comes to one of two places is the quickest form of a condition; its value is made from that.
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
  if (e.kind() == EBinop) {
    String op = e.get<String>(0);
    Node left = e.expr(1), right = e.expr(2);
    if (op == "&&"_s || op == "||"_s) {
      bool decides = op == "||"_s;  // what the left side has to be to settle it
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
    const Binary* binary = binaryOf(op);
    if (binary && binary->op >= Op::Equal && binary->op <= Op::LessEqual) {
      int a = any(left, {right});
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
        int b = any(right);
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
  int reg = any(node);
  jumps.push_back(emitJump(when ? Op::JumpTrue : Op::JumpFalse, reg));
  level_->top = top;
}

void Compiler::unary(const ExprDef& e, int to) {
  String op = e.get<String>(0);
  Node operand = e.expr(2);
  if (op == "++"_s || op == "--"_s) return increment(operand, e.get<bool>(1), op == "++"_s ? 1 : -1, to);
  int result = to == kNone ? temp() : to;
  if (op == "!"_s)
    emit(Op::Not, result, any(operand));
  else if (op == "-"_s)
    emit(Op::Negate, result, any(operand));
  else if (op == "~"_s)
    emit(Op::Complement, result, any(operand));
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
        from = any(source);
      }
      write(place.get<String>(0), from, true);
      if (to != kNone && to != from) emit(Op::Move, to, from);
      break;
    }
    case EField: {
      int from = any(source, {place.expr(0)});
      int object = any(place.expr(0));
      FieldSite* site = field(place.get<String>(1));
      site->safe = place.get<bool>(2);
      emit(Op::FieldSet, object, from, to == kNone ? temp() : to, site);
      break;
    }
    case EArray: {
      int from = any(source, {place.expr(0), place.expr(1)});
      int container = any(place.expr(0), {place.expr(1)});
      emit(Op::IndexSet, container, any(place.expr(1)), from);
      if (to != kNone && to != from) emit(Op::Move, to, from);
      break;
    }
    default:
      any(source);
      emit(Op::InvalidOperator, 0, 0, 0, field("="_s));
  }
}

// The place is looked at before the new part is evaluated, and that is evaluated in any case.
void Compiler::compound(const String& op, const Node& target, const Node& source, int to) {
  auto combine = [&](int result, int old) {
    if (op != "??"_s) return arithmetic(op, result, old, source);
    int other = any(source);
    if (result != old) emit(Op::Move, result, old);
    int keeps = emitJump(Op::JumpNotNull, result);
    emit(Op::Move, result, other);
    land(keeps);
  };
  const ExprDef& place = *target->e;
  switch (place.kind()) {
    case EIdent: {
      String name = place.get<String>(0);
      int old = any(target, {source});
      const Name* local = plainLocal(target);
      int result = local ? local->reg : temp();
      combine(result, old);
      write(name, result, false);
      if (to != kNone) emit(Op::Move, to, result);
      break;
    }
    case EField: {
      int object = any(place.expr(0), {source});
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
      int container = any(place.expr(0), {place.expr(1), source});
      int index = any(place.expr(1), {source});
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
  // Leaves the new value in one register and the expression's in "to".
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
      if (to == reg) {
        // "x = x++" keeps the old value.
        if (prefix) emit(Op::Increment, reg, reg, step);
        break;
      }
      count(reg, reg);
      write(place.get<String>(0), reg, false);
      break;
    }
    case EField: {
      int object = any(place.expr(0)), result = temp();
      if (to != kNone) emit(Op::LoadNull, to);
      int missing = place.get<bool>(2) ? emitJump(Op::JumpNull, object) : -1;
      emit(Op::FieldGet, result, object, 0, field(place.get<String>(1)));
      count(result, result);
      emit(Op::FieldSet, object, result, result, field(place.get<String>(1)));
      if (missing >= 0) land(missing);
      break;
    }
    case EArray: {
      int container = any(place.expr(0), {place.expr(1)});
      int index = any(place.expr(1)), result = temp();
      emit(Op::IndexGet, result, container, index);
      emit(Op::Number, result, result);
      count(result, result);
      emit(Op::IndexSet, container, index, result);
      break;
    }
    default: emit(Op::InvalidOperator, 0, 0, 0, field(delta > 0 ? "++"_s : "--"_s));
  }
}

// Arguments stand in a row at the top of the registers: they are the called function's first ones.
int Compiler::arguments(const Nodes& nodes) {
  int count = nodes.length(), first = level_->top;
  temp(count);
  for (int i = 0; i < count; ++i) value(nodes[i], first + i);
  return first;
}

void Compiler::call(const ExprDef& e, int to) {
  Node callee = e.expr(0);
  int first = arguments(e.exprs(1)), count = e.exprs(1).length();
  int last = temp();
  const ExprDef& target = *callee->e;
  if (target.kind() != EField) {
    value(callee, last);
    emit(Op::Call, to, first, count);
    return;
  }
  value(target.expr(0), last);
  FieldSite* site = field(target.get<String>(1));
  site->safe = target.get<bool>(2);
  emit(Op::Invoke, to, first, count, site);
}

void Compiler::conditional(const ExprDef& e, int to) {
  Jumps no;
  jump(e.expr(0), false, no);
  value(e.expr(1), to);
  if (!e.expr(2) && to == kNone) return land(no);
  int end = emitJump(Op::Jump);
  land(no);
  if (e.expr(2))
    value(e.expr(2), to);
  else
    emit(Op::LoadNull, to);
  land(end);
}

void Compiler::choice(const ExprDef& e, int to) {
  int subject = temp();
  value(e.expr(0), subject);
  auto cases = e.get<Array<Ref<SwitchCase>>>(1);
  std::vector<Jumps> hits(cases.length());
  for (int i = 0; i < cases.length(); ++i)
    for (const Node& node : cases[i]->values) {
      int top = level_->top;
      Value known = literal(node);
      int index = known.isRemoved() ? UINT16_MAX + 1 : constant(known);
      entered_ = node;
      hits[i].push_back(index <= UINT16_MAX ? emitCompare(Op::JumpEqualK, subject, index, true)
                                            : emitCompare(Op::JumpEqual, subject, any(node), true));
      level_->top = top;
    }
  Jumps ends;
  auto branch = [&](const Node& node) {
    if (node)
      value(node, to);
    else if (to != kNone)
      emit(Op::LoadNull, to);
    ends.push_back(emitJump(Op::Jump));
  };
  branch(e.expr(2));
  for (int i = 0; i < cases.length(); ++i) {
    land(hits[i]);
    branch(cases[i]->expr);
  }
  land(ends);
}

void Compiler::whileLoop(const ExprDef& e, bool bodyFirst) {
  size_t names = level_->names.size();
  int top = level_->top;
  expectDeclarations(e.expr(0));
  expectDeclarations(e.expr(1));
  level_->loops.push_back({{}, {}, level_->bypasses.size()});
  int start = at();
  Jumps done;
  if (!bodyFirst) jump(e.expr(0), false, done);
  value(e.expr(1), kNone);
  land(level_->loops.back().continues);
  if (bodyFirst) jump(e.expr(0), false, done);
  land(emitJump(Op::Loop), start);
  land(done);
  land(level_->loops.back().breaks);
  level_->loops.pop_back();
  close(names, top);
}

void Compiler::forLoop(const ExprDef& e) {
  size_t names = level_->names.size();
  int top = level_->top;
  String key = e.get<String>(3);
  Node over = e.expr(1);
  while (over->e->kind() == EParent) over = over->e->expr(0);
  bool range = !key && over->e->kind() == EBinop && over->e->get<String>(0) == "..."_s;
  expectDeclarations(over);
  int state = temp(2);
  if (range) {
    value(over->e->expr(1), state);
    value(over->e->expr(2), state + 1);
    emit(Op::RangeStart, state);
  } else {
    value(e.expr(1), state);
    emit(Op::WalkStart, state, key ? 1 : 0);
  }
  expectDeclarations(e.expr(2));
  int item = temp(2);
  // A new variable for every round; functions made in the loop keep that of theirs.
  if (key) declare(key.interned(), item + 1);
  declare(e.get<String>(0).interned(), item);
  level_->loops.push_back({{}, {}, level_->bypasses.size()});
  int first = emitJump(Op::Jump);
  int start = at();
  for (size_t i = key ? 2 : 1; i > 0; --i) {
    const Name& name = level_->names[level_->names.size() - i];
    if (name.cell) emit(Op::Box, name.reg, name.reg);
  }
  value(e.expr(2), kNone);
  land(level_->loops.back().continues);
  land(first);
  land(emitCompare(range ? Op::RangeNext : Op::WalkNext, state, item, key ? 1 : 0), start);
  land(level_->loops.back().breaks);
  level_->loops.pop_back();
  close(names, top);
}

void Compiler::leaveLoop(bool again) {
  if (level_->loops.empty()) {
    if (!level_->bypasses.empty()) emit(Op::BypassOff, level_->bypasses.front());
    int nothing = temp();
    emit(Op::LoadNull, nothing);
    emit(Op::StrayJump, nothing, again);
    return;
  }
  Loop& loop = level_->loops.back();
  if (level_->bypasses.size() > loop.bypasses) emit(Op::BypassOff, level_->bypasses[loop.bypasses]);
  (again ? loop.continues : loop.breaks).push_back(emitJump(Op::Jump));
}

void Compiler::arrayOrMap(const ExprDef& e, int to) {
  Nodes nodes = e.exprs(0);
  Ref<CType> type = e.get<Ref<CType>>(1);
  auto isPair = [](const Node& node) { return node->e->kind() == EBinop && node->e->get<String>(0) == "=>"_s; };
  auto isPath = [](const Ref<CType>& type, const char* name) {
    if (!type || type->kind() != CType::Kind::CTPath) return false;
    auto path = type->get<Array<String>>(0);
    return path.length() == 1 && path[0] == name;
  };
  Array<Ref<CType>> types = type && type->kind() == CType::Kind::CTPath ? type->get<Array<Ref<CType>>>(1) : nullptr;
  bool map = type ? isPath(type, "Map") && types && types.length() == 2 : nodes.length() && isPair(nodes[0]);
  int list = temp();
  emitWide(Op::NewArray, list, nodes.length());
  int top = level_->top;
  for (const Node& node : nodes) {
    if (!map) {
      emit(Op::Append, list, any(node));
    } else if (isPair(node)) {
      emit(Op::Append, list, any(node->e->expr(1)));
      emit(Op::Append, list, any(node->e->expr(2)));
    } else {
      int error = temp();
      load(error, "=> expected"_s);
      emit(Op::Throw, error);
    }
    level_->top = top;
  }
  if (map) {
    MapKeys keys = !type                        ? MapKeys::Found
                   : isPath(types[0], "String") ? MapKeys::String
                   : isPath(types[0], "Int")    ? MapKeys::Int
                                                : MapKeys::Object;
    emit(Op::MakeMap, list, list, static_cast<int>(keys));
  }
  if (to != kNone) emit(Op::Move, to, list);
}

void Compiler::record(const ExprDef& e, int to) {
  int object = temp();
  emit(Op::NewObject, object);
  int top = level_->top;
  for (const Ref<ObjectField>& one : e.get<Array<Ref<ObjectField>>>(0)) {
    int from = any(one->e);
    emit(Op::FieldInit, object, from, 0, field(one->name));
    level_->top = top;
  }
  if (to != kNone) emit(Op::Move, to, object);
}

void Compiler::attempt(const ExprDef& e, int to) {
  size_t names = level_->names.size();
  int top = level_->top;
  int result = to == kNone ? kNone : temp();
  int from = at();
  expectDeclarations(e.expr(0));
  value(e.expr(0), result);
  close(names, top);
  if (to != kNone) emit(Op::Move, to, result);
  int end = emitJump(Op::Jump);
  int caught = temp();
  level_->code->regions.push_back({from, end, at(), static_cast<uint16_t>(caught)});
  fill(declare(e.get<String>(1).interned(), caught), caught);
  expectDeclarations(e.expr(3));
  value(e.expr(3), to);
  close(names, top);
  land(end);
}

void Compiler::metadata(const ExprDef& e, int to) {
  if (e.get<String>(0) != ":bypassAccessor"_s) return value(e.expr(2), to);
  // However the expression ends, the flag becomes what it was.
  int before = temp(), error = temp();
  emit(Op::BypassOn, before);
  int from = at();
  level_->bypasses.push_back(before);
  value(e.expr(2), to);
  level_->bypasses.pop_back();
  emit(Op::BypassOff, before);
  int end = emitJump(Op::Jump);
  level_->code->regions.push_back({from, end, at(), static_cast<uint16_t>(error)});
  emit(Op::BypassOff, before);
  emit(Op::Throw, error);
  land(end);
}

// ---- Names

bool Compiler::next(Search& search, Meaning& meaning) {
  while (search.level) {
    if (search.level != level_ && search.level->code->top) return false;
    while (search.index > 0) {
      const Name& name = search.level->names[--search.index];
      if (name.name == search.name) {
        meaning = reach(level_, search.level, name);
        return true;
      }
    }
    search.level = search.level->outer;
    if (search.level) search.index = search.level->names.size();
  }
  return false;
}

// Functions between the one that owns a variable and the one that uses it hand it on.
Compiler::Meaning Compiler::reach(Level* user, Level* owner, const Name& name) {
  using enum Code::Capture::From;
  if (user == owner) return {Register, name.reg, &name};
  if (name.self == user->code) return {Itself, 0, &name};
  auto known = std::find(user->captured.begin(), user->captured.end(), name.id);
  int index = static_cast<int>(known - user->captured.begin());
  if (known == user->captured.end()) {
    Meaning outside = reach(user->outer, owner, name);
    user->captured.push_back(name.id);
    user->code->captures.push_back({outside.from, static_cast<uint16_t>(outside.index), name.cell, name.name});
  }
  return {Captured, index, &name};
}

void Compiler::read(const String& name, int to) {
  using enum Code::Capture::From;
  Search search{name, level_, level_->names.size()};
  Meaning meaning;
  Jumps found;
  while (next(search, meaning)) {
    bool cell = meaning.name->cell, uncertain = meaning.name->uncertain && meaning.from != Itself;
    int gap = -1;
    if (uncertain) {
      emit(meaning.from == Register ? Op::Move : Op::UpGet, to, meaning.index);
      gap = emitJump(Op::JumpGap, to);
      if (cell) emit(Op::CellGet, to, to);
    } else if (meaning.from == Register) {
      emit(cell ? Op::CellGet : Op::Move, to, meaning.index);
    } else if (meaning.from == Captured) {
      emit(cell ? Op::UpCellGet : Op::UpGet, to, meaning.index);
    } else {
      emit(Op::Self, to);
    }
    if (!uncertain) return land(found);
    found.push_back(emitJump(Op::Jump));
    land(gap);
  }
  emit(Op::GlobalGet, to, 0, 0, global(name));
  land(found);
}

void Compiler::write(const String& name, int from, bool plain) {
  using enum Code::Capture::From;
  Search search{name, level_, level_->names.size()};
  Meaning meaning;
  Jumps found;
  while (next(search, meaning)) {
    const Name& local = *meaning.name;
    int gap = -1;
    if (local.uncertain) {
      int test = temp();
      emit(meaning.from == Register ? Op::Move : Op::UpGet, test, meaning.index);
      gap = emitJump(Op::JumpGap, test);
    }
    if (meaning.from == Captured)
      emit(Op::UpCellSet, meaning.index, from);
    else if (local.cell)
      emit(Op::CellSet, meaning.index, from);
    else if (meaning.index != from)
      emit(Op::Move, meaning.index, from);
    // The top level keeps the copy that functions and the host see in step.
    if (local.top && (plain || local.global)) emit(plain ? Op::GlobalStore : Op::GlobalSync, from, 0, 0, global(name));
    if (!local.uncertain) return land(found);
    found.push_back(emitJump(Op::Jump));
    land(gap);
  }
  emit(Op::GlobalSet, from, 0, 0, global(name));
  land(found);
}

// A local variable whose register holds its value, for sure.
const Compiler::Name* Compiler::plainLocal(const Node& node) const {
  if (node->e->kind() != EIdent) return nullptr;
  String name = node->e->get<String>(0);
  for (size_t i = level_->names.size(); i > 0; --i) {
    const Name& local = level_->names[i - 1];
    if (local.name == name) return local.cell || local.uncertain ? nullptr : &local;
  }
  return nullptr;
}

Compiler::Name& Compiler::declare(const String& name, int reg) {
  Code* code = level_->code;
  Name made{name, ++ids_, reg, static_cast<int>(code->locals.size())};
  made.cell = uses_.inner.count(name) && uses_.assigned.count(name);
  made.top = code->top;
  code->locals.push_back({name, static_cast<uint16_t>(reg), made.cell, at(), INT32_MAX});
  level_->names.push_back(made);
  return level_->names.back();
}

void Compiler::fill(const Name& name, int from) {
  if (name.cell)
    emit(Op::Box, name.reg, from);
  else if (name.reg != from)
    emit(Op::Move, name.reg, from);
}

// Variables that a statement may declare on its way, outside of any block of its own.
void Compiler::expectDeclarations(const Node& node) {
  if (!node) return;
  const ExprDef& e = *node->e;
  switch (e.kind()) {
    case EConst:
    case EIdent:
    case EBlock:
    case EWhile:
    case EDoWhile:
    case EFor:
    case ETry:
    case EClass: return;
    case EVar:
    case EFunction: {
      bool function = e.kind() == EFunction;
      String name = e.get<String>(function ? 2 : 0);
      if (!name || (function && level_->code->top)) break;
      int reg = temp();
      declare(name.interned(), reg).uncertain = true;
      emit(Op::LoadGap, reg);
      break;
    }
    default: break;
  }
  if (e.kind() != EFunction) eachChild(e, [&](const Node& child) { expectDeclarations(child); });
}

Compiler::Name* Compiler::expected(const String& name) {
  for (size_t i = level_->names.size(); i > 0; --i) {
    Name& local = level_->names[i - 1];
    if (local.name == name && local.uncertain) return &local;
  }
  return nullptr;
}

void Compiler::close(size_t names, int top) {
  while (level_->names.size() > names) {
    const Name& name = level_->names.back();
    if (name.local >= 0) level_->code->locals[name.local].to = at();
    level_->names.pop_back();
  }
  level_->top = top;
}

// ---- Code

int Compiler::temp(int count) {
  int first = level_->top;
  level_->top += count;
  if (level_->top > UINT16_MAX) throwError("Function is too large");
  level_->code->registers = std::max(level_->code->registers, level_->top);
  return first;
}

int Compiler::emit(Op op, int a, int b, int c) {
  Code* code = level_->code;
  if (code->positions.empty() || code->positions.back().node.get() != entered_.get())
    code->positions.push_back({at(), entered_});
  Word word;
  word.op = op;
  word.a = static_cast<uint16_t>(a);
  word.b = static_cast<uint16_t>(b);
  word.c = static_cast<uint16_t>(c);
  code->words.push_back(word);
  return at() - 1;
}

void Compiler::emit(Op op, int a, int b, int c, void* site) {
  emit(op, a, b, c);
  Word word;
  word.pointer = site;
  level_->code->words.push_back(word);
}

int Compiler::emitWide(Op op, int a, int wide) {
  int index = emit(op, a);
  level_->code->words[index].wide = wide;
  return index;
}

int Compiler::emitCompare(Op op, int a, int b, int c) {
  emit(op, a, b, c);
  Word word;
  word.pointer = nullptr;
  level_->code->words.push_back(word);
  return at() - 1;
}

int Compiler::constant(const Value& value) {
  std::vector<Value>& constants = level_->code->constants;
  // Most repetitions are near.
  for (size_t i = constants.size(), n = 0; i > 0 && n < 16; --i, ++n)
    if (constants[i - 1].tag() == value.tag() && constants[i - 1] == value) return static_cast<int>(i - 1);
  constants.push_back(value);
  return static_cast<int>(constants.size()) - 1;
}

void Compiler::load(int to, const Value& value) {
  if (value.isNull())
    emit(Op::LoadNull, to);
  else
    emitWide(Op::Load, to, constant(value));
}

GlobalSite* Compiler::global(const String& name) {
  // Trimmed, as every name is when it is looked up.
  std::string_view text = name.view();
  while (!text.empty() && static_cast<unsigned char>(text.front()) <= ' ') text.remove_prefix(1);
  while (!text.empty() && static_cast<unsigned char>(text.back()) <= ' ') text.remove_suffix(1);
  GlobalSite& site = level_->code->globals.emplace_back();
  site.name = text.size() == name.view().size() ? name.interned() : String::intern(text);
  return &site;
}

FieldSite* Compiler::field(const String& name) {
  FieldSite& site = level_->code->fields.emplace_back();
  site.name = name.interned();
  return &site;
}

}  // namespace vscript
