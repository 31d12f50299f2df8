/*
 * Checks the syntax tree as data that can be built, looked up and read without naming C++ types.
 * Constructors are found by name and position, script records are converted to tree nodes, and
 * errors are turned into messages that begin with their place. Failures are observed through
 * thrownBy, which turns a thrown script value into a string.
 */
#include <gtest/gtest.h>

#include "runtime/Reflect.h"
#include "vscript/ModuleDecl.h"
#include "vscript/Printer.h"

using namespace vscript;

namespace {

// Returns null when the action finishes normally, so comparing the result with nullptr tells
// whether it threw. Only Thrown is caught; other exceptions reach the test framework.
template <class F>
String thrownBy(F action) {
  try {
    action();
  } catch (const Thrown& thrown) {
    return thrown.value.toString();
  }
  return {};
}

TEST(Tree, IsMadeAndReadByName) {
  Enum* kinds = enumOf<ExprDef>();
  EXPECT_EQ(Enum::byName("vscript.ExprDef"), kinds);
  struct {
    const char* name;
    int index, arity;
  } rows[] = {{"EConst", 0, 1},     {"EVar", 2, 5},       {"EFor", 11, 4},  {"EBreak", 12, 0},
              {"EFunction", 14, 7}, {"EContinue", 13, 0}, {"EClass", 28, 4}};
  for (auto& row : rows) {
    EXPECT_EQ(kinds->indexOf(row.name), row.index) << row.name;
    EXPECT_EQ(kinds->arity(row.index), row.arity) << row.name;
  }
  // The C++ factory accepts two of the four EClass parameters, whereas creation by name below must
  // reject two values for EIf.
  EXPECT_EQ(ExprDef::EClass("A", {})->kind(), ExprDef::Kind::EClass);
  Value two[] = {1, 2};
  EXPECT_NE(thrownBy([&] { kinds->create("EIf", two, 2); }), nullptr);
  EXPECT_NE(thrownBy([&] { kinds->create("ENothing", two, 2); }), nullptr);

  // The text leaves out both the vscript package and the parameters.
  EXPECT_EQ(ExprDef::EConst(Const::CInt(1))->toString(), "ExprDef.EConst");
  EXPECT_EQ(FieldAccess::AStatic()->toString(), "FieldAccess.AStatic");
  // Constructors without parameters share one instance, so the raw pointers match, and creating
  // one by name gives an equal value.
  EXPECT_EQ(ExprDef::EContinue().get(), ExprDef::EContinue().get());
  EXPECT_EQ(Value(ExprDef::EBreak()), kinds->create("EBreak", nullptr, 0));
}

TEST(Tree, TakesRecordsThatScriptsWrote) {
  // The record has one field too many and lacks others, yet it must still convert to a node.
  Record node{{"e", ExprDef::EIdent("x")}, {"line", 3}, {"more", 1}};
  Ref<ExprDef> parent = ExprDef::EParent(Value(node).to<Ref<Expr>>());
  EXPECT_EQ(parent->expr(0)->line, 3);
  EXPECT_EQ(parent->expr(0)->e->get<String>(0), "x");
  Array<Value> list{node};
  EXPECT_EQ(ExprDef::EBlock(list.as<Ref<Expr>>())->exprs(0)[0]->line, 3);
  // A value that is not an object converts to a null reference instead of throwing.
  EXPECT_FALSE(Value("x").to<Ref<Expr>>());
  // An opt that was never set reads as null, not as false.
  EXPECT_TRUE(Reflect::field(Value(make<FunctionArgument>("a")), "opt").isNull());
}

TEST(Errors, NameTheirPlace) {
  struct {
    Ref<ErrorDef> kind;
    const char* text;
  } rows[] = {
      {ErrorDef::EInvalidChar(0), "Invalid character: 'EOF (End Of File)' (0)"},
      {ErrorDef::EInvalidChar(35), "Invalid character: '#' (35)"},
      {ErrorDef::EInvalidChar(0xD83D), "Invalid character: '\uFFFD' (55357)"},
      {ErrorDef::EUnexpected("}"), "Unexpected token: \"}\""},
      {ErrorDef::EUnterminatedString(), "Unterminated string"},
      {ErrorDef::EUnterminatedComment(), "Unterminated comment"},
      {ErrorDef::EInvalidPreprocessor("Unclosed"), "Invalid preprocessor (Unclosed)"},
      {ErrorDef::EUnknownVariable("a"), "Unknown variable: a"},
      {ErrorDef::EInvalidIterator("a"), "Invalid iterator: a"},
      {ErrorDef::EInvalidOp("a"), "Invalid operator: a"},
      {ErrorDef::EInvalidAccess("a"), "Invalid access to field a"},
      {ErrorDef::ECustom("a"), "a"},
      {ErrorDef::EInvalidClass("Foo"), "Invalid class: Foo was not found."},
      {ErrorDef::EAlreadyExistingClass("Foo"), "Custom Class named Foo already exists."},
  };
  // The origin and line passed here become the prefix, so each message starts with "test:3: ".
  for (auto& row : rows) EXPECT_EQ(make<Error>(row.kind, 0, 0, "test", 3)->toString(), "test:3: "_s + row.text);
}

}  // namespace
