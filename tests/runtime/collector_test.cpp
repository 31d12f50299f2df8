// The collector in steps of a few objects, with a world that changes in between as wildly as it can.
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "runtime/Reflect.h"
#include "runtime/Samples.h"

using namespace samples;

namespace {

// A web of animals held by the roots and the map, which random actions rewire between the
// collector's steps. The seed alone decides the actions, so a failing run can be repeated.
class Wild {
 public:
  explicit Wild(int seed) : random_(seed) {
    for (Ref<Animal>& root : roots_) root = fresh();
    for (int i = 0; i < 3000; ++i) roots_[0]->children.push(fresh());  // so long that it isn't looked into at once
    for (int i = 0; i < 3000; ++i) byNumber_.set(i, fresh());
  }

  void frame() {
    for (int i = 0; i < 40; ++i) act();
    if (pick(3) == 0) std::swap(roots_[0]->children, roots_[1]->children);
    if (pick(100) == 0) roots_[0]->children = roots_[0]->children.copy();
    if (pick(300) == 0) byNumber_ = byNumber_.copy();
    if (pick(2000) == 0) Heap::collect();
    Heap::endFrame();
    step();
  }

  // A collection begins when the memory has grown, and has to hurry when it has grown a lot.
  static void step() {
    static int steps = 0;
    // Pretended bytes. They grow by 1.35 every 300 steps, and the ninth time, after 2700 steps,
    // they pass 2e9 and start over.
    static double more = 170e6;
    if (++steps % 300 == 0) more *= 1.35;
    if (more > 2e9) {
      more = 170e6;
      Heap::collect();
    }
    Heap::account(static_cast<ptrdiff_t>(more));
    Heap::step(0);
    // Takes back just what was added, so that the heap's own sum stays right.
    Heap::account(-static_cast<ptrdiff_t>(more));
  }

  // What was freed by mistake has lost its fields.
  bool isWhole() {
    std::set<Animal*> seen;
    // A list of its own instead of recursion, since chains can grow long. The set of those seen
    // ends the walk in rings.
    std::vector<Animal*> open;
    auto see = [&](Animal* one) {
      if (one && seen.insert(one).second) open.push_back(one);
    };
    for (const Ref<Animal>& root : roots_) see(root);
    for (auto [number, one] : byNumber_) see(one);
    while (!open.empty()) {
      Animal* one = open.back();
      open.pop_back();
      // Nothing in this class sets children to null, so a null one means that the animal was
      // freed.
      if (!one->children) return false;
      see(one->mother);
      for (const Ref<Animal>& child : one->children) see(child);
    }
    return true;
  }

 private:
  int pick(int below) { return static_cast<int>(random_() % below); }
  Ref<Animal> fresh() { return pick(5) ? make<Animal>("a") : Ref<Animal>(make<Lasting>("l")); }
  // Walks up to seven links from a random root and stops before a null, so the result is never
  // null.
  Ref<Animal> some() {
    Ref<Animal> one = roots_[pick(20)];
    for (int steps = pick(8); steps > 0; --steps) {
      const Array<Ref<Animal>>& children = one->children;
      Ref<Animal> next = pick(3) == 0 ? one->mother : children.isEmpty() ? nullptr : children[pick(children.length())];
      if (!next) break;
      one = next;
    }
    return one;
  }

  void act() {
    Ref<Animal> one = some(), other = some();
    switch (pick(16)) {
      case 0: one->mother = other; break;
      case 1: one->mother = nullptr; break;
      case 2: one->children.push(other); break;
      case 3: one->children.push(fresh()); break;
      case 4: one->children.shift(); break;
      case 5: one->children.pop(); break;
      case 6: std::swap(one->mother, other->mother); break;
      case 7: std::swap(one->children, other->children); break;
      // A bound method can close a ring through its object, which the collector has to see and
      // free.
      case 8: one->onSpeak = Function(other, &Animal::speak); break;
      case 9: {  // hidden from the collector
        Ref<Animal> leaf = fresh();
        leaf->children.push(fresh());
        // The capture holds the leaf by a reference that can't be followed, so it has to count as
        // held from outside. some() never comes to the leaf, so no ring can form through the
        // capture; such a ring would never be freed.
        one->onSpeak = [leaf] { return leaf->name; };
        break;
      }
      case 10: roots_[2 + pick(18)] = pick(2) ? other : fresh(); break;
      case 11: {  // a ring that nobody holds
        Ref<Animal> first = fresh(), second = fresh();
        first->mother = second;
        second->children.push(first);
        // Half of these rings point at an animal in use, which must survive when the ring goes.
        second->mother = pick(2) ? one : nullptr;
        break;
      }
      case 12: one->children = Array<Ref<Animal>>{other}; break;
      case 13: other->mother = std::exchange(one->mother, nullptr); break;  // from hand to hand
      // Only numbers below 3000 were filled at first, so this both adds entries and replaces them.
      case 14: byNumber_.set(pick(4000), other); break;
      case 15: {
        const int number = pick(4000);
        one->mother = byNumber_.get(number);
        byNumber_.remove(number);
        break;
      }
    }
  }

  std::mt19937 random_;
  Ref<Animal> roots_[20];
  Map<int, Ref<Animal>> byNumber_ = Map<int, Ref<Animal>>::make();
};

// More than one round, because objects that are freed after a frame may let go of others, which
// only then become garbage.
void settle() {
  for (int i = 0; i < 3; ++i) {
    Heap::endFrame();
    Heap::collect();
  }
}

TEST(Steps, FreeAllGarbageAndNothingElse) {
  const char* seeds = std::getenv("SEEDS");  // more of them take longer
  for (int seed = 0; seed < (seeds ? std::atoi(seeds) : 4); ++seed) {
    SCOPED_TRACE(seed);
    settle();
    const size_t before = Heap::objects();
    {
      Wild wild(seed);
      for (int frame = 0; frame < 6000; ++frame) {
        wild.frame();
        if (frame % 500 == 0) {
          ASSERT_TRUE(wild.isWhole()) << "frame " << frame;
        }
      }
      // Nothing changes any more. 4000 steps are more than one whole growth of the pretended
      // memory, so the steps have time to find everything by themselves, and the full collection
      // after them must find nothing.
      for (int i = 0; i < 4000; ++i) {
        Wild::step();
        Heap::endFrame();
      }
      EXPECT_EQ(Heap::collect(), 0) << "the steps have left something";
      ASSERT_TRUE(wild.isWhole());
    }
    settle();
    EXPECT_EQ(Heap::objects(), before);
  }
}

TEST(Steps, WaitWhileTheyAreOff) {
  settle();
  const size_t before = Heap::objects();
  const auto makeRing = [] {
    Ref<Animal> first = make<Animal>("first"), second = make<Animal>("second");
    first->mother = second;
    second->mother = first;
  };
  makeRing();
  Heap::step(1);
  EXPECT_EQ(Heap::objects(), before) << "a frame's garbage goes with it";
  // The switch is shared by the whole process, so it has to be on again before the test ends.
  Heap::automatic = false;
  makeRing();
  Heap::step(1);
  EXPECT_GT(Heap::objects(), before);
  Heap::automatic = true;
  EXPECT_GT(Heap::collect(), 0);
  EXPECT_EQ(Heap::objects(), before);
}

}  // namespace
