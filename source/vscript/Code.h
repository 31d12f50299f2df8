// Bytecode of the script language: instructions for a register machine, compiled from the syntax tree.
//
//   text -> Parser -> tree (Expr) -> Compiler -> Code -> Machine
//
// Local variables live in registers. Each instruction that looks up a global or a field has an inline cache
// (GlobalCache, FieldCache). Code depends on the tree alone, so all instances of a script class share it, including the
// caches.
//
//   function sum(list) {           r0: list   r1: the body's value   r2: total   r3, r4: the loop's state   r5: x
//     var total = 0;               Load       r2 = 0
//     for (x in list)              Move       r3 = r0
//                                  WalkStart  r3
//                                  Jump       to WalkNext
//       total += x.value;          FieldGet   r7 = r5.value
//                                  Add        r2 = r2 + r7
//                                  WalkNext   r5 = the next item, and back to FieldGet
//     return total;                Return     r2
//   }
#pragma once

#include <deque>
#include <vector>

#include "runtime/runtime.h"
#include "vscript/ExprDef.h"

namespace vscript {

// An instruction is one word: an opcode and three operands a, b and c, usually registers, with the result in a. Some
// instructions use b and c as one number ("wide"): a constant's or function's index, or a jump distance. More words may
// follow: a jump distance, a pointer to the inline cache (site) or a syntax tree node, or the reciprocal for ModK.
// clang-format off
#define VSCRIPT_OPERATIONS(X)                                                                                     \
  /* Set a register to another register's value, a constant, null, or a gap (variable not declared yet). */       \
  X(Move) X(Load) X(LoadNull) X(LoadGap)                                                                          \
  /* Box creates a Cell for a variable that functions share. Up: accesses a captured variable (upvalue). */       \
  X(Box) X(CellGet) X(CellSet) X(UpGet) X(UpCellGet) X(UpCellSet) X(UpCellAdd) X(Self)                            \
  /* Names other than local variables. GlobalStore updates the global copy of a top-level variable. */            \
  X(GlobalGet) X(GlobalSet) X(GlobalStore) X(Declare) X(DeclareFunction)                                          \
  X(FieldGet) X(FieldSet) X(FieldInit) X(IndexGet) X(IndexSet)                                                    \
  /* Suffix K: the right operand is a constant. */                                                                \
  X(Add) X(Sub) X(Mul) X(Div) X(Mod) X(AddK) X(SubK) X(MulK) X(DivK) X(ModK)                                      \
  X(And) X(Or) X(Xor) X(Shl) X(Shr) X(Ushr) X(Increment) X(Number) X(Negate) X(Complement)                        \
  X(Equal) X(NotEqual) X(Less) X(LessEqual) X(Not)                                                                \
  /* Loop jumps back to a loop's start. Comparisons jump if their result equals c (0 or 1). */                    \
  X(Jump) X(Loop) X(JumpTrue) X(JumpFalse) X(JumpNull) X(JumpNotNull) X(JumpGap)                                  \
  X(JumpEqual) X(JumpLess) X(JumpLessEqual) X(JumpEqualK) X(JumpLessK) X(JumpGreaterK)                            \
  X(JumpLessEqualK) X(JumpGreaterEqualK)                                                                          \
  X(Closure) X(NewArray) X(Append) X(NewObject) X(MakeMap) X(MakeRange)                                           \
  /* Calls: c arguments from register b on; the register after them has the function, object or class. */         \
  X(Call) X(Invoke) X(New) X(Return) X(StrayJump) X(Throw) X(InvalidOperator)                                     \
  /* "for" loops: Range for "from...to", Walk for everything else. */                                             \
  X(RangeStart) X(RangeNext) X(WalkStart) X(WalkNext)                                                             \
  X(IsType) X(IsClass) X(IsMap) X(BypassOn) X(BypassOff)                                                          \
  /* Operator: calls the script's replacement for an operator (Interp::binops), if there is one. */               \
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
    int32_t wide;  // overlaps b and c; jump distances count from this word
  };
  void* pointer;
  uint64_t reciprocal;  // of ModK's constant, for remainder(); 0 if ModK must divide normally
};
static_assert(sizeof(Word) == 8);

