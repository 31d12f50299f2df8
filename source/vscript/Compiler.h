// Turns a syntax tree into code for the machine.
//
// What a name means is decided here, as far as the language allows. A local variable lives in a
// register from its declaration to the end of its block. Functions take the variables they use with
// them: by value when nobody assigns to them later, else in a cell that both sides share. Variables of
// a script's top level are entries of the global maps, for all of the script alike. Two kinds have a
// register as well, where the top level itself sees another value than functions: those that an inner
// block hides for a while, and static ones, whose shared value may be older than their declaration.
//
// A declaration may stand where it is not always reached, as in "if (a) var b = 1;". Such a variable
// starts as a gap, and whoever uses the name goes on to its outer meaning when it finds the gap.
//
// Registers are handed out like a stack: a variable keeps its own until its block ends, an expression gives
// back what it took as soon as its value stands where it was wanted.
//
// Compiler.cpp has functions, statements and literals, CompilerOperators.cpp operators and assignments,
// CompilerNames.cpp scopes and the writing of instructions.
#pragma once

#include <initializer_list>
#include <unordered_map>
#include <unordered_set>

#include "vscript/Code.h"

namespace vscript {

class Compiler {
 public:
  static Ref<Code> script(const Ref<Expr>& node, bool operators = false);
  // A function; its body is compiled when it is first called.
  static Ref<Code> function(const Ref<Expr>& node);
  static void finish(Code* code);
  // Code that runs in the middle of other code and sees its locals. Built in: the node is an operator,
  // and means what it means in every table at first.
  static Ref<Code> within(const Ref<Expr>& node, const Code& around, const Word* at, bool operators, bool builtIn);
  // For interpreters with a table of operators of their own. Functions that share variables with those
  // around them stay as they were made.
  static Code* withOverloads(Code* code);

 private:
  using Node = Ref<Expr>;
  using Nodes = Array<Ref<Expr>>;
  using Jumps = std::vector<int>;   // words that wait for their target
  static constexpr int kNone = -1;  // in the place of a register: nobody wants the value

  struct Name {
    String name;
    int id;
    int reg;
    int local;  // in code->locals
    bool cell = false;
    bool uncertain = false;      // may still be a gap
    bool global = false;         // has a copy in the global maps
    const Code* self = nullptr;  // the function that bears this name
  };
  // What a name stands for in the function that uses it.
  struct Meaning {
    Code::Capture::From from;
    int index;
    const Name* name;
  };
  struct Loop {
    Jumps breaks, continues;
    size_t bypasses;
  };
  // A function that is being compiled, inside others.
  struct Level {
    Code* code;
    Level* outer;
    std::vector<Name> names = {};
    std::vector<int> captured = {};  // ids of code->captures
    std::vector<Loop> loops = {};
    std::vector<int> bypasses = {};  // registers that keep the flag as it was
    int top = 0;                     // first free register
  };
  // Goes through the meanings of a name from the inside out.
  struct Search {
    const String& name;
    Level* level;
    size_t index;
  };
  // Variables that inner functions use and somebody assigns to need cells.
  struct Uses {
    std::unordered_set<String> inner, assigned;
    std::unordered_set<String> hidden;      // names of the top level that mean something else in an inner block
    std::unordered_map<String, int> bound;  // names of the top level, and how deep in blocks they are
  };
  struct Scope {
    int depth = 0;
    std::vector<String> names = {};
  };

  explicit Compiler(Uses& uses) : uses_(uses) {}
  static void study(const Node& node, bool inside, Uses& uses);
  static void studyTop(const Node& node, Scope& scope, Uses& uses);
  static bool assigns(const Node& node, const String& name);
  void body(Level& level, const Node& node);

  // Expressions, with the register that the value shall go to.
  void value(const Node& node, int to);
  // Into any register, a local variable's own if that doesn't change before the value is used.
  int any(const Node& node, std::initializer_list<Node> before = {});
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
  void choice(const ExprDef& e, int to);
  void forLoop(const ExprDef& e);
  void whileLoop(const ExprDef& e, bool bodyFirst);
  void leaveLoop(bool again);
  void arrayOrMap(const ExprDef& e, int to);
  void record(const ExprDef& e, int to);
  void attempt(const ExprDef& e, int to);
  void metadata(const ExprDef& e, int to);

  // Names.
  bool next(Search& search, Meaning& meaning);
  Meaning reach(Level* user, Level* owner, const Name& name);
  void read(const String& name, int to);
  void write(const String& name, int from);
  bool tryEmitCellAdd(const String& name, const Node& source);
  const Name* plainLocal(const Node& node) const;
  Name& declare(const String& name, int reg);
  void fill(const Name& name, int from);  // a value for a variable that begins
  bool isGlobal(const ExprDef& variable) const;
  void hoistDeclarations(const Node& node);
  Name* findHoisted(const String& name);
  void close(size_t names, int top);

  // Code.
  int temp(int count = 1);
  int at() const { return static_cast<int>(level_->code->words.size()); }
  int emit(Op op, int a = 0, int b = 0, int c = 0);
  void emit(Op op, int a, int b, int c, void* site);
  int emitWide(Op op, int a, int wide);
  int emitJump(Op op, int a = 0) { return emitWide(op, a, 0); }
  int emitCompare(Op op, int a, int b, int c);
  int emitTarget();  // a word for a jump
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
  const Expr* builtIn_ = nullptr;  // an operator that needn't ask the table
  int ids_ = 0;
};

}  // namespace vscript
