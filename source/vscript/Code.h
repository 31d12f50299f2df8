// What a syntax tree is turned into before it runs: instructions for a machine with registers.
//
//   text -> Parser -> tree (Expr) -> Compiler -> Code -> Machine
//
// Local names become registers. Places that look up a global or a field remember what they found the
// last time (GlobalCache, FieldCache). Code depends on the tree alone, so all instances of a script
// class share it, and with it what its places have learnt.
//
//   function sum(list) {           r0: list   r1: the body's value   r2: total   r3, r4: the loop's state   r5: x
//     var total = 0;               Load       r2 = 0
//     for (x in list)              Move       r3 = r0
//                                  WalkStart  r3
//                                  Jump       to WalkNext
//       total += x.value;          FieldGet   r7 = r5.value
//                                  Add        r2 = r2 + r7
//                                  WalkNext   r5 = the next one, and back to FieldGet
//     return total;                Return     r2
//   }
#pragma once

#include <deque>
#include <vector>

#include "runtime/runtime.h"
#include "vscript/ExprDef.h"

namespace vscript {

// An instruction is one word: an operation and three operands a, b and c, as a rule registers, of which a takes
// the result. In some b and c are one number: the index of a constant or function, or how far to jump. A
// second word may follow, with a jump, with the place (site) that looks something up, or with what spares a division.
// clang-format off
#define VSCRIPT_OPERATIONS(X)                                                                                     \
  /* Into a register: another one, a constant, null, the mark of a variable that isn't declared yet. */           \
  X(Move) X(Load) X(LoadNull) X(LoadGap)                                                                          \
  /* Variables that functions share live in cells (Box makes one). Up: what this function took with it. */        \
  X(Box) X(CellGet) X(CellSet) X(UpGet) X(UpCellGet) X(UpCellSet) X(UpCellAdd) X(Self)                            \
  /* Names that are no locals. Store: the copy that the other functions see of a top-level variable. */           \
  X(GlobalGet) X(GlobalSet) X(GlobalStore) X(Declare) X(DeclareFunction)                                          \
  X(FieldGet) X(FieldSet) X(FieldInit) X(IndexGet) X(IndexSet)                                                    \
  /* K: the right operand is a constant. */                                                                       \
  X(Add) X(Sub) X(Mul) X(Div) X(Mod) X(AddK) X(SubK) X(MulK) X(DivK) X(ModK)                                      \
  X(And) X(Or) X(Xor) X(Shl) X(Shr) X(Ushr) X(Increment) X(Number) X(Negate) X(Complement)                        \
  X(Equal) X(NotEqual) X(Less) X(LessEqual) X(Not)                                                                \
  /* Loop: back to a loop's start. Comparisons jump when they come out as c says. */                              \
  X(Jump) X(Loop) X(JumpTrue) X(JumpFalse) X(JumpNull) X(JumpNotNull) X(JumpGap)                                  \
  X(JumpEqual) X(JumpLess) X(JumpLessEqual) X(JumpEqualK) X(JumpLessK) X(JumpGreaterK)                            \
  X(JumpLessEqualK) X(JumpGreaterEqualK)                                                                          \
  X(Closure) X(NewArray) X(Append) X(NewObject) X(MakeMap) X(MakeRange)                                           \
  /* Calls take c arguments from b on. What is called, or the object whose method it is, stands behind them. */   \
  X(Call) X(Invoke) X(New) X(Return) X(StrayJump) X(Throw) X(InvalidOperator)                                     \
  /* Loops over from...to, and over everything else. */                                                           \
  X(RangeStart) X(RangeNext) X(WalkStart) X(WalkNext)                                                             \
  X(IsType) X(IsClass) X(IsMap) X(BypassOn) X(BypassOff)                                                          \
  /* Operator: asks the interpreter's own table first, where there is one. */                                     \
  X(Import) X(DeclareClass) X(Operator)
// clang-format on

enum class Op : uint16_t {
#define VSCRIPT_NAME(name) name,
  VSCRIPT_OPERATIONS(VSCRIPT_NAME)
#undef VSCRIPT_NAME
};

union Word {
  struct {
    Op op;
    uint16_t a, b, c;
  };
  struct {
    uint16_t head[2];
    int32_t wide;  // in the place of b and c; jumps count from their own word
  };
  void* pointer;
  uint64_t reciprocal;  // of ModK's constant, 0 for none: see remainder()
};
static_assert(sizeof(Word) == 8);

// How a map literal finds the kind of its keys: from the declared type, or from the keys themselves.
enum class MapKeys : uint16_t { Found, String, Int, Object };

// One place that uses a name which is no local variable.
struct GlobalCache {
  enum Place : uint8_t { Variables, Inherited, Public, Static, Classes, Property, This, Nowhere };
  String name;
  bool isPublic = false, isStatic = false;  // of a declaration
  Place place = Nowhere;
  int position = -1;      // in the map of that place
  uint64_t shape = 0;     // of all maps, when it was found
  Class* type = nullptr;  // of the attached object
  const Member* member = nullptr;
};

// One place that reads, writes or calls a field by name.
struct FieldCache {
  enum Kind : uint8_t { Unknown, Instance, Statics, Scripted, Super };
  String name;
  bool safe = false;  // "?."
  Kind kind = Unknown;
  int position = -1;      // in a record, or in the variables of a script-made object
  Class* type = nullptr;  // of the object that came last; for statics that class itself
  const Member* member = nullptr;
  // Straight to the member's code, where that is possible: to call it, to read a plain field, to write a property.
  const MemberRow* method = nullptr;
  Value (*get)(const void* field) = nullptr;
  uint32_t offset = 0;  // of that field
  Value (*set)(const Value& self, const Value* value) = nullptr;
  const Member* fallback = nullptr;  // the static of that name, which stands in for a field that is null
  ptrdiff_t behaviour = 0;           // from the object to its IVScriptCustomBehaviour
  uint64_t shape = 0;                // of its variables

