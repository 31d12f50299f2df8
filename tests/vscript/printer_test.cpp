/*
 * Checks the printer and the tree helpers against scripts that a fresh parser turns into
 * expression trees. Short sources are compared with the exact text printed for them, for both
 * expressions and types. The sample scripts instead go from source to tree to text and back to a
 * tree, and the two trees are compared after plain has removed the differences that printing is
 * allowed to make. The last test fixes which children Tools::iter visits, and in what order, and
 * what Tools::map keeps.
 */
#include <gtest/gtest.h>

#include "Samples.h"
#include "TreeText.h"
#include "vscript/Printer.h"
#include "vscript/Tools.h"

using namespace vscript;

namespace {

// All three options are needed by the tables below: they hold object literals, type annotations
// and @m metadata. Every call makes a new parser, so no state passes from one case to the next.
Ref<Parser> scriptParser() {
  auto parser = make<Parser>();
  parser->allowJSON = parser->allowTypes = parser->allowMetadata = true;
  return parser;
}

TEST(Printer, WritesSource) {
  struct {
    const char* source;
    const char* expected;
  } cases[] = {{"a;b", "{\n\ta;\n\tb;\n}"},
               {"if (c) { x; } y;", "{\n\tif( c ) {\n\t\tx;\n};\n\ty;\n}"},
               {"{a: 1, b: 2}", "{\n\ta : 1,\n\tb : 2,\n}"},
               {"(a+b)*c", "(a + b) * c"},
               {"[2.0, 0.1, 0.00001, 1e21, -5]", "[2, 0.1, 1e-05, 1e+21, -5]"},
               {R"('a"\n\t\\')", R"("a\"\n\t\")"},
               {"a?.b(1,2)[0]()", "(a?.b(1, 2)[0])()"},
               {"-x + y++", "-x + y++"},
               {"public function f(?a:Int, b = 2):Void {}", "function f(?a : Int, ?b) : Void {}"},
               {"for (k => v in m) for (i in 0...2) break", "for( k => v in m ) for( i in 0 ... 2 ) break"},
               {"switch (x) { case 1, 2: a; default: b; }", "switch( (x)) {case 1, 2: a;\ndefault: b;\n}"},
               {"do a while (b)", "do a while ( (b) )"},
               {"@m x", "@m x"},
               {"@m(1, 2) x", "@m(1, 2) x"},
               {"(x : Int)", "(x : Int)"},
               {"try new A.B(1) catch (e:Dynamic) throw e", "try new A.B(1) catch( e : Dynamic) throw e"},
               {"import a.B as C", "import a.B as C"},
               {"class A extends B { var x; function f() return 1; }",
                "class A extends B {\n\tvar x;\n\tfunction f() return 1;\n}"},
               {"class {}", "class null {\n}"},
               {"x ? () -> 1 : null", "x ? function() return 1 : null"}};
  for (auto& c : cases) {
    // indexOf gives 0 when the source starts with import, and 0 selects the semicolon. "import a.B
    // as C" is therefore parsed with a closing ";", while the other sources are parsed as written.
    String source = c.source + String(String(c.source).indexOf("import") ? "" : ";");
    EXPECT_EQ(Printer::toString(scriptParser()->parseString(source)), c.expected) << c.source;
  }
  EXPECT_EQ(Printer::toString(nullptr), "\?\?NULL\?\?");
  auto call = make<Expr>(ExprDef::ECall(nullptr, Array<Ref<Expr>>::make()));
  EXPECT_EQ(Printer::toString(call), "\?\?NULL\?\?()");
  EXPECT_THROW(make<Printer>()->add("no text was begun"), Thrown);
}

TEST(Printer, WritesTypes) {
  struct {
    const char* source;
    const char* expected;
  } cases[] = {{"a.b.C", "a.b.C"},
               {"Map<String, Array<Int>>", "Map<String, Array<Int>>"},
               {"Int -> String -> Bool", "Int -> String -> Bool"},
               {"() -> Void", "Void -> Void"},
               {"(a:Int, b, ?c:C) -> Void", "(a:Int, b, c:?C)->Void"},
               {"(A -> B) -> C", "(A -> B) -> C"},
               {"{ a:Int, b:{} }", "{ a : Int, b : {} }"}};
  // One printer serves all the cases, so each typeToString call must start from empty text.
  auto printer = make<Printer>();
  for (auto& c : cases) {
    // A type is parsed as the annotation of a variable, then taken from parameter 1 of the EVar
    // node.
    Ref<Expr> variable = scriptParser()->parseString("var x:"_s + c.source);
    EXPECT_EQ(printer->typeToString(variable->e->get<Ref<CType>>(1)), c.expected) << c.source;
  }
  // An empty parameter list differs from none at all: it prints C<>, while a path made without a
  // list prints just its name.
  EXPECT_EQ(printer->typeToString(CType::CTPath({"C"}, Array<Ref<CType>>::make())), "C<>");
  // One named argument is enough to switch from the arrow form to the parenthesised one, where an
  // unnamed argument is written as _.
  auto mixed = CType::CTFun({CType::CTNamed("a", CType::CTPath({"A"})), CType::CTPath({"B"})}, CType::CTPath({"C"}));
  EXPECT_EQ(printer->typeToString(mixed), "(a:A, _:B)->C");
}

// Without the parentheses that the printer adds and the modifiers and values that it drops.
Ref<Expr> plain(const Ref<Expr>& e) {
  // The recursion removes nested parentheses too, such as the doubled pair printed for do a while
  // ( (b) ).
  if (e->e->kind() == ExprDef::Kind::EParent) return plain(e->e->expr(0));
  Ref<Expr> copy = Tools::map(e, &plain);
  ExprDef& def = *copy->e;
  if (def.kind() == ExprDef::Kind::EVar)
    return Tools::mk(ExprDef::EVar(def.get<String>(0), def.get<Ref<CType>>(1), def.expr(2)), e);
  if (def.kind() != ExprDef::Kind::EFunction) return copy;
  auto arguments = def.get<Array<Ref<FunctionArgument>>>(0);
  // This clears the argument objects themselves, not copies, so anything else holding them loses
  // its default values as well.
  for (const Ref<FunctionArgument>& argument : arguments) argument->value = nullptr;
  return Tools::mk(ExprDef::EFunction(arguments, def.expr(1), def.get<String>(2), def.get<Ref<CType>>(3)), e);
}

TEST(Printer, WritesWhatCanBeReadAgain) {
  for (const char* sample : kSampleScripts) {
    Ref<Expr> tree = scriptParser()->parseString(sample);
    String text = Printer::toString(tree);
    Ref<Expr> again = scriptParser()->parseString(text);
    // The text was printed before plain runs on the tree, so clearing default values there cannot
    // affect what was printed.
    EXPECT_EQ(treeText(plain(again)), treeText(plain(tree))) << text.view();
  }
}

// Names and default values are not children: the loop over k => v yields only m and b, and a = 1
// adds nothing. Metadata arguments come before the expression they mark, and each case gives its
// values before its body.
TEST(Tools, VisitChildrenInOrder) {
  struct {
    const char* source;
    const char* children;
  } cases[] = {{"if (a) b", "a b "},
               {"if (a) b else c", "a b c "},
               {"for (k => v in m) b", "m b "},
               {"function f(a = 1) b", "b "},
               {"@m(a, b) c", "a b c "},
               {"switch x { case a, b: c; case d, e: f; }", "x a b c d e f "},
               {"{a: b, c: d}", "b d "},
               {"class A { a; b; }", "a b "},
               {"import a.B;", ""},
               {"1", ""}};
  for (auto& c : cases) {
    Ref<Expr> tree = scriptParser()->parseString(c.source);
    std::string visited;
    Tools::iter(tree, [&](const Ref<Expr>& child) { visited += treeText(child) + " "; });
    EXPECT_EQ(visited, c.children) << c.source;
    Ref<Expr> same = Tools::map(tree, [](const Ref<Expr>& child) { return child; });
    EXPECT_EQ(treeText(same), treeText(tree));
    // Even a function that changes nothing gives a new node, which keeps the source position.
    EXPECT_NE(same, tree);
    EXPECT_EQ(same->pmax, tree->pmax);
  }
  Ref<Expr> constant = scriptParser()->parseString("1");
  // A constant has no children, so the null function is never called.
  EXPECT_EQ(Tools::map(constant, nullptr)->e, constant->e);
}

}  // namespace
