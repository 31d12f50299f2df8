#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "Runs.h"
#include "runtime/Heap.h"
#include "runtime/Samples.h"
#include "sys/thread/Thread.h"

using namespace vscript;

namespace {

struct Case {
  const char* script;
  const char* seen;
};

// Each in an interpreter of its own.
template <size_t N>
void expectRuns(const Case (&cases)[N]) {
  for (const Case& c : cases) EXPECT_EQ(Runs().run(c.script), c.seen) << c.script;
}

TEST(Interp, Calculates) {
  expectRuns({{"1 + 2", "3"},
              {"200 + 100", "300f"},
              {"0.1 + 0.2", "0.3f"},
              {"2147483647 + 1", "2147483648f"},
              {"7 / 2", "3.5f"},
              {"6 / 3", "2"},
              {"-7 % 3", "-1"},
              {"5.5 % 2", "1.5f"},
              {"1 % 0", "NaNf"},
              {"-5", "-5"},
              {"-(1)", "-1"},
              {"'10' - 3", "7"},
              {"'abc' * 2", "0"},
              {"null + 1", "null1"},
              {"true + 1", "true1"},
              {"true - 0", "1"},
              {"'a' + null + [1, 2]", "anull[1,2]"},
              {"1 << 33", "2"},
              {"1 << 31", "-2147483648"},
              {"-1 >>> 28", "15"},
              {"-1 >>> 0", "-1"},
              {"-16 >> 2", "-4"},
              {"~5 & 255 | 1 ^ 3", "248"},
              {"'12x' | 0", "12"},
              {"1e99 | 0", "-2147483648"}});
}

TEST(Interp, Compares) {
  expectRuns({{"true == 1", "true"},
              {"'1' == 1", "false"},
              {"'1' != 1", "true"},
              {"null == null", "true"},
              {"null < null", "false"},
              {"null <= null", "true"},
              {"null >= 0", "false"},
              {"'b' > 'a'", "true"},
              {"1 < '2'", "false"},
              {"0 / 0 == 0 / 0", "false"},
              {"!(0 / 0 < 1)", "true"},
              {"[1] == [1]", "false"},
              {"'[1]' == [1]", "true"},
              {"var a = []; a == a", "true"},
              {"1 && true", "true"},
              {"2 && true", "false"},
              {"'yes' || false", "false"},
              {"false && f()", "false"},
              {"true || f()", "true"},
              {"null ?? 3", "3"},
              {"0 ?? f()", "0"},
              {"if (2) 1 else 0", "0"},
              {"1.0 ? 1 : 0", "1"},
              {"3.0 is Int", "true"},
              {"3.5 is Int", "false"},
              {"3 is Float", "true"},
              {"null is String", "false"},
              {"['a' => 1] is Map", "true"},
              {"[] is IMap", "false"},
              {"String is Class", "true"},
              {"switch ('b') { case 'a', 'b': 1; case 'b': f(); default: 3; }", "1"},
              {"switch (5) { case 1: 1; }", "null"}});
}

TEST(Interp, AssignsToPlaces) {
  expectRuns({
      {"var a = 1; a += 2; a *= 100; a", "300f"},
      {"var a = null; a++", "null"},
      {"var a = 'a'; a++; a", "a1"},
      {"var a = 5; [a++, ++a, a--, a]", "[5,7,7,6]"},
      {"var a = [1.5, null]; a[0]++; a[1]++; a", "[2.5,1]"},
      {"var m = ['a' => 1]; m['k'] += 1; m['l'] -= 1; m['n']++; m", "[a => 1, k => null1, l => -1, n => 1]"},
      {"var a = [200 => 'a']; a[100 + 200] = 'b'; a[300]", "b"},
      {"var o = {a: {b: 1}}; o.a.b += 4; o.a.b++; o.c = 'x'; o", "{a: {b: 6}, c: x}"},
      {"var o = null; [o?.a, o?.a.b, o?.f(1)]", "!t:1: t:1: Invalid access to field b"},
      {"var o = null; o?.a = trace('evaluated')", "evaluated"},
      {"var a = 1; a ?"
       "?= trace('evaluated'); a",
       "evaluated | 1"},
      {"var a = [3]; a[5] = 1; a", "[3,null,null,null,null,1]"},
      {"function i() { trace('i'); return 0; } function f() { trace('f'); return 1; }"
       "var a = [0]; a[i()] = f(); a[i()] += f(); a",
       "f | i | i | f | [2]"},
      {"var x = 1; x = x + (x = 5) * 2", "11"},
      {"var x = [1, 2]; x = [x, x.length]; x", "[[1,2],2]"},
      {"var a = 1, b = a = 7; [a, b]", "[7,7]"},
      {"function f() { var a = [4, 5], i = 0; i = a[i]--; return [a, i]; } f()", "[[3,5],4]"},
      {"function f() { var o = {n: 5}, p = o; o = ++o.n; return [o, p.n]; } f()", "[6,6]"},
      {"function f() { var x = 1; try { x = null.n++; } catch (e:Dynamic) {} return x; } f()", "1"},
      {"function f() { var x = 1; try { if (x == 2) var y = 2; x = y; } catch (e:Dynamic) {} return x; } f()", "1"},
      {"5 = 3", "!t:1: t:1: Invalid operator: ="},
      {"5 += 3", "!t:1: t:1: Invalid operator: +="},
      {"f()++", "!t:1: t:1: Invalid operator: ++"},
  });
}

TEST(Interp, KeepsVariablesWhereTheyWereDeclared) {
  expectRuns({
      {"var x = 1; { var x = x + 1; trace(x); } x", "2 | 1"},
      {"function f() { var x = 1; { var x = x + 1; trace(x); } return x; } f()", "2 | 1"},
      {"function f(c) { var x = 1; if (c) var x = 2; return x; }; [f(true), f(false)]", "[2,1]"},
      {"function f(c) { if (c) var y = 2; return y; } var y = 3; [f(true), f(false)]", "[2,3]"},
      {"function f() { for (i in 0...3) { if (i == 1) var z = i; trace(z); } } var z = 'none'; f()", "none | 1 | none"},
      {"var i = 9; for (i in 0...3) {} i", "9"},
      {"var i = 9; try { throw 1; } catch (i:Dynamic) {} i", "9"},
      // Functions see the top level through the global maps, which follow every assignment.
      {"var x = 0; function f() return x; x = 5; trace(f()); x += 5; trace(f()); x++; f()", "5 | 10 | 11"},
      {"var n = 0; function f() n++; f(); f(); trace(n); n = 5; f(); n", "2 | 6"},
      {"var i = 0; function f() i++; f(); for (i in 0...9) {} f(); trace(i); var i = 5; f(); i", "2 | 6"},
      {"var i = 'global'; for (i in 0...1) i += 1; i", "global"},
      {"var i = 'global'; for (i in 0...1) { i = 1; } i", "global"},
      {"for (i in 0...1) { var i = 5; trace(i); }", "5"},
      {"for (i in 0...2) { function f() return i; } f()", "!t:1: t:1: Unknown variable: i"},
      {"x = 5; x", "5"},
      {"static var a = 1; public var b = 2; [interp.staticVariables.get('a'), interp.publicVariables.get('b'),"
       "interp.variables.exists('a')]",
       "[1,2,false]"},
      {"nope", "!t:1: t:1: Unknown variable: nope"},
  });
  // Scripts may share names: each writes the one that it reads.
  Runs own;
  own.interp->publicVariables.set("x", "shared");
  own.interp->allowPublicVariables = true;
  EXPECT_EQ(own.run("x = 1; function f() x = 3; var x = 2; f(); [x, interp.publicVariables.get('x')]"), "[3,1]");
  Runs two;
  EXPECT_EQ(two.run("var counter = 1; var list = [counter];"), "null");
  EXPECT_EQ(two.run("counter++; [counter, list]"), "[2,[1]]");
}

TEST(Interp, CallsFunctions) {
  expectRuns({
      {"function f(a, ?b, c) return [a, b, c]; [f(1, 2), f(1, 2, 3), f(1, 2, 3, 4)]", "[[1,null,2],[1,2,3],[1,2,3]]"},
      {"function f(?a, b, ?c, d) return [a, b, c, d]; [f(1, 2), f(1, 2, 3), f(1, 2, 3, 4)]",
       "[[null,1,null,2],[1,2,null,3],[1,2,3,4]]"},
      {"function f(a, b) return 1; f(1)",
       "!t:1: t:1: Invalid number of parameters. Got 1, required 2 for function 'f'"},
      {"function f(a, b = 5, c = 'x') return a + b + c; [f(1), f(1, 2)]", "[6x,3x]"},
      {"function g(a) trace(a); function f() return trace; f()(g(1), g(2))", "1 | 2 | null"},
      {"function fib(n) return n < 2 ? n : fib(n - 1) + fib(n - 2); fib(15)", "610f"},
      {"function f() { function fac(n) return n < 2 ? 1 : n * fac(n - 1); return fac(5); } f()", "120"},
      {"function f() { function g(n) { if (n == 0) return 'end'; g = function(n) return 'other'; return "
       "g(n); }"
       "return g(3); } f()",
       "other"},
      {"function f() { var n = 0; return [function() return ++n, function() return n]; }"
       "var a = f(), b = f(); a[0](); a[0](); b[0](); [a[1](), b[1]()]",
       "[2,1]"},
      {"function f() { var all = []; for (i in 0...3) all.push(function() return i); return [for (g in all) "
       "g()]; } f()",
       "[0,1,2]"},
      {"function f() { var all = []; for (i in 0...3) all.push(function() return i++); all[0](); return "
       "all[0](); } f()",
       "1"},
      {"function f(a) { return function() { return function() { a += 1; return a; }; }; } var g = f(1)(); "
       "g(); g()",
       "3"},
      {"function f() { return 5; trace('never'); } f()", "5"},
      {"null(1)", "!t:1: Null Function Pointer"},
      {"var a = [3, 1, 2]; a.sort(function(x, y) return x - y); a", "[1,2,3]"},
      {"var o = {f: function(x) return x * 2}; o.f(4)", "8"},
      {"var f = 'abc'.charAt; f(1)", "b"},
      {"[Std.is(3, Int), Std.is('3', Int)]", "[true,false]"},
  });
}

TEST(Interp, Loops) {
  expectRuns({
      {"for (k => v in ['a', 'b']) trace(k + v);", "0a | 1b"},
      {"var m = ['x' => 1, 'y' => 2]; for (k => v in m) trace(k + v); for (v in m) trace(v); for (k in "
       "m.keys()) trace(k);",
       "x1 | y2 | 1 | 2 | x | y"},
      // What comes into a map meanwhile isn't visited, nor does it hide what was there.
      {"var m = ['a' => 1, 'b' => 2, 'c' => 3, 'd' => 4]; for (k => v in m) { m.remove(k); m.set(k + v, v); } m",
       "[a1 => 1, b2 => 2, c3 => 3, d4 => 4]"},
      {"var m = [1 => 'a', 2 => 'b']; for (k in m.keys()) { m.remove(k); m.set(k + 2, m.get(k)); } m",
       "[3 => null, 4 => null]"},
      {"for (i in (2.9)...(5.1)) trace(i);", "2 | 3 | 4"},
      {"for (k => v in 0...2) trace([k, v]);", "[null,null] | [null,null]"},
      {"for (x in {hasNext: function() return n < 2, next: function() return n++}) trace(x); ",
       "!t:1: t:1: Unknown variable: n"},
      {"var n = 0; for (x in {iterator: function() return {hasNext: function() return n < 2, next: "
       "function() return n++}})"
       "trace(x);",
       "0 | 1"},
      {"class To { var i = 0; var n; function new(end) n = end; function hasNext() return i < n; function next() "
       "return i++; } for (x in new To(2)) trace(x);",
       "0 | 1"},
      {"for (x in 5) 1;", "!t:1: t:1: Invalid iterator: 5"},
      {"for (x in 'abc') 1;", "!t:1: t:1: Invalid iterator: abc"},
      {"for (x in null) 1;", "!t:1: Null Object Reference"},
      {"var n = 0; do { n++; continue; } while (n < 3); n", "3"},
      {"var n = 0; while (true) { n++; try { if (n > 4) break; } catch (e:Dynamic) {} } n", "5"},
      {"while ('yes') {} 1", "1"},
      {"for (i in 0...2) { trace(i); while (continue) {} }", "0 | 1"},
      {"for (i in 0...2) for (j in 0...9) { if (j == 1) break; trace(i + '' + j); }", "00 | 10"},
      {"function f() for (i in 0...9) if (i == 4) return i; f()", "4"},
      {"var a = [1]; for (x in a) if (a.length < 4) a.push(x + 1); a", "[1,2,3,4]"},
      {"[for (i in 0...3) if (i != 1) i * i]", "[0,4]"},
  });
}

TEST(Interp, MakesMapsAndArrays) {
  expectRuns({
      {"var m:Map<String, Int> = []; m['a'] = 1; m", "[a => 1]"},
      {"[1 => 'a', 2 => 'b'][2]", "b"},
      {"['a' => 1, 2 => 3]", "!t:1: Inconsistent key types"},
      {"[1 => 2, 3]", "!t:1: => expected"},
      {"var m:Map<Float, Int> = [1.5 => 1]", "!t:1: Unknown Type Key"},
      {"var o = {}, p = {}; var m = [o => 1, p => 2]; m[p]", "2"},
      {"[100 + 200 => 'a'][300]", "a"},
      {"var m = [1 => 'a']; m[2.0] = 'b'; m[true] = 'c'; m['a'] = 3;",
       "!t:1: The keys of this map are numbers, not \"a\""},
      {"var m = [1 => 'a']; m['a'] == null && !m.exists('a') && !m.remove('a')", "true"},
      {"var m:Map<Int, String> = ['a' => 'b']", "!t:1: The keys of this map are numbers, not \"a\""},
      {"var m = [[] => 1]; m.set(5, 2)", "!t:1: The keys of this map are objects, not 5"},
      {"var m = ['a' => 1]; m[5] = 2; m[null] = 3", "!t:1: The key of a map can't be null"},
  });
}

TEST(Interp, CatchesAndReportsErrors) {
  expectRuns({
      {"try { throw {code: 5}; } catch (e:Int) { e.code; }", "5"},
      {"try { nope(); } catch (e:Dynamic) { e.toString(); }", "t:1: Unknown variable: nope"},
      {"try { var a = null; a.b; } catch (e:Dynamic) 1 + 1", "2"},
      {"1;\n\nthrow 'x';", "!t:3: x"},
      // A function's error is reported where it happens; the call gives null and the rest goes on.
      {"function f() {\n nope;\n trace('never'); }\n try { trace(f()); } catch (e:Dynamic) trace('never');",
       "!t:2: t:2: Unknown variable: nope | null"},
      {"function f() return f() + f(); f(); trace('goes on');", "!t:1: Stack overflow | goes on"},
      {"function f(a) a.map(f); var a = []; a.push(a); f(a);", "!t:1: Stack overflow"},
      {"return 5; 6", "5"},
  });
  // Without a handler errors go to the caller, which may be a "try". Every function adds its place.
  Runs loud(false);
  EXPECT_EQ(loud.run("function f() {\n throw 'x'; }\n try f() catch (e:Dynamic) trace(e); f();"),
            "t:2: x | thrown t:3: t:2: x");
  EXPECT_EQ(loud.run("function f() return f() + f(); f()"), "thrown t:1: t:1: Stack overflow");
  EXPECT_EQ(loud.run("1 + 1"), "2");
}

TEST(Interp, EndsScriptsThatTakeAllMemory) {
  const size_t maxBytes = std::exchange(Heap::maxBytes, Heap::bytes() + (64 << 20));
  // Objects that only hold each other are no reason to end.
  EXPECT_EQ(Runs().run("function f() for (i in 0...1000000) { var a = []; a.push(a); } f(); 'done'"), "done");
  expectRuns({
      {"function f() { var a = []; while (true) a.push([a.length]); } f(); 'goes on'", "!t:1: Out of memory | goes on"},
      {"function f() { var a = 'a'; while (true) a += a; } f(); 'goes on'", "!t:1: Out of memory | goes on"},
  });
  Heap::maxBytes = maxBytes;
}

TEST(Interp, SaysWhereItIs) {
  EXPECT_EQ(Runs().run("import CallStack;\nfunction a() return CallStack.toString(CallStack.callStack());\na()"),
            "Called from a (t line 2)\nCalled from a local function (t line 3)\n");
  EXPECT_EQ(Runs().run("import CallStack;\ntry\nthrow 1\ncatch (e:Dynamic) CallStack.exceptionStack()[0].line"), "3");
}

TEST(Interp, TracesStrayJumps) {
  Function before = traceOutput;
  std::string traced;
  traceOutput = [&](const Value& value, const Record& position) {
    traced += value.toString().str() + "@" + position["lineNumber"].toString().str() + ";";
  };
  EXPECT_EQ(Runs().run("function f() continue; trace(f()); break; 5"), "null");
  auto interp = make<Interp>();
  interp->execute(Runs::parse("var a = 1;\n\ntrace(a, 2);"));
  interp->resetVariables();
  traceOutput = before;
  EXPECT_EQ(traced, "Invalid continue@402;Invalid break@402;1@3;");
}

// The engine calls a mod's hook with other arguments than it wants: reported, never thrown.
TEST(Interp, SurvivesWrongHooks) {
  Runs runs;
  runs.run("function update(a, b) return 1;\nfunction draw(a) return a;");
  Function update = runs.interp->variables.get("update").to<Function>();
  EXPECT_EQ(update(1), Value());
  EXPECT_EQ(std::exchange(runs.seen, {}),
            "!t:1: Invalid number of parameters. Got 1, required 2 for function 'update'");
  EXPECT_EQ(runs.interp->variables.get("draw").to<Function>()(7, 8), Value(7));
}

TEST(Interp, SeesTheAttachedObject) {
  Runs runs;
  Ref<samples::Dog> dog = make<samples::Dog>("Rex");
  runs.interp->scriptObject = dog;
  Case cases[] = {
      {"name + legs", "Rex4"},
      {"energy = 3; energy", "6f"},  // through the setter
      {"energy += 1; energy", "14f"},
      {"tricks++; this.tricks", "1"},
      {"@:bypassAccessor energy = 3; energy", "3f"},
      {"speak('a')", "woof aa"},
      {"@:bypassAccessor this.energy = 4; energy", "4f"},
      {"function f() { tricks = 5; } f(); tricks", "5"},
      {"interp.variables.exists('tricks')", "false"},
      {"var name = 'other'; [name, this.name]", "[other,Rex]"},
      {"interp.isBypassAccessor", "false"},
  };
  for (const Case& c : cases) EXPECT_EQ(runs.run(c.script), c.seen) << c.script;
  EXPECT_EQ(dog->tricks, 5);
}

TEST(Interp, Imports) {
  expectRuns({
      {"import samples.Animal; new Animal('Bo').name", "Bo"},
      {"import samples.Sizes as S; S.twice(S.LARGE)", "20"},
      {"import samples.Mood; Mood.HAPPY", "HAPPY"},
      {"import samples.Shape; Shape.Circle(2)", "Circle(2)"},
      {"import samples.Module.Animal; Animal", "samples.Animal"},
      {"var Animal = 5; import samples.Animal; Animal", "5"},
      {"import samples.Nothing;", "!t:1: t:1: Invalid class: samples.Nothing was not found."},
      {"new Animal('x')", "!t:1: t:1: Unknown variable: Animal"},
  });
  Runs runs;
  runs.interp->importFailedCallback = [&](const Array<String>& parts) {
    runs.interp->exprReturn(Runs::parse("var " + parts.last() + " = 'made';"));
    return true;
  };
  EXPECT_EQ(runs.run("var a = 1; import a.b.Made; [a, Made]"), "[1,made]");
}

TEST(Interp, HooksFieldsByExactClass) {
  Runs runs;
  Interp::getRedirects.set("samples.Animal", Function([](const Value&, const String& name) { return "got " + name; }));
  Interp::setRedirects.set("Int", Function([](const Value&, const String&, const Value&) { return 7; }));
  EXPECT_EQ(runs.run("import samples.Animal; import samples.Dog; var x = 1;"
                     "[new Animal('a').name, new Dog('b').name, x.y = 3]"),
            "[got name,b,7]");
  Interp::getRedirects.clear();
  Interp::setRedirects.clear();
}

TEST(Interp, AnswersHosts) {
  Runs runs;
  runs.run("var x = 5; static var s = 1;");
  Interp& interp = *runs.interp;
  EXPECT_EQ(interp.resolve(" x "), Value(5));
  EXPECT_EQ(interp.resolve("nothing", false), Value());
  interp.setVar("s", 2);  // not allowed to write the shared one
  EXPECT_EQ(interp.variables.get("s"), Value(2));
  interp.allowStaticVariables = true;
  interp.setVar("s", 3);
  EXPECT_EQ(interp.staticVariables.get("s"), Value(3));
  EXPECT_EQ(interp.get("abc", "length"), Value(3));
  EXPECT_EQ(interp.fcall("abc", "charAt", {1}), Value("b"));
  EXPECT_EQ(runs.run("function f(a) { var b = 2; return interp.locals; } var l = f(1); [l.get('a').r, l.get('b').r]"),
            "[1,2]");
}

// The table takes functions of two nodes; what isn't replaced stays quick.
TEST(Interp, LetsOperatorsBeReplaced) {
  Runs runs;
  EXPECT_EQ(runs.run("var plus = interp.binops.get('+'); var x = 3;"
                     "interp.binops.set('+', function(a, b) return ['(', plus(a, b), ')'].join(''));"
                     "interp.binops.remove('%'); function sum(a) return 1 - 1; null"),
            "null");
  EXPECT_EQ(runs.run("[x + 2, x * 2, x > 2 && x < 4]"), "[(5),6,true]");
  EXPECT_EQ(runs.run("if (1 + 1 == '(2)') 'own' else 'other'"), "own");
  EXPECT_EQ(runs.run("5 % 2"), "!t:1: t:1: Invalid operator: %");
  runs.interp->initOps();
  EXPECT_EQ(runs.run("function f(a) { return a + x % 2; } f(1)"), "2");
  EXPECT_EQ(runs.run("interp.assignOp('+=', function(old, more) return old + '&' + more);"
                     "var calls = 0, o = {n: 1, all: [5]}; function one() { calls = calls + 1; return o; }"
                     "x += 4; one().n += 2; one().all[0] += 6; o?.n += 3;"
                     "function f() { var y = 1; y += 2; return y; }; [x, o.n, o.all[0], f(), calls]"),
            "[3&4,1&2&3,5&6,1&2,2]");
}

// Trees can come from scripts, however deep.
TEST(Interp, SurvivesDeepTrees) {
  Runs runs;
  Ref<Expr> node = make<Expr>(ExprDef::EConst(Const::CInt(1)), 0, 0, "t", 1);
  for (int i = 0; i < 200000; ++i) node = make<Expr>(ExprDef::EParent(node), 0, 0, "t", 1);
  runs.interp->execute(node);
  EXPECT_EQ(std::exchange(runs.seen, {}), "!vscript:0: Stack overflow");
  EXPECT_EQ(runs.run("1 + 1"), "2");
}

TEST(Interp, TakesTurnsWithOtherThreads) {
  World::Lock lock;
  Runs endless;
  Record shared{{"stop", false}, {"rounds", 0}, {"done", false}};
  endless.interp->variables.set("shared", shared);
  sys::thread::Thread::create([&] {
    endless.run("while (!shared.stop) shared.rounds += 1;");
    shared.set("done", true);
  });
  auto until = [](auto ready) {
    for (int i = 0; i < 10000 && !ready(); ++i) {
      World::Unlock unlock;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return ready();
  };
  EXPECT_TRUE(until([&] { return shared.get<double>("rounds") > 1000; }));
  EXPECT_EQ(Runs().run("var n = 0; for (i in 0...100000) n++; n"), "100000f");
  shared.set("stop", true);
  EXPECT_TRUE(until([&] { return shared.get<bool>("done"); }));
}

}  // namespace
