#include <gtest/gtest.h>
#include <sys/resource.h>

#include <random>

#include "TreeText.h"

using namespace vscript;

namespace {

struct Case {
  const char* source;
  const char* expected;
};

Ref<Parser> scriptParser() {
  auto parser = make<Parser>();
  parser->allowJSON = parser->allowTypes = parser->allowMetadata = true;
  parser->preprocesorValues = {{"windows", "1"}, {"zero", "0"}, {"lib.version", "2"}};
  return parser;
}

// The tree, or what went wrong.
std::string parsed(const Ref<Parser>& parser, const String& source) {
  try {
    return treeText(parser->parseString(source, "t"));
  } catch (const Thrown& thrown) {
    return thrown.value.toString().str();
  }
}

template <size_t N>
void expectTrees(const Case (&cases)[N]) {
  for (const Case& c : cases) EXPECT_EQ(parsed(scriptParser(), c.source), c.expected) << c.source;
}

TEST(Lexer, ReadsNumbers) {
  expectTrees({{"0x1F", "31"},
               {"0xFFFFFFFF", "-1"},
               {"0b1_01", "5"},
               {"1_000", "1000"},
               {"1_0.2_5", "10.25"},
               {"2147483647", "2147483647"},
               {"2147483648", "2147483648.0"},
               {"1.", "1.0"},
               {".5", "0.5"},
               {"1.5e3", "1500.0"},
               {"2e - 2", "0.02"},
               {"3e-1", "0.3"},
               {"0.1000000000000000000000000000000000000000000000000000000001", "0.1"},
               {"[1...5]", "EArrayDecl([EBinop(..., 1, 5)])"},
               {"1.foo", "t:1: Unexpected token: \"foo\""},
               {"[2.9...5.1]", "EArrayDecl([EBinop(..., 2.9, 5.1)])"},
               {"1..5", "t:1: Invalid character: '.' (46)"},
               {"1.5.3", "t:1: Invalid character: '.' (46)"},
               {"1e+3", "t:1: Invalid character: 'e' (101)"},
               {"5x1", "t:1: Invalid character: 'x' (120)"}});
}

TEST(Lexer, ReadsTexts) {
  expectTrees({{"'a\"b'", "'a\"b'"},
               {R"("\n\t\\\"\/\u00e9")", "'\n\t\\\"/é'"},
               {R"("\ud83d\ude00 ü")", "'😀 ü'"},
               {"'ü' + 'é😀'; y", "EBlock([EBinop(+, 'ü', 'é😀'), y])"},
               {"'a\nb'; #", "t:2: Invalid character: 'EOF (End Of File)' (0)"},
               {"\n'abc\n\n", "t:2: Unterminated string"},
               {R"('\q')", "t:1: Invalid character: 'q' (113)"},
               {R"('\u12g4')", "t:1: Invalid character: 'g' (103)"},
               {"x = ü", "t:1: Invalid character: 'ü' (252)"}});
  auto plain = make<Parser>();
  EXPECT_EQ(parsed(plain, R"("\u0041")"), "t:1: Invalid character: 'u' (117)");
}

TEST(Lexer, TellsOperatorsNamesAndComments) {
  expectTrees({{"", "0"},
               {" // nothing\n /* at\nall */ ", "EBlock([])"},
               {"a /* b */ + // c\n d", "EBinop(+, a, d)"},
               {"a +// c\n d", "EBinop(+, a, d)"},
               {"/*/ a", "a"},
               {"a; /* \n", "t:1: Unterminated comment"},
               {"a?.b ?? c", "EBinop(??, EField(a, b, true), c)"},
               {"a ?\?= b", "EBinop(?\?=, a, b)"},
               {"a >>>= b", "EBinop(>>>=, a, b)"},
               {"isnt is T", "EBinop(is, isnt, T)"},
               {"@:keep(1) x", "EMeta(:keep, [1], x)"},
               {"@ x", "t:1: Invalid character: ' ' (32)"},
               {"a $ b", "t:1: Invalid character: '$' (36)"}});
  EXPECT_EQ(parsed(scriptParser(), String(std::string_view("a\0b", 3))), "a");
}

TEST(Lexer, GivesTokensBackLastFirst) {
  auto parser = scriptParser();
  parser->initParser("t");
  parser->input = "a ü";
  Ref<Token> a = parser->token();
  EXPECT_EQ(a, "a"_id);
  EXPECT_EQ(parser->tokenMin, 0);
  parser->push("b"_id);
  parser->push(a);
  EXPECT_TRUE(parser->maybe(Token::TId("a")));
  EXPECT_FALSE(parser->maybe(Token::TId("a")));
  EXPECT_EQ(make<Parser>()->tokenComment("//", '/')->kind(), Token::Kind::TEof);
  EXPECT_EQ(parser->get_tokens()[0].get<Ref<Token>>("t"), "b"_id);
  EXPECT_EQ(parser->getIdent(), "b");
  EXPECT_TRUE(parser->get_idents()['b'] && parser->get_ops()['+'] && !parser->get_ops()['b']);
}

TEST(Expressions, BindAsTheirOperatorsSay) {
  expectTrees({{"a = b + c * d", "EBinop(=, a, EBinop(+, b, EBinop(*, c, d)))"},
               {"a - b - c", "EBinop(-, EBinop(-, a, b), c)"},
               {"a * b % c + d", "EBinop(+, EBinop(*, a, EBinop(%, b, c)), d)"},
               {"a = b = c", "EBinop(=, a, EBinop(=, b, c))"},
               {"a && b = c", "EBinop(=, EBinop(&&, a, b), c)"},
               {"a = b is T", "EBinop(=, a, EBinop(is, b, T))"},
               {"a && b is T && c", "EBinop(is, EBinop(&&, a, b), EBinop(&&, T, c))"},
               {"a && b ?? c", "EBinop(??, EBinop(&&, a, b), c)"},
               {"a ?? b = c", "EBinop(??, a, EBinop(=, b, c))"},
               {"-a * b", "EBinop(*, EUnop(-, true, a), b)"},
               {"!a && b", "EBinop(&&, EUnop(!, true, a), b)"},
               {"!a.b(c)[d]", "EUnop(!, true, EArray(ECall(EField(a, b), [c]), d))"},
               {"-1", "-1"},
               {"- -1.5", "1.5"},
               {"-2147483648", "-2147483648.0"},
               {"-1 * b", "EBinop(*, EUnop(-, true, 1), b)"},
               {"a - -1", "EBinop(-, a, -1)"},
               {"-(1)", "EUnop(-, true, EParent(1))"},
               {"a++ + ++b", "EBinop(+, EUnop(++, false, a), EUnop(++, true, b))"},
               {"a ! b", "EBinop(!, a, b)"},
               {"a ? b : c = d", "ETernary(a, b, EBinop(=, c, d))"},
               {"x = a ? b : c", "EBinop(=, x, ETernary(a, b, c))"},
               {"x + a ? b : c", "ETernary(EBinop(+, x, a), b, c)"},
               {"a ? b : c ? d : e", "ETernary(a, b, ETernary(c, d, e))"},
               {"-a ? b : c", "ETernary(EUnop(-, true, a), b, c)"},
               {"+a", "t:1: Unexpected token: \"+\""},
               {"a = ", "t:1: Unexpected token: \"<eof>\""}});
}

// What the operators mean, said plainly: everything behind an operator is one expression, which
// gives its first operands back where the operator binds more tightly.
class Chain {
 public:
  explicit Chain(unsigned seed) : random_(seed) {}
  Ref<Expr> expression() {
    if (choose(5) == 0) {
      bool minus = choose(2);
      source += minus ? " - " : " ! ";
      Ref<Expr> e = expression();
      if (!minus || e->e->kind() != ExprDef::Kind::EConst) return parser->makeUnop(minus ? "-" : "!", e);
      return parser->mk(ExprDef::EConst(Const::CInt(-e->e->get<Ref<Const>>(0)->get<int>(0))));
    }
    bool number = choose(3) == 0;
    source += number ? "1" : "a";
    Ref<Expr> e = parser->mk(number ? ExprDef::EConst(Const::CInt(1)) : ExprDef::EIdent("a"));
    int next = left_-- > 0 ? choose(12) : 11;
    if (next == 11) return e;
    if (next == 10) {
      source += " ? ";
      Ref<Expr> yes = expression();
      source += " : ";
      return parser->mk(ExprDef::ETernary(e, yes, expression()));
    }
    const char* op = std::array{"%", "*", "-", "<<", "|", "==", "...", "&&", "=", "??", "is"}[choose(11)];
    source += std::string(" ") + op + " ";
    return parser->makeBinop(op, e, expression());
  }
  std::string source;
  Ref<Parser> parser = make<Parser>();

