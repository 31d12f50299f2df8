/*
 * Translates a syntax tree into register bytecode. value() handles one node: it emits the code
 * that leaves the result in register "to", or drops the result if "to" is kNone. Registers are
 * used like a stack: temp() takes the next ones, and resetting level_->top frees them. Each
 * function being compiled has a Level, linked to the surrounding one so that variables can be
 * captured. Names that are assigned or used by inner functions are collected before the code is
 * emitted. Forward jumps are emitted first and get their target later, through land().
 */
#include "vscript/Compiler.h"

#include <algorithm>

#include "vscript/Machine.h"
#include "vscript/Nodes.h"

namespace vscript {

using enum ExprDef::Kind;

// ---- Functions

Ref<Code> Compiler::script(const Node& node, bool operators) {
  auto code = make<Code>();
  code->node = node;
  code->top = true;
  code->operators = operators;
  Uses uses;
  Scope scope;
  // Functions at the top level capture nothing, so this pass doesn't look into them. It leaves
  // uses.assigned empty, which toAnyRegister() allows for.
  collectTopUses(node, scope, uses);
  Compiler compiler(uses);
  Level level{code, nullptr};
  compiler.body(level, node);
  return code;
}

// Compiles an expression that runs in the middle of another function, at the instruction "at", and
// uses that function's registers and captured variables.
Ref<Code> Compiler::within(const Node& node, const Code& around, const Word* at, bool operators, bool builtIn) {
  auto code = make<Code>();
  code->node = node;
  code->top = true;
  code->operators = operators;
  // The surrounding function's registers come first and stay as they are. If it has 6, they are r0
  // to r5, and the new code takes its own from r6 on, because level.top starts there too.
  code->borrowed = code->registers = around.registers;
  Uses uses;
  Compiler compiler(uses);
  if (builtIn) compiler.builtIn_ = node;
  // The new code also uses the variables that the surrounding function has captured, with the same indices.
  auto outside = make<Code>();
  // This level emits no code. It only holds the names of the captured variables, in the order of
  // the captures, so that an entry in level.captured has the same index as its capture.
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
  // Only variables that exist at this instruction are visible. The range is half-open: a variable
  // with from = 4 and to = 9 is found at offset 8, but not at 9.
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

// Prepares the code of a function without compiling its body, so "compiled" stays false. For (a,
// ?b), arity becomes 2 and required 1.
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

Code* Compiler::withOverloads(Code* code) {
  // The variant is built from the syntax tree alone, without a surrounding level. A function with
  // captured variables would lose them, so it is returned as it is.
  if (code->operators || code->top || !code->captures.empty()) return code;
  if (!code->withOverloads) {
    code->withOverloads = function(code->node);
    code->withOverloads->operators = true;
  }
  return code->withOverloads;
}

// Only for functions that capture nothing: the level has no outer one in which a captured variable
// could be found.
void Compiler::compileBody(Code* code) {
  Uses uses;
  collectUses(code->node->e->expr(1), false, uses);
  Compiler compiler(uses);
  Level level{code, nullptr};
  compiler.body(level, code->node);
}

void Compiler::collectUses(const Node& node, bool inside, Uses& uses) {
  Machine::mine().checkNative();
  const ExprDef& e = *node->e;
  // The class name after "new" counts as a use, because it is read like an identifier and may be a
  // local variable. Only names are compared, not scopes, so two variables with the same name are
  // treated as one.
  if (inside && (e.kind() == EIdent || e.kind() == ENew)) uses.inner.insert(e.get<String>(0));
  if (String name = assignedName(e)) uses.assigned.insert(name);
  eachChild(e, [&](const Node& child) { collectUses(child, inside || e.kind() == EFunction, uses); });
}

void Compiler::collectTopUses(const Node& node, Scope& scope, Uses& uses) {
  Machine::mine().checkNative();
  const ExprDef& e = *node->e;
  ExprDef::Kind kind = e.kind();
  if (kind == EFunction || kind == EClass) return;
  auto hides = [&](Scope& where, const String& name) {
    auto [known, isNew] = uses.bound.try_emplace(name, where.depth);
    if (isNew) where.names.push_back(name);
    // True if an outer scope had the name first. A second declaration at the same depth doesn't
    // count.
    return known->second < where.depth;
  };
  bool opens = kind == EBlock || kind == EFor || kind == EWhile || kind == EDoWhile || kind == ETry;
  Scope own{scope.depth + 1};
  if (kind == EFor && e[3]) hides(own, e.get<String>(3));
  if (kind == EFor) hides(own, e.get<String>(0));
  if (kind == ETry) hides(own, e.get<String>(1));
  // A loop or catch variable lies one level above the body. In a "for" at depth 0 the variable
  // gets depth 1 and the body depth 2, so a "var" in the body with the same name counts as
  // redeclared.
  ++own.depth;
  eachChild(e, [&](const Node& child) { collectTopUses(child, opens ? own : scope, uses); });
  // The scope ends here, so its names must not affect the code that follows it.
  for (const String& name : own.names) uses.bound.erase(name);
  // Comes after the children, because the variable isn't visible in its own start value.
  if (kind == EVar && hides(scope, e.get<String>(0))) uses.redeclared.insert(e.get<String>(0));
}

bool Compiler::assigns(const Node& node, const String& name) {
  Machine::mine().checkNative();
  // assignedName() gives a null string for a node that assigns nothing. Without the second test, a
  // null name would match such nodes.
  bool found = assignedName(*node->e) == name && name;
  eachChild(*node->e, [&](const Node& child) { found = found || assigns(child, name); });
  return found;
}

void Compiler::body(Level& level, const Node& node) {
  // A nested function is compiled in the middle of the surrounding one, so the current level and
  // node are saved here and restored at the end.
  Level* outer = level_;
  Node entered = entered_;
  level_ = &level;
  entered_ = node;
  Code* code = level.code;
  Node inner = node;
  if (!code->top) {
    inner = node->e->expr(1);
    // The caller has put the arguments into the first registers, so these are reserved before
    // anything else takes one.
    temp(code->arity);
    auto arguments = node->e->get<Array<Ref<FunctionArgument>>>(0);
    for (int i = 0; i < code->arity; ++i) {
      if (Node standard = arguments[i]->value) {
        // The default value is used whenever the argument is null, even if the caller passed null.
        // The parameter is declared after it, so a default value can use the earlier parameters:
        // in f(a, b = a + 1), b sees a.
        int given = emitJump(Op::JumpNotNull, i);
        value(standard, i);
        land(given);
      }
      initialise(declare(code->parameters[i].name, i), i);
    }
  }
  int result = temp();
  hoistDeclarations(inner);
  value(inner, result);
  // Reached if no "return" ran before: the function then returns the value of its body.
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
  // literal() gives a removed value if the node isn't a constant. A constant whose result nobody
  // needs produces no code.
  if (!constant.isRemoved()) {
    if (to != kNone) load(to, constant);
    return;
  }
  // For instructions that must have a result register. They are emitted even if the result is
  // unused, because the access or call itself can have an effect.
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
      int object = toAnyRegister(e.expr(0));
      int result = orTemp();
      FieldCache* site = field(e.get<String>(1));
      site->safe = e.get<bool>(2);
      emit(Op::FieldGet, result, object, 0, site);
      break;
    }
    case EBinop: {
      if (!level_->code->operators || node.get() == builtIn_) {
        binary(e, to);
        break;
      }
      int result = orTemp();
      // If the script has replaced the operator, the replacement's result goes into the same
      // register and the jump skips the built-in code, which ends at "own".
      emit(Op::Operator, result, 0, 0, node.get());
      int own = emitTarget();
      // If the operator's own code comes back to value() with this node, the check isn't emitted
      // again.
      builtIn_ = node;
      binary(e, result);
      land(own);
      break;
    }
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
    case EReturn: compileReturn(e.expr(0)); break;
    case EArray: {
      // The index runs after the container is read. In list[f(list = other)] the container must be
      // copied first, or the access would use the new list.
      int container = toAnyRegister(e.expr(0), {e.expr(1)});
      int index = toAnyRegister(e.expr(1));
      emit(Op::IndexGet, orTemp(), container, index);
      break;
    }
    case EArrayDecl: arrayOrMap(e, to); break;
    case ENew: {
      // The result's register is taken first, so that the class lands directly behind the
      // arguments, where New expects it: with two arguments in r5 and r6, it is in r7.
      int result = orTemp(), first = arguments(e.exprs(1));
      read(e.get<String>(0), temp());
      emit(Op::New, result, first, e.exprs(1).length(), global(e.get<String>(0)));
      break;
    }
    case EThrow: emit(Op::Throw, toAnyRegister(e.expr(0))); break;
    case ETry: tryCatch(e, to); break;
    case EObject: record(e, to); break;
    case ESwitch: switchStatement(e, to); break;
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

// Gives the register of a local variable itself if possible, which saves a move. The caller may
// only read it. "evaluatedMeanwhile" names the expressions that run before the register is used.
int Compiler::toAnyRegister(const Node& node, std::initializer_list<Node> evaluatedMeanwhile) {
  Machine::mine().checkNative();
  entered_ = node;
  if (node->e->kind() == EParent) return toAnyRegister(node->e->expr(0), evaluatedMeanwhile);
  if (const Name* local = plainLocal(node)) {
    // Top-level code has no list of assigned names, so there any variable may change and the
    // expressions are searched.
    bool changes = uses_.assigned.count(local->name) || level_->code->top;
    if (!changes || std::none_of(evaluatedMeanwhile.begin(), evaluatedMeanwhile.end(),
                                 [&](const Node& other) { return other && assigns(other, local->name); }))
      return local->reg;
  }
  int reg = temp();
  value(node, reg);
  return reg;
}

// Compiles a statement. If the statement itself is a declaration, it always runs, so its variable isn't hoisted.
void Compiler::statement(const Node& node, int to) {
  const ExprDef& e = *node->e;
  // Other metadata has no effect on the code, so a declaration behind it still counts as one that
  // always runs.
  if (e.kind() == EMeta && e.get<String>(0) != ":bypassAccessor"_s) return statement(e.expr(2), to);
  bool named = e.kind() == EFunction && e.get<String>(2) && !level_->code->top;
  if (e.kind() != EVar && !named) {
    hoistDeclarations(node);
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

// Only the last statement gives the block its value; an empty block gives null. The variables and
// registers of the block are released at the end.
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
  // statement() doesn't hoist for a declaration, so declarations inside the start value are
  // handled here.
  if (start && certain) hoistDeclarations(start);
  int top = level_->top, reg = temp();
  if (start)
    value(start, reg);
  else
    emit(Op::LoadNull, reg);
  if (level_->code->top) {
    GlobalCache* site = global(name);
    site->isPublic = e.get<bool>(3);
    site->isStatic = e.get<bool>(4);
    emit(Op::Declare, reg, 0, 0, site);
    // Such a variable lives only in the global map, so its register is free again.
    if (isGlobal(e)) {
      level_->top = top;
      return;
    }
  }
  // A declaration that may be skipped already has a register from hoisting. The value is moved
  // there, so that code after it finds the variable in the same place on both paths.
  Name* before = certain ? nullptr : findHoisted(name);
  Name& made = before ? *before : declare(name, reg);
  made.global = level_->code->top;
  initialise(made, reg);
}

void Compiler::function(const Node& node, int to, bool certain) {
  const ExprDef& e = *node->e;
  auto code = Compiler::function(node);
  code->operators = level_->code->operators;
  level_->code->functions.push_back(code);
  int index = static_cast<int>(level_->code->functions.size()) - 1;
  String name = code->name ? code->name.interned() : String();
  bool local = name && !level_->code->top;
  Name* own = nullptr;
  if (local) {
    own = certain ? nullptr : findHoisted(name);
    if (!own) own = &declare(name, temp());
    // The closure doesn't exist yet while its body is compiled, so a function that calls itself
    // can't capture its own finished value. Without a cell, the name stands for the running
    // function instead.
    own->self = own->cell ? nullptr : code.get();
    // The cell must exist before Closure captures it. It holds null until CellSet stores the
    // finished closure.
    if (own->cell) {
      emit(Op::LoadNull, own->reg);
      emit(Op::Box, own->reg, own->reg);
    }
  }
  bool cell = own && own->cell;
  int place = own ? own->reg : 0;
  // Top-level functions capture no variables, so they can be compiled later, when they are first called.
  if (!level_->code->top) {
    // Inner functions are compiled at once, while the names they may capture are still known.
    Level level{code, level_};
    body(level, node);
  }
  entered_ = node;
  int reg = to != kNone ? to : temp();
  emitWide(Op::Closure, reg, index);
  if (local) {
    emit(cell ? Op::CellSet : Op::Move, place, reg);
  } else if (name) {
    GlobalCache* site = global(name);
    site->isPublic = e.get<bool>(4);
    site->isStatic = e.get<bool>(5);
    emit(Op::DeclareFunction, reg, 0, 0, site);
  }
}

// Puts the arguments into the next free registers, which become the called function's first registers.
int Compiler::arguments(const Nodes& nodes) {
  int count = nodes.length(), first = level_->top;
  // Reserves all argument registers before the first value is computed. With three arguments from
  // r4 on, temporary values start at r7 and can't overwrite r5 or r6.
  temp(count);
  for (int i = 0; i < count; ++i) value(nodes[i], first + i);
  return first;
}

void Compiler::call(const ExprDef& e, int to) {
  Node callee = e.expr(0);
  int first = arguments(e.exprs(1)), count = e.exprs(1).length();
  // The register after the arguments holds the function for Call, but the object for Invoke, which
  // finds the method through its cache. Either is evaluated after the arguments.
  int last = temp();
  const ExprDef& target = *callee->e;
  if (target.kind() != EField) {
    value(callee, last);
    emit(Op::Call, to, first, count);
    return;
  }
  value(target.expr(0), last);
  FieldCache* site = field(target.get<String>(1));
  site->safe = target.get<bool>(2);
  emit(Op::Invoke, to, first, count, site);
}

// Compiles a "return" statement. "return a ? b : c" becomes two returns, which saves a move and a jump.
void Compiler::compileReturn(const Node& node) {
  Machine::mine().checkNative();
  int top = level_->top;
  if (node && node->e->kind() == EParent) return compileReturn(node->e->expr(0));
  if (node && node->e->kind() == ETernary) {
    Jumps no;
    jump(node->e->expr(0), false, no);
    compileReturn(node->e->expr(1));
    land(no);
    return compileReturn(node->e->expr(2));
  }
  int result = node ? toAnyRegister(node) : temp();
  if (!node) emit(Op::LoadNull, result);
  // The first entry belongs to the outermost :bypassAccessor, so its register has the flag's value
  // from before all of them. One instruction thus undoes any nesting.
  if (!level_->bypasses.empty()) emit(Op::BypassOff, level_->bypasses.front());
  emit(Op::Return, result);
  level_->top = top;
}

void Compiler::conditional(const ExprDef& e, int to) {
  Jumps no;
  jump(e.expr(0), false, no);
  value(e.expr(1), to);
  // Without "else" and without a needed result there is nothing to skip, so no jump to the end is
  // emitted.
  if (!e.expr(2) && to == kNone) return land(no);
  int end = emitJump(Op::Jump);
  land(no);
  if (e.expr(2))
    value(e.expr(2), to);
  else
    emit(Op::LoadNull, to);
  land(end);
}

void Compiler::switchStatement(const ExprDef& e, int to) {
  // The subject is copied to a register of its own, so case values that assign variables can't
  // change it.
  int subject = temp();
  value(e.expr(0), subject);
  auto cases = e.get<Array<Ref<SwitchCase>>>(1);
  std::vector<Jumps> hits(cases.length());
  for (int i = 0; i < cases.length(); ++i)
    for (const Node& node : cases[i]->values) {
      int top = level_->top;
      Value known = literal(node);
      // The operand has 16 bits. A constant with an index above 65535, like a value that isn't
      // constant, is compared from a register instead.
      int index = known.isRemoved() ? UINT16_MAX + 1 : constant(known);
      entered_ = node;
      hits[i].push_back(index <= UINT16_MAX ? emitCompare(Op::JumpEqualK, subject, index, true)
                                            : emitCompare(Op::JumpEqual, subject, toAnyRegister(node), true));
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
  // The comparisons come first, in source order, and the default branch directly after them, where
  // execution arrives if none has jumped. For cases 1, 2 and a default the order is: compare 1,
  // compare 2, default, branch 1, branch 2.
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
  // Stands before "start", so the hoisted variables are prepared once and not in each iteration.
  hoistDeclarations(e.expr(0));
  hoistDeclarations(e.expr(1));
  int start = at();
  Jumps done;
  if (!bodyFirst) jump(e.expr(0), false, done);
  level_->loops.push_back({{}, {}, level_->bypasses.size()});
  value(e.expr(1), kNone);
  // The loop is removed before a "do" loop's condition is compiled, so a "break" in the condition
  // doesn't belong to this loop. For "while" the condition comes before the loop is added.
  Loop loop = std::move(level_->loops.back());
  level_->loops.pop_back();
  // "continue" goes to the condition of a "do" loop. In a "while" loop it reaches the jump back to
  // the start, where the condition is tested.
  land(loop.continues);
  if (bodyFirst) jump(e.expr(0), false, done);
  land(emitJump(Op::Loop), start);
  land(done);
  land(loop.breaks);
  close(names, top);
}

void Compiler::forLoop(const ExprDef& e) {
  size_t names = level_->names.size();
  int top = level_->top;
  String key = e.get<String>(3);
  Node over = e.expr(1);
  while (over->e->kind() == EParent) over = over->e->expr(0);
  // Counting without an iterator is possible only if no key is wanted and the script can't have
  // replaced the "..." operator.
  bool range = !key && !level_->code->operators && over->e->kind() == EBinop && over->e->get<String>(0) == "..."_s;
  hoistDeclarations(over);
  // Two neighbouring registers: the range's next number and end, or the two state values of
  // startWalk() and walk().
  int state = temp(2);
  if (range) {
    value(over->e->expr(1), state);
    value(over->e->expr(2), state + 1);
    emit(Op::RangeStart, state);
  } else {
    value(e.expr(1), state);
    emit(Op::WalkStart, state, key ? 1 : 0);
  }
  hoistDeclarations(e.expr(2));
  int item = temp(2);
  // Each iteration has a new variable: functions created in the loop keep the variable of their iteration.
  if (key) declare(key.interned(), item + 1);
  declare(e.get<String>(0).interned(), item);
  level_->loops.push_back({{}, {}, level_->bypasses.size()});
  // The test is at the bottom and also fetches the next item, so an iteration needs only one jump.
  // The first one enters there, and an empty collection never reaches the body.
  int first = emitJump(Op::Jump);
  int start = at();
  // The loop variables are the last names declared, the key before the item. Boxing them inside
  // the loop gives each iteration new cells.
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
    // Outside a loop the jump leaves this code altogether, so the flag is restored to its value
    // from before the outermost :bypassAccessor.
    if (!level_->bypasses.empty()) emit(Op::BypassOff, level_->bypasses.front());
    int nothing = temp();
    emit(Op::LoadNull, nothing);
    emit(Op::StrayJump, nothing, again);
    return;
  }
  Loop& loop = level_->loops.back();
  // Undoes only what was opened inside the loop. If one :bypassAccessor surrounds the loop and two
  // are open within it, bypasses[1] has the value that was valid in the loop.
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
  // A declared type decides. Without one, the first item does, so an empty [] is an array.
  bool map = type ? isPath(type, "Map") && types && types.length() == 2 : nodes.length() && isPair(nodes[0]);
  // The list is built in a register of its own, because "to" may be a variable that the items
  // still read, as in a = [a, 1].
  int list = temp();
  emitWide(Op::NewArray, list, nodes.length());
  int top = level_->top;
  for (const Node& node : nodes) {
    if (!map) {
      emit(Op::Append, list, toAnyRegister(node));
    } else if (isPair(node)) {
      emit(Op::Append, list, toAnyRegister(node->e->expr(1)));
      emit(Op::Append, list, toAnyRegister(node->e->expr(2)));
    } else {
      // Throws only when this item's turn comes, after the earlier items have been evaluated.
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
  // As with arrays, the fields may still read the variable that receives the object: o = {next:
  // o}.
  int object = temp();
  emit(Op::NewObject, object);
  int top = level_->top;
  for (const Ref<ObjectField>& one : e.get<Array<Ref<ObjectField>>>(0)) {
    int from = toAnyRegister(one->e);
    emit(Op::FieldInit, object, from, 0, field(one->name));
    level_->top = top;
  }
  if (to != kNone) emit(Op::Move, to, object);
}

void Compiler::tryCatch(const ExprDef& e, int to) {
  size_t names = level_->names.size();
  int top = level_->top;
  // The value reaches "to" only after the whole expression has succeeded, so an error halfway
  // leaves the old value for the handler to read.
  int result = to == kNone ? kNone : temp();
  int from = at();
  hoistDeclarations(e.expr(0));
  value(e.expr(0), result);
  close(names, top);
  if (to != kNone) emit(Op::Move, to, result);
  int end = emitJump(Op::Jump);
  int caught = temp();
  // Added after the body is compiled, so that an inner "try" comes earlier in the table. The
  // handler lies behind "end", so its own errors go to the next outer region.
  level_->code->regions.push_back({from, end, at(), static_cast<uint16_t>(caught)});
  initialise(declare(e.get<String>(1).interned(), caught), caught);
  hoistDeclarations(e.expr(3));
  value(e.expr(3), to);
  close(names, top);
  land(end);
}

void Compiler::metadata(const ExprDef& e, int to) {
  if (e.get<String>(0) != ":bypassAccessor"_s) return value(e.expr(2), to);
  // The flag (isBypassAccessor) is restored even if the expression throws.
  int before = temp(), error = temp();
  // Keeps the previous value of the flag in "before", so that nested uses restore it step by step.
  emit(Op::BypassOn, before);
  int from = at();
  // Lets "return", "break" and "continue" inside the expression restore the flag, since they jump
  // past the BypassOff below.
  level_->bypasses.push_back(before);
  value(e.expr(2), to);
  level_->bypasses.pop_back();
  emit(Op::BypassOff, before);
  int end = emitJump(Op::Jump);
  level_->code->regions.push_back({from, end, at(), static_cast<uint16_t>(error)});
  // Reached only through the exception table. The error is thrown again once the flag is restored.
  emit(Op::BypassOff, before);
  emit(Op::Throw, error);
  land(end);
}

}  // namespace vscript