// Key type of a map literal. Found: the literal has no declared type, so the type of its keys decides.
enum class MapKeys : uint16_t { Found, String, Int, Object };

// Inline cache of an instruction that uses a name other than a local variable.
struct GlobalCache {
  enum Place : uint8_t { Variables, Public, Static, Inherited, Classes, Property, This, Nowhere };
  String name;
  bool isPublic = false, isStatic = false;  // modifiers, if the instruction declares the name
  Place place = Nowhere;
  int position = -1;      // index in the map that "place" names
  uint64_t shape = 0;     // combined shape id of all maps at the last lookup
  Class* type = nullptr;  // class of Interp::scriptObject
  const Member* member = nullptr;
};

// Inline cache of an instruction that reads, writes or calls a field by name.
struct FieldCache {
  enum Kind : uint8_t { Unknown, Instance, Statics, Scripted, Super };
  String name;
  bool safe = false;  // "?.": null-safe access
  Kind kind = Unknown;
  int position = -1;      // index in a record, or in the variables of a script class's object
  Class* type = nullptr;  // class of the last object; for Statics the class that was accessed
  const Member* member = nullptr;
  const MemberRow* method = nullptr;                              // the member, if it is a method; else null
  Value (*get)(const void* field) = nullptr;                      // reads the member, if it is a plain field; else null
  uint32_t offset = 0;                                            // position of the plain field in the object, in bytes
  Value (*set)(const Value& self, const Value* value) = nullptr;  // the property's setter, or null
  const Member* fallback = nullptr;  // static member of the same name, used if the field is null
  ptrdiff_t behaviour = 0;           // offset from the object to its IVScriptCustomBehaviour
  uint64_t shape = 0;                // shape id of the object's variables

  bool knows(Object* object) const {
    return type == (kind == Statics ? object : object->getClass()) && kind != Unknown && kind != Super;
  }
};

// Bytecode of one function, or of a script's top level.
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
  // Entry of the exception table: an error in the instructions from "from" up to "to" jumps to "handler", with the
  // thrown value in "reg".
  struct Region {
    int from, to, handler;
    uint16_t reg;
  };
  struct Position {
    int from;
    Ref<Expr> node;  // syntax tree node of the instructions that begin at "from"
  };
  // Where a local variable is stored, for Interp::locals and Compiler::within().
  struct Local {
    String name;
    uint16_t reg;
    bool cell;
    int from, to;
  };

  HIDDEN const Expr* nodeAt(const Word* at) const;

  HIDDEN Ref<Expr> node;  // syntax tree: an EFunction, or the whole script
  HIDDEN String name;
  HIDDEN std::vector<Parameter> parameters;
  HIDDEN int arity = 0;
  HIDDEN int required = 0;
  HIDDEN std::vector<Capture> captures;
  HIDDEN bool top = false;  // top level of a script: declarations add entries to the global maps
  HIDDEN bool compiled = false;
  HIDDEN bool raises = false;      // throws errors to the native caller instead of reporting them: see Interp::expr()
  HIDDEN bool operators = false;   // checks before each operator whether a script has replaced it (Interp::binops)
  HIDDEN Ref<Code> withOverloads;  // variant with "operators" set, created when needed

  HIDDEN std::vector<Word> words;
  HIDDEN std::vector<Value> constants;
  HIDDEN int registers = 0;
  HIDDEN int borrowed = 0;  // number of leading registers that belong to the surrounding code
  HIDDEN std::vector<Ref<Code>> functions;
  HIDDEN std::vector<Region> regions;  // innermost "try" first, because the first match is used
  HIDDEN std::vector<Position> positions;
  HIDDEN std::vector<Local> locals;
  HIDDEN std::deque<GlobalCache> globals;  // a deque, because its items never move: "words" contains pointers to them
  HIDDEN std::deque<FieldCache> fields;
};

}  // namespace vscript
