#include <gtest/gtest.h>

#include "Runs.h"
#include "runtime/Samples.h"

using namespace vscript;

namespace {

struct Case {
  const char* script;
  const char* seen;
};

TEST(ScriptClasses, MakeObjects) {
  Case cases[] = {
      {"class A { var v = 1; function new(a) v += a; function twice() return v * 2; } var a = new A(2); "
       "[a.v, a.twice()]",
       "[3,6]"},
      {"class A { var v = 1; } var a = new A(), b = new A(); a.v = 5; [a.v, b.v, a.none]", "[5,1,null]"},
      {"class A { var _v = 1; function get_v() return _v * 10; function set_v(x) { _v = x; return 'set'; } }"
       "var a = new A(); [a.v, a.v = 3, a.v]",
       "[10,set,30]"},
      // What the script knows when the object is made is known inside, by value.
      {"var n = 1; function f() return 'f' + n; class A { var m = n; function see() return [m, n, f()]; }"
       "n = 2; var a = new A(); n = 3; a.see()",
       "[2,2,f3]"},
      {"public var p = 1; class A { var q = p; function see() return p; } var a = new A(); trace(a.q); "
       "a.see()",
       "1 | !t:1: t:1: Unknown variable: p"},
      {"class A { static var n = 0; function next() return ++n; } var a = new A(), b = new A(); a.next(); "
       "[a.next(), b.next()]",
       "[2,1]"},
      {"class A { function me() return this; } var a = new A(); a.me() == a", "true"},
      {"class A {} class A {}", "!t:1: t:1: Custom Class named A already exists."},
      {"class A extends Nothing {} new A()", "!t:1: t:1: Invalid class: Nothing was not found."},
      {"class A {} class B extends A {} new B()", "!t:1: t:1: Invalid class: A was not found."},
      {"class A { function new() { trace(super(1)); super.f(); } } new A(); 'goes on'",
       "null | !t:1: Null Function Pointer | goes on"},
      {"class A {}; [A, new A() is A]", "[A,false]"},
      // "new" takes any variable that holds a class. It may hide a class of the same name.
      {"class A {} class B { var v = 2; } function f(A) return (() -> new A().v)(); for (c in [B]) trace(new c().v); "
       "f(B)",
       "2 | 2"},
      // The class's own variables hide the script's.
      {"var n = 0, m = 0; class A { public var n = 60; static var m = n * 2; function next() return [--n, m]; }"
       "function make() return new A(); trace(make().next()); new A().next()",
       "[59,120] | [59,120]"},
      {"var n = 1; class A { function f() { class B { function f() return Std.string(n); } return new B().f(); } }"
       "new A().f()",
       "1"},
      {"class A { function f(n) return n < 1 ? 'end' : f(n - 1); } var a = new A(); a.f(5)", "end"},
  };
  for (const Case& c : cases) EXPECT_EQ(Runs().run(c.script), c.seen) << c.script;
}

// Engine code calls the object like any other of its class.
TEST(ScriptClasses, ExtendCompiledOnes) {
  Runs runs;
  EXPECT_EQ(runs.run(R"(
    import samples.Animal;
    var shout = '!';
    class Cat extends Animal {
      var lives = 9;
      function new(given) { trace([name, given]); energy = 3; }
      function speak(text, times) { lives--; return super.speak(text, times) + shout; }
      function set_energy(value) { trace('energy'); return super.set_energy(value + 1); }
      function get_legs() return null;
      function greet(other) { lives--; return super.greet(other); }
      function ending() return ' purr';  // the engine's own ending() is protected: not overridden
    }
    var cat = new Cat('Tom');
    [cat.name, cat.energy, cat.lives, cat.speak('meow', 1), cat.lives, cat.legs, cat is Animal])"),
            "[Tom,Tom] | energy | [Tom,4,9,meow!,8,null,true]");
  auto cat = runs.interp->variables.get("cat").to<Ref<samples::Animal>>();
  EXPECT_EQ(cat->speak("a", 2), "aa!");
  EXPECT_EQ(cat->speak("a"), "aa!");
  EXPECT_EQ(cat->legs.get(), 0);
  cat->energy = 6;  // through the script's setter
  EXPECT_EQ(cat->energy.get(), 7);
  EXPECT_EQ(std::exchange(runs.seen, {}), "energy");

  // A call of the base that is refused before it gets there leaves no trace.
  EXPECT_EQ(runs.run("cat.greet(null); cat.lives"), "!t:10: Null Object Reference | 5");
  EXPECT_EQ(cat->greet(cat.get()), "hello Tom");
  EXPECT_EQ(runs.run("cat.lives"), "4");

  // The script's function counts when it is called, not when the object was made.
  EXPECT_EQ(runs.run("cat.speak = 5; cat.speak"), "5");
  EXPECT_EQ(cat->speak("a", 1), "a");
  EXPECT_EQ(runs.run("cat.speak = function(t) { nope; }; null"), "null");
  EXPECT_EQ(cat->speak("a", 1), nullptr);
  EXPECT_EQ(std::exchange(runs.seen, {}), "!t:1: t:1: Unknown variable: nope");
}

TEST(ScriptClasses, LeaveNothingBehind) {
  Heap::collect();
  int before = samples::Animal::count;
  {
    Runs runs;
    runs.run(
        "import samples.Animal; class Cat extends Animal { var other = null; } class A { var v = 1; }"
        "for (i in 0...10) { var cat = new Cat('x'); cat.other = [cat, new A()]; }");
    EXPECT_EQ(samples::Animal::count, before + 10);
    // Objects know the script as it was when they were made, but not those that were there before them.
    runs.run("var all = []; for (i in 0...10) all = [new Cat('x')];");
    Heap::collect();
    EXPECT_EQ(samples::Animal::count, before + 2);  // the last one, and "cat"
  }
  Heap::collect();
  EXPECT_EQ(samples::Animal::count, before);
}

}  // namespace