  bool knows(Object* object) const {
    return type == (kind == Statics ? object : object->getClass()) && kind != Unknown && kind != Super;
  }
};

// One function, or the top level of a script.
class Code : public Object {
 public:
  struct Parameter {
    String name;
    bool optional;
  };
  struct Capture {
    enum From : uint8_t { Register, Captured, Itself } from;
    uint16_t index;
    bool cell;
    String name;
  };
  // Errors between from and to go on at handler, with what was thrown in a register.
  struct Region {
    int from, to, handler;
    uint16_t reg;
  };
  struct Position {
    int from;
    Ref<Expr> node;  // the one that was entered last
  };
  // Where a local variable can be found, for those who look into a running script.
  struct Local {
    String name;
    uint16_t reg;
    bool cell;
    int from, to;
  };

  HIDDEN const Expr* nodeAt(const Word* at) const;

  HIDDEN Ref<Expr> node;  // EFunction, or the whole tree
  HIDDEN String name;
  HIDDEN std::vector<Parameter> parameters;
  HIDDEN int arity = 0;
  HIDDEN int required = 0;
  HIDDEN std::vector<Capture> captures;
  HIDDEN bool top = false;  // declarations reach the global maps
  HIDDEN bool compiled = false;
  HIDDEN bool operators = false;   // asks its interpreter's table before each operator
  HIDDEN Ref<Code> withOverloads;  // the same function, if that became necessary

  HIDDEN std::vector<Word> words;
  HIDDEN std::vector<Value> constants;
  HIDDEN int registers = 0;
  HIDDEN int borrowed = 0;  // the first ones, when they belong to the code around
  HIDDEN std::vector<Ref<Code>> functions;
  HIDDEN std::vector<Region> regions;  // inner ones first
  HIDDEN std::vector<Position> positions;
  HIDDEN std::vector<Local> locals;
  HIDDEN std::deque<GlobalCache> globals;  // words point to these
  HIDDEN std::deque<FieldCache> fields;
};

}  // namespace vscript
