// Names and their scopes, and the functions that emit instructions.
#include <algorithm>

#include "runtime/StringTools.h"
#include "vscript/Compiler.h"
#include "vscript/Machine.h"
#include "vscript/Nodes.h"

namespace vscript {

using enum ExprDef::Kind;

// Can be called again after a hit: the search position stays in "search", so the next call finds
// the variable that the last one shadows. read() and write() depend on this to get past a hoisted
// variable. The search stops before the top level of a script when it comes from an inner
// function, because functions reach those variables through the global maps.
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

// Finds out how the function "user" accesses a variable of the function "owner". Functions between the two capture the
// variable, too, to pass it on.
Compiler::Meaning Compiler::reach(Level* user, Level* owner, const Name& name) {
  using enum Code::Capture::From;
  if (user == owner) return {Register, name.reg, &name};
  if (name.self == user->code) return {Itself, 0, &name};
  // Compares ids, not names, because a function may capture two variables of the same name. The
  // position found here is also the index in code->captures, so both lists must grow together.
  auto known = std::find(user->captured.begin(), user->captured.end(), name.id);
  int index = static_cast<int>(known - user->captured.begin());
  if (known == user->captured.end()) {
    // Makes the functions in between capture the variable first. If c is inside b and b inside a,
    // and c uses register 3 of a, then b captures register 3 and c captures item 0 of b.
    Meaning outside = reach(user->outer, owner, name);
    user->captured.push_back(name.id);
    user->code->captures.push_back({outside.from, static_cast<uint16_t>(outside.index), name.cell, name.name});
  }
  return {Captured, index, &name};
}

// Emits one instruction for a variable that is certainly declared. Each hoisted variable found
// before it adds a gap test that, on a gap, jumps to the code for the next candidate, and
// otherwise reads the value and jumps to the end.
void Compiler::read(const String& name, int to) {
  using enum Code::Capture::From;
  Search search{name, level_, level_->names.size()};
  Meaning meaning;
  Jumps found;
  while (next(search, meaning)) {
    // A function that refers to itself is already running, so no gap test is needed.
    bool cell = meaning.name->cell, uncertain = meaning.name->uncertain && meaning.from != Itself;
    int gap = -1;
    if (uncertain) {
      // The gap is in the register itself, not inside a cell, so the raw content is tested before
      // CellGet unwraps it.
      int found = meaning.from == Register ? meaning.index : temp();
      if (meaning.from != Register) emit(Op::UpGet, found, meaning.index);
      gap = emitJump(Op::JumpGap, found);
      emit(cell ? Op::CellGet : Op::Move, to, found);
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

// Builds the same chain of gap tests as read(), but stores into the first variable whose
// declaration has run. The value stays in "from", so callers can still use it afterwards.
void Compiler::write(const String& name, int from) {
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
    // Keeps the copy in the global map equal to the register, since functions read the map.
    if (local.global) emit(Op::GlobalStore, from, 0, 0, global(name));
    if (!local.uncertain) return land(found);
    found.push_back(emitJump(Op::Jump));
    land(gap);
  }
  emit(Op::GlobalSet, from, 0, 0, global(name));
  land(found);
}

// Emits "+=" on a captured variable as one instruction. Returns false if that isn't possible, for example because the
// right side may change the variable.
bool Compiler::tryEmitCellAdd(const String& name, const Node& source) {
  // Only a plain local variable or a constant is accepted, because evaluating these can't run code
  // that changes the captured variable.
  if (!plainLocal(source) && literal(source).isRemoved()) return false;
  Search search{name, level_, level_->names.size()};
  Meaning meaning;
  if (!next(search, meaning) || meaning.from != Code::Capture::Captured) return false;
  if (!meaning.name->cell || meaning.name->uncertain || meaning.name->global) return false;
  emit(Op::UpCellAdd, meaning.index, toAnyRegister(source));
  return true;
}

// The node's local variable, if its register always holds the value itself. Null if the value is in a cell, or if the
// variable's declaration may not have run yet.
const Compiler::Name* Compiler::plainLocal(const Node& node) const {
  if (node->e->kind() != EIdent) return nullptr;
  String name = node->e->get<String>(0);
  // The innermost match decides, even if it is unsuitable: continuing would return a variable that
  // it shadows.
  for (size_t i = level_->names.size(); i > 0; --i) {
    const Name& local = level_->names[i - 1];
    if (local.name == name) return local.cell || local.uncertain ? nullptr : &local;
  }
  return nullptr;
}

// The returned reference points into the list of names, so it is valid only until the next
// declaration. The end of the variable's range stays at INT32_MAX until close() sets it.
Compiler::Name& Compiler::declare(const String& name, int reg) {
  Code* code = level_->code;
  Name made{name, ++ids_, reg, static_cast<int>(code->locals.size())};
  // Decided by name alone, so if one of two variables called "i" needs a cell, both get one.
  made.cell = uses_.inner.count(name) && uses_.assigned.count(name);
  code->locals.push_back({name, static_cast<uint16_t>(reg), made.cell, at(), INT32_MAX});
  level_->names.push_back(made);
  return level_->names.back();
}

// Unlike write(), this makes a new cell each time it runs, so closures created in different passes
// of a loop don't share a variable declared in its body.
void Compiler::initialise(const Name& name, int from) {
  if (name.cell)
    emit(Op::Box, name.reg, from);
  else if (name.reg != from)
    emit(Op::Move, name.reg, from);
}

// Whether a declared variable exists only in the global maps, without a register.
bool Compiler::isGlobal(const ExprDef& variable) const {
  return level_->code->top && !variable.get<bool>(4) && !uses_.redeclared.count(variable.get<String>(0));
}

// Reserves a register for each variable that a statement may declare outside of its inner blocks. The register starts
// with the gap, which means that the declaration hasn't run yet.
void Compiler::hoistDeclarations(const Node& node) {
  if (!node) return;
  Machine::mine().checkNative();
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
      if (!name || (function ? level_->code->top : isGlobal(e))) break;
      int reg = temp();
      declare(name.interned(), reg).uncertain = true;
      // The register may still contain an old temporary value, which a gap test would take for the
      // variable's value.
      emit(Op::LoadGap, reg);
      break;
    }
    default: break;
  }
  // A function's body is left out because its variables belong to its own registers.
  if (e.kind() != EFunction) eachChild(e, [&](const Node& child) { hoistDeclarations(child); });
}

Compiler::Name* Compiler::findHoisted(const String& name) {
  for (size_t i = level_->names.size(); i > 0; --i) {
    Name& local = level_->names[i - 1];
    if (local.name == name && local.uncertain) return &local;
  }
  return nullptr;
}

// Expects the number of names and the first free register from the start of the scope.
void Compiler::close(size_t names, int top) {
  while (level_->names.size() > names) {
    const Name& name = level_->names.back();
    if (name.local >= 0) level_->code->locals[name.local].to = at();
    level_->names.pop_back();
  }
  level_->top = top;
}

// ---- Instructions

int Compiler::temp(int count) {
  // Reserves consecutive registers: with top at 5, temp(3) returns 5 and moves top to 8.
  // "registers" keeps the highest top ever reached, even after registers are freed.
  int first = level_->top;
  level_->top += count;
  if (level_->top > UINT16_MAX) throwError("Function is too large");
  level_->code->registers = std::max(level_->code->registers, level_->top);
  return first;
}

int Compiler::emit(Op op, int a, int b, int c) {
  Code* code = level_->code;
  // Adds a position only when the node changes, so an entry applies to all words up to the next
  // entry.
  if (code->positions.empty() || code->positions.back().node.get() != entered_.get())
    code->positions.push_back({at(), entered_});
  Word word;
  word.op = op;
  // Operands are cut to 16 bits without a check, so callers must test larger indices first, as
  // arithmetic() does for constants.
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

// The comparison uses all three operands, so the distance gets a word of its own. land() counts
// from that word: at index 21 with target 30, it stores 9.
int Compiler::emitCompare(Op op, int a, int b, int c) {
  emit(op, a, b, c);
  return emitTarget();
}

int Compiler::emitTarget() {
  Word word;
  word.pointer = nullptr;
  level_->code->words.push_back(word);
  return at() - 1;
}

// Tags must match too, so a constant is never replaced by an equal one of another type.
int Compiler::constant(const Value& value) {
  std::vector<Value>& constants = level_->code->constants;
  // Searches only the last 16 constants, because equal constants are mostly used close together.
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

GlobalCache* Compiler::global(const String& name) {
  GlobalCache& site = level_->code->globals.emplace_back();
  site.name = StringTools::trim(name).interned();  // trimmed as in Interp::resolve(), which must find the same name
  return &site;
}

// Each call adds a new cache, so instructions don't share one even for the same name.
FieldCache* Compiler::field(const String& name) {
  FieldCache& site = level_->code->fields.emplace_back();
  site.name = name.interned();
  return &site;
}

}  // namespace vscript