 private:
  int choose(int count) { return static_cast<int>(random_() % count); }
  std::mt19937 random_;
  int left_ = 12;  // operators
};

TEST(Expressions, AreJoinedInOneGoAsOneByOne) {
  for (unsigned seed = 0; seed < 1000; ++seed) {
    Chain chain(seed);
    std::string expected = treeText(chain.expression());
    ASSERT_EQ(parsed(scriptParser(), chain.source), expected) << chain.source;
  }
}

TEST(Expressions, OfBracesBracketsAndArrows) {
  expectTrees({{"{}.x", "EField(EObject([]), x)"},
               {"{ a : 1, \"b c\" : 2, }", "EObject([{name: a, e: 1}, {name: b c, e: 2}])"},
               {"{ a : 1 b : 2 }", "t:1: Unexpected token: \"b\""},
               {"{ a; }", "EBlock([a])"},
               {"{ a }", "t:1: Unexpected token: \"}\""},
               {"[1 2, 3,]", "EArrayDecl([1, 2, 3])"},
               {"[1 => 'a']", "EArrayDecl([EBinop(=>, 1, 'a')])"},
               {"() -> 1", "EFunction([], EReturn(1))"},
               {"x -> x * 2", "EFunction([{name: x}], EReturn(EBinop(*, x, 2)))"},
               {"(x) -> x", "EFunction([{name: x}], EReturn(x))"},
               {"(a, b : Int) -> a", "EFunction([{name: a}, {name: b, t: Int}], EReturn(a))"},
               {"f((a : Int) -> a)", "ECall(f, [EFunction([{name: a, t: Int}], EReturn(a))])"},
               {"(a : Int)", "ECheckType(a, Int)"},
               {"(a, b)", "t:1: Unexpected token: \"<eof>\""},
               {"(a, 1) -> a", "t:1: Unexpected token: \"1\""},
               {"()", "t:1: Unexpected token: \"<eof>\""},
               {"1 -> a", "t:1: Unexpected token: \"->\""},
               {"f(a,)", "t:1: Unexpected token: \")\""},
               {"[for (i in a) i]",
                "EBlock([EVar(__a_0, null, EArrayDecl([])), "
                "EFor(i, a, ECall(EField(__a_0, push), [i])), __a_0])"},
               {"[for (k => v in m) for (x in v) if (x) { k; }][0]",
                "EArray(EBlock([EVar(__a_0, null, EArrayDecl([])), EFor(v, m, EFor(x, v, EIf(x, "
                "EBlock([ECall(EField(__a_0, push), [k])]))), k), __a_0]), 0)"},
               {"[while (a) if (b) c else d]",
                "EBlock([EVar(__a_0, null, EArrayDecl([])), "
                "EWhile(EParent(a), ECall(EField(__a_0, push), [EIf(b, c, d)])), __a_0])"}});
}

TEST(Statements, BuildTheirNodes) {
  expectTrees({
      {"var a:Map<String, Array<Int>>= ['x' => []], b;",
       "EBlock([EVar(a, CTPath([Map], [String, CTPath([Array], [Int])]), EArrayDecl([EBinop(=>, "
       "'x', EArrayDecl([]))], "
       "CTPath([Map], [String, CTPath([Array], [Int])]))), EVar(b)])"},
      {"final a = 1", "EVar(a, null, 1)"},
      {"public static var a = 1, b = 2; var c",
       "EBlock([EVar(a, null, 1, true, true), EVar(b, null, 2, true, true), EVar(c)])"},
      {"static override public function f(?a:Int, b = 2):Void {}",
       "EFunction([{name: a, t: Int, opt: true}, {name: b, opt: true, value: 2}], EObject([]), f, "
       "Void, true, true, true)"},
      {"inline function() return", "t:1: Unexpected token: \"<eof>\""},
      {"function f() return; g", "EBlock([EFunction([], EReturn, f), g])"},
      {"if (a) b; else c; if (d) e; f", "EBlock([EIf(a, b, c), EIf(d, e), f])"},
      {"if (a) { b; } c", "EBlock([EIf(a, EBlock([b])), c])"},
      {"for (k => v in m) break", "EFor(v, m, EBreak, k)"},
      {"for (i in 0...3) continue", "EFor(i, EBinop(..., 0, 3), EContinue)"},
      {"do a while (b); while (c) d", "EBlock([EDoWhile(EParent(b), a), EWhile(EParent(c), d)])"},
      {"new a.B(1, 2).c", "EField(ENew(a.B, [1, 2]), c)"},
      {"import a.b.C as D; import('x.hx'); e", "EBlock([EImport(a.b.C, D), EImport(x.hx), e])"},
      {"throw a; try b catch (e:Dynamic) { c; }", "EBlock([EThrow(a), ETry(b, e, Dynamic, EBlock([c]))])"},
      {"switch (x) { case 1, 2: a; case 3 | (4 | 5): b; c; case -1 | 2: default: }",
       "ESwitch(EParent(x), [{values: [1, 2], expr: a}, {values: [3, EParent(EBinop(|, 4, 5))], "
       "expr: EBlock([b, c])}, "
       "{values: [EBinop(|, EUnop(-, true, 1), 2)], expr: EBlock([])}], EBlock([]))"},
      {"class A extends b.C { var x, y = 1;; public function f() {} function g() 1 }",
       "EClass(A, [EVar(x), EVar(y, null, 1), EFunction([], EObject([]), f, null, true), "
       "EFunction([], 1, g)], b.C, [])"},
      {"class extends B {}", "EClass(null, [], B, [])"},
      {"x = function() { a; } y", "EBlock([EBinop(=, x, EFunction([], EBlock([a]))), y])"},
  });
}

TEST(Statements, NameWhatIsWrong) {
  expectTrees({{"a b", "t:1: Unexpected token: \"b\""},
               {"a = 1,\nb = 2", "t:1: Unexpected token: \",\""},
               {"\n\nelse b", "t:3: Unexpected token: \"else\""},
               {"public public var a", "t:1: Unexpected token: \"public\""},
               {"static a", "t:1: Unexpected token: \"a\""},
               {"inline var a", "t:1: Unexpected token: \"inline\""},
               {"do a until", "t:1: Unexpected token: \"until\""},
               {"new A<Int>()", "t:1: Unexpected token: \"<\""},
               {"import 1;", "t:1: Unexpected token: \"1\""},
               {"import a.*;", "t:1: Unexpected token: \"*\""},
               {"import a", "t:1: Unexpected token: \"<eof>\""},
               {"switch (x) { default: a; default: b; }", "t:1: Unexpected token: \"default\""},
               {"try a catch (e) b", "t:1: Unexpected token: \")\""},
               {"class A extends B extends C {}", "t:1: Cannot extend a class twice."},
               {"class A implements B {}", "t:1: Unexpected token: \"implements\""},
               {"class A extends B", "t:1: Unexpected token: \"<eof>\""},
               {"#nothing", "t:1: Unexpected token: \"#nothing\""},
               {"switch (x) { case 1: a; ", "t:1: Unexpected token: \"<eof>\""}});
  auto untyped = make<Parser>();
  EXPECT_EQ(parsed(untyped, "var a:Int"), "t:1: Unexpected token: \":\"");
  EXPECT_EQ(parsed(untyped, "try a catch (e:Dynamic) b"), "ETry(a, e, null, b)");
  EXPECT_EQ(parsed(untyped, "@m a"), "t:1: Unexpected token: \"@m\"");
}

TEST(Types, OfAllForms) {
  Case cases[] = {
      {"a.b.C<>", "t:1: Unexpected token: \">\""},
      {"A<B<C>>", "CTPath([A], [CTPath([B], [C])])"},
      {"A -> B -> C", "CTFun([A, B], C)"},
      {"(A -> B) -> C", "CTFun([CTParent(CTFun([A], B))], C)"},
      {"(A, B) -> C", "CTFun([A, B], C)"},
      {"() -> A", "CTFun([], A)"},
      {"(a:A, ?b:B) -> C", "CTFun([CTNamed(a, A), CTNamed(b, CTOpt(B))], C)"},
      {"(a:A = 1) -> C", "t:1: Default values not allowed in function types"},
      {"(?a:A) -> C", "t:1: Unexpected token: \"?\""},
      {"{}", "CTAnon([])"},
      {"{ a:A, @m b:B, }", "CTAnon([{name: a, t: A}, {name: b, t: B, meta: [{name: m}]}])"},
      {"{ var a:A; final b:B; }", "CTAnon([{name: a, t: A}, {name: b, t: B, meta: [{name: :final, params: []}]}])"},
      {"{ ?a:A }", "t:1: Unexpected token: \"?\""},
      {"1", "t:1: Unexpected token: \"1\""}};
  for (const Case& c : cases) {
    std::string tree = parsed(scriptParser(), "var x:"_s + c.source + ";");
    std::string type = tree.starts_with("EVar(x, ") ? tree.substr(8, tree.size() - 9) : tree;
    EXPECT_EQ(type, c.expected) << c.source;
  }
}

TEST(Modules, HoldDeclarations) {
  Case cases[] = {
      {"", "[]"},
      {"package a.b; import c.D; import e.*;", "[DPackage([a, b]), DImport([c, D]), DImport([e], true)]"},
      {"private extern typedef A = B", "[DTypedef({name: A, meta: [], params: {}, isPrivate: true, t: B})]"},
      {"extern class A extends B implements C implements D { }",
       "[DClass({name: A, meta: [], params: {}, extend: B, implement: [C, D], fields: [], "
       "isExtern: true})]"},
      {"class A { @m public public var x(get, set):Int = 1; function f(a:Int) {} var o = { a : 1 } "
       "}",
       "[DClass({name: A, meta: [], params: {}, implement: [], fields: ["
       "{name: x, meta: [{name: m}], access: [APublic, APublic], kind: KVar({get: get, set: set, "
       "type: Int, expr: 1})}, "
       "{name: f, meta: [], access: [], kind: KFunction({args: [{name: a, t: Int}], expr: "
       "EObject([])})}, "
       "{name: o, meta: [], access: [], kind: KVar({expr: EObject([{name: a, e: 1}])})}]})]"},
      {"class A<T> {}", "t:1: Invalid operator: Unsupported class type parameters"},
      {"package ;", "t:1: Unexpected token: \";\""},
      {"class A { final x; }", "t:1: Unexpected token: \"final\""},
      {"class A { function f() {}; }", "t:1: Unexpected token: \";\""},
      {"enum A {}", "t:1: Unexpected token: \"enum\""}};
  for (const Case& c : cases) {
    std::string text;
    try {
      text = treeText(make<Parser>()->parseModule(c.source, "t"));
    } catch (const Thrown& thrown) {
      text = thrown.value.toString().str();
    }
    EXPECT_EQ(text, c.expected) << c.source;
  }
}

TEST(Conditions, ChooseOneBranch) {
  expectTrees({
      {"#if windows a #else b #end", "a"},
      {"#if none a #else b #end", "b"},
      {"#if zero a #end", "a"},
      {"#if none a #elseif windows b #elseif windows c #else d #end", "b"},
      {"#if windows a #elseif (1) b #else c #end", "a"},
      {"#if none #if (windows) a #else b #end c #else d #end", "d"},
      {"#if windows #end a", "a"},
      {"#if none\n#if windows\nx;\n#end\ny;\n#end", "EBlock([])"},
      {"#if none\n#else\nz\n#end", "z"},
      {"#if !windows a #end b", "b"},
      {"#if lib.version a #end", "a"},
      {"#if (lib.version && !none) a #end", "a"},
      {"#if windows && none", "t:1: Unexpected token: \"&&\""},
      {"x = #if (windows) -1 #else 1 #end", "EBinop(=, x, -1)"},
      {"#if (none) || windows && none b #end c", "c"},
      {"#if !(none) && windows b #end", "b"},
      {"#if (windows)\n(a) #end", "EParent(a)"},
      {"#if (a == 1) b #end", "t:1: Invalid preprocessor (Can't eval EBinop)"},
      {"#if none #if (1) #end #end", "t:1: Invalid preprocessor (Can't eval EConst)"},
      {"#if (a.b.c) b #end", "t:1: Invalid preprocessor (Can't eval EField with EField)"},
      {"#if none\n a", "t:2: Invalid preprocessor (Unclosed)"},
      {"#if none 'a", "t:1: Unterminated string"},
      {"#end", "t:1: Unexpected token: \"#end\""},
  });
}

TEST(Parser, StampsPositions) {
  auto parser = scriptParser();
  Ref<Expr> block = parser->parseString("'ü';\na.b + 1;", "t");
  EXPECT_EQ(block->pmin, 0);
  Ref<Expr> sum = block->e->exprs(0)[1];
  EXPECT_EQ(sum->pmin, 5);
  EXPECT_EQ(sum->pmax, 11);
  EXPECT_EQ(sum->line, 2);
  EXPECT_EQ(sum->origin, "t");
  EXPECT_EQ(sum->e->expr(2)->pmin, 11);
  EXPECT_EQ(parser->parseString("x")->line, 2);  // goes on counting
  EXPECT_EQ(parser->parseString("x")->origin, "vscript");
}

TEST(Parser, ForgetsWhatAnErrorCutOff) {
  auto parser = scriptParser();
  EXPECT_EQ(parsed(parser, "switch (x) { case )"), "t:1: Unexpected token: \")\"");
  EXPECT_EQ(parsed(parser, "public static override function f( 1"), "t:1: Unexpected token: \"1\"");
  EXPECT_EQ(parsed(parser, "var m:Map<Int, Int> = ["), "t:1: Unexpected token: \"<eof>\"");
  EXPECT_EQ(parsed(parser, "var a = [] | b"), "EVar(a, null, EBinop(|, EArrayDecl([]), b))");
}

TEST(Parser, FollowsItsTables) {
  auto parser = scriptParser();
  parser->get_opPriority().set("**", 0);
  parser->identChars += "$";
  EXPECT_EQ(parsed(parser, "$a * b ** c"), "EBinop(*, $a, EBinop(**, b, c))");
  EXPECT_EQ(parser->get_opRightAssoc().length(), 14);
  auto one = parser->parseString("1"), sum = parser->parseString("a + b");
  EXPECT_EQ(treeText(parser->makeBinop("*", one, sum)), "EBinop(+, EBinop(*, 1, a), b)");
  EXPECT_EQ(treeText(parser->makeUnop("!", sum)), "EBinop(+, EUnop(!, true, a), b)");
}

TEST(Parser, RefusesWhatWouldEndTheStack) {
  rlimit stack{20 << 20, RLIM_INFINITY};  // the sanitizers need several times what the game does
  setrlimit(RLIMIT_STACK, &stack);
  auto repeated = [](const char* text, int times) {
    std::string all;
    for (int i = 0; i < times; ++i) all += text;
    return all;
  };
  for (const char* unit : {"(",
                           "[",
                           "{a:",
                           "{",
                           "!",
                           "-",
                           "a+",
                           "a=",
                           "a.",
                           "a?b:",
                           "f(",
                           "x->",
                           "if(a)",
                           "function()",
                           "1e",
                           "var a:{a:",
                           "var a:A<",
                           "var a:A->",
                           "public static ",
                           "#if !",
                           "#if (",
                           "return ",
                           "@a ",
                           "do "}) {
    std::string error = parsed(scriptParser(), repeated(unit, 20000));
    EXPECT_TRUE(error.starts_with("t:1: ")) << unit << error.substr(0, 100);
  }
  // But whatever is only long goes through.
  EXPECT_EQ(parsed(scriptParser(), repeated("/**/#if a b #end //\n", 100000)), "EBlock([])");
  EXPECT_EQ(scriptParser()->parseString("[" + repeated("1,", 100000) + "]")->e->exprs(0).length(), 100000);
  EXPECT_FALSE(parsed(scriptParser(), repeated("a + ", 1500) + "a").starts_with("t:"));
}

}  // namespace
