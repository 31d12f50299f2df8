// Compiles a syntax tree to bytecode for the Machine.
//
// Names are resolved here, as far as the language allows. A local variable lives in a register from its declaration to
// the end of its block. Functions capture the variables that they use: by value if nothing assigns to them later, else
// in a cell that the functions share. Variables of a script's top level are stored in the global maps, where functions
// find them, too. Two kinds of top-level variables also have a register, because their value at the top level may
// differ from the value in the map: variables that an inner block declares again, and static variables. If a script
// declares a static variable again, the map keeps the old value.
//
// A declaration may be conditional, as in "if (a) var b = 1;". Its variable is hoisted: until the declaration runs, the
// register contains a special value, the gap. Code that uses the name checks for the gap; if it finds the gap, it uses
// the variable of the same name in an outer scope.
//
// Registers are allocated like a stack: a variable keeps its register until its block ends, and an expression frees its
// temporary registers as soon as its value is in the target register.
//
// Compiler.cpp contains functions, statements and literals, CompilerOperators.cpp operators and assignments,
// CompilerNames.cpp scopes and the functions that emit instructions.
#pragma once

#include <initializer_list>
#include <unordered_map>
#include <unordered_set>

#include "vscript/Code.h"

namespace vscript {

class Compiler {
 public:
  static Ref<Code> script(const Ref<Expr>& node, bool operators = false);
  // Creates the Code of a function, without its body. The body of a top-level function is compiled at the first call,
  // by compileBody().
  static Ref<Code> function(const Ref<Expr>& node);
  static void compileBody(Code* code);
  // Compiles code that runs in the scope of "around", with the local variables that exist at the instruction "at".
  // "builtIn": the node is an operator that keeps its built-in meaning, even if the script has replaced it.
  static Ref<Code> within(const Ref<Expr>& node, const Code& around, const Word* at, bool operators, bool builtIn);
  // Returns the variant of a function for interpreters whose operators may be replaced (Interp::binops). Functions that
  // capture variables are returned unchanged, because they can't be compiled without the function around them.
  static Code* withOverloads(Code* code);

 private:
  using Node = Ref<Expr>;
  using Nodes = Array<Ref<Expr>>;
  using Jumps = std::vector<int>;   // indices of words whose jump distance is filled in later (backpatching)
  static constexpr int kNone = -1;  // instead of a register: the value isn't needed

  struct Name {
    String name;
    int id;
    int reg;
    int local;  // index in code->locals; -1 for a variable of the surrounding code
    bool cell = false;
    bool uncertain = false;      // hoisted: its declaration may not have run yet
    bool global = false;         // has a copy in the global maps
    const Code* self = nullptr;  // code of the function declared with this name; null for variables
  };
  // Where a function finds the value of a name that it uses.
  struct Meaning {
    Code::Capture::From from;
    int index;
    const Name* name;
  };
  struct Loop {
    Jumps breaks, continues;
    size_t bypasses;
  };
  // A function that is being compiled. "outer" is the function around it.
  struct Level {
    Code* code;
    Level* outer;
    std::vector<Name> names = {};
    std::vector<int> captured = {};  // Name::id of each item of code->captures
    std::vector<Loop> loops = {};
    std::vector<int> bypasses = {};  // registers with saved values of isBypassAccessor
    int top = 0;                     // first free register
  };
  // Iterates over the variables that have a certain name, from the innermost scope outwards.
  struct Search {
    const String& name;
    Level* level;
    size_t index;
  };
  // How names are used, collected before compiling. A variable needs a cell if inner functions use it (inner) and
  // something assigns to it (assigned).
  struct Uses {
    std::unordered_set<String> inner, assigned;
    std::unordered_set<String> redeclared;  // names of the top level that an inner block shadows
    std::unordered_map<String, int> bound;  // visible name -> depth of the outermost block that declares it
  };
  struct Scope {
    int depth = 0;
    std::vector<String> names = {};
  };

  explicit Compiler(Uses& uses) : uses_(uses) {}
  static void collectUses(const Node& node, bool inside, Uses& uses);
  static void collectTopUses(const Node& node, Scope& scope, Uses& uses);
  static bool assigns(const Node& node, const String& name);
  void body(Level& level, const Node& node);

  // Compiles an expression. Its value goes to the register "to"; if "to" is kNone, the value isn't needed.
  void value(const Node& node, int to);
  // Like value(), but chooses the register and returns it. A local variable isn't copied: returns its own register,
  // unless one of the nodes "evaluatedMeanwhile" assigns to it, because those nodes run before the value is used.
  int toAnyRegister(const Node& node, std::initializer_list<Node> evaluatedMeanwhile = {});
  void statement(const Node& node, int to);
  void jump(const Node& node, bool when, Jumps& jumps);

  void block(const Nodes& nodes, int to);
  void variable(const ExprDef& e, bool certain);
  void function(const Node& node, int to, bool certain);
  void binary(const ExprDef& e, int to);
  void logical(const Node& node, int to);
  void unary(const ExprDef& e, int to);
  void assign(const Node& target, const Node& source, int to);
  void compound(const String& op, const Node& target, const Node& source, int to);
  void increment(const Node& target, bool prefix, int delta, int to);
  void arithmetic(const String& op, int to, int left, const Node& right);
  void call(const ExprDef& e, int to);
  int arguments(const Nodes& nodes);
  void compileReturn(const Node& node);
  void conditional(const ExprDef& e, int to);
  void switchStatement(const ExprDef& e, int to);
  void forLoop(const ExprDef& e);
  void whileLoop(const ExprDef& e, bool bodyFirst);
  void leaveLoop(bool again);
  void arrayOrMap(const ExprDef& e, int to);
  void record(const ExprDef& e, int to);
  void tryCatch(const ExprDef& e, int to);
  void metadata(const ExprDef& e, int to);

  // ---- Names and scopes
  bool next(Search& search, Meaning& meaning);
  Meaning reach(Level* user, Level* owner, const Name& name);
  void read(const String& name, int to);
  void write(const String& name, int from);
  bool tryEmitCellAdd(const String& name, const Node& source);
  const Name* plainLocal(const Node& node) const;
  Name& declare(const String& name, int reg);
  void initialise(const Name& name, int from);  // stores the first value, in a new cell if the variable needs one
  bool isGlobal(const ExprDef& variable) const;
  void hoistDeclarations(const Node& node);
  Name* findHoisted(const String& name);
  void close(size_t names, int top);

  // ---- Instructions
  int temp(int count = 1);
  int at() const { return static_cast<int>(level_->code->words.size()); }
  int emit(Op op, int a = 0, int b = 0, int c = 0);
  void emit(Op op, int a, int b, int c, void* site);
  int emitWide(Op op, int a, int wide);
  int emitJump(Op op, int a = 0) { return emitWide(op, a, 0); }
  int emitCompare(Op op, int a, int b, int c);
  int emitTarget();  // adds a word for a jump distance
  void land(int jump) { land(jump, at()); }
  void land(int jump, int target) { level_->code->words[jump].wide = target - jump; }
  void land(const Jumps& jumps) {
    for (int jump : jumps) land(jump);
  }
  int constant(const Value& value);
  void load(int to, const Value& value);
  GlobalCache* global(const String& name);
  FieldCache* field(const String& name);

  Uses& uses_;
  Level* level_ = nullptr;
  Node entered_;
  const Expr* builtIn_ = nullptr;  // operator that keeps its built-in meaning
  int ids_ = 0;
};

}  // namespace vscript
