/*
 * Checks the runtime's script types through sample classes: texts, values, arrays, maps, access by
 * name, enums, object lifetimes, errors and the lock that threads take turns with. Many tests
 * change something through one view, typed C++ or reflection, and read it back through the other.
 * What outlives a single test is process-wide: Animal::count, the heap's object count and the
 * samples' statics. So the test of members by name needs every earlier Animal to be gone, while
 * the lifetime test collects first and compares with counts it took itself.
 */
#include <gtest/gtest.h>

#include <thread>

#include "runtime/Reflect.h"
#include "runtime/Samples.h"

using namespace samples;

namespace {

TEST(Text, CountsUtf16UnitsAndJoinsPairs) {
  // The units are a at 0, é at 1, the emoji's two surrogates at 2 and 3, and b at 4, hence a
  // length of 5 for four characters.
  String text = "aé😀b";
  EXPECT_EQ(text.length(), 5);
  EXPECT_EQ(text.charAt(1), "é");
  EXPECT_EQ(text.charAt(2) + text.charAt(3), "😀");
  EXPECT_EQ(*text.charCodeAt(2), 0xD83D);
  EXPECT_EQ(text.charAt(4), "b");
  EXPECT_EQ(*text.charCodeAt(3), 0xDE00);  // backwards
  EXPECT_EQ(text.charAt(9), "");
  EXPECT_FALSE(text.charCodeAt(-1));
  EXPECT_EQ(text.indexOf("b"), 4);
  EXPECT_EQ(text.indexOf("😀", 3), -1);  // from the middle of the pair
  // Bounds in the wrong order are swapped, so this is substring(1, 4): é and both halves of the
  // pair.
  EXPECT_EQ(text.substring(4, 1), "é😀");
  // A negative start counts from the end: 5 - 2 = 3, the second half of the pair, which still
  // counts as one unit.
  EXPECT_EQ(text.substr(-2, 1).length(), 1);
  EXPECT_EQ(text.toUpperCase(), "AÉ😀B");
  EXPECT_EQ(String("a,b,,c").split(",").object()->toString(), "[a,b,,c]");
  EXPECT_EQ(String("ab").split("").length(), 2);
  EXPECT_EQ(String("\xFF\xFEx").length(), 3);  // no UTF-8: replaced, not trusted
  // A null text and an empty one are different values.
  EXPECT_TRUE(String() == nullptr && !(String("") == nullptr));
}

TEST(Values, ConvertAsScriptsExpect) {
  // Conversion to int cuts towards zero and stops at the int range, so 1e20 gives 2147483647. A
  // text is never parsed here: "5" is 0 and false. Printing rounds, which is why 0.1 + 0.2 reads
  // 0.3.
  struct {
    Value from;
    int integer;
    double number;
    bool truth;
    const char* text;
  } cases[] = {
      {nullptr, 0, 0, false, "null"},
      {true, 1, 1, true, "true"},
      {7, 7, 7, true, "7"},
      {-2.9, -2, -2.9, true, "-2.9"},
      {1e20, 2147483647, 1e20, true, "1e+20"},
      {0.1 + 0.2, 0, 0.1 + 0.2, true, "0.3"},
      {"5", 0, 0, false, "5"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(c.from.to<int>(), c.integer) << c.text;
    EXPECT_EQ(c.from.to<double>(), c.number) << c.text;
    EXPECT_EQ(c.from.to<bool>(), c.truth) << c.text;
    EXPECT_EQ(c.from.toString(), c.text);
  }
  // Converted to a String, null stays null; only toString turns it into the word.
  EXPECT_TRUE(Value().to<String>() == nullptr);
  // Unsigned colours wrap into the signed int: 4278255360 - 4294967296 = -16711936.
  EXPECT_EQ(Value(0xFF00FF00u), Value(-16711936));
  EXPECT_EQ(Value(2), Value(2.0));
  EXPECT_FALSE(Value(1) == Value(true));
}

TEST(Arrays, AreSharedAndGrow) {
  Array<int> numbers{3, 1, 2};
  // Both handles refer to one array, so what is written through either is seen through the other,
  // converted to the element type of the reader.
  Array<Value> same = numbers.as<Value>();
  same.set(5, "x");
  EXPECT_EQ(numbers.length(), 6);
  EXPECT_EQ(numbers[5], 0);  // a text is no number
  EXPECT_TRUE(same[4].isNull() && same[99].isNull());
  // This cuts off the three entries that set(5) added, leaving 3, 1, 2. Sorted they are 1, 2, 3,
  // and inserting at -1 means at 3 - 1 = 2, before the last entry.
  numbers.object()->splice(3, 3);
  numbers.object()->sort([](int a, int b) { return a - b; });
  numbers.insert(-1, 9);
  EXPECT_EQ(numbers.object()->toString(), "[1,2,9,3]");
  for (int n : numbers)
    if (n == 2) numbers.remove(2);  // walked and changed at once
  EXPECT_EQ(numbers.length(), 3);
  same.push(same);
  EXPECT_GT(Value(same).toString().length(), 3);  // holds itself: ends all the same
  // Clearing also drops the array's reference to itself, so that it no longer keeps itself alive.
  same.clear();
  EXPECT_THROW(Array<int>().length(), Thrown);
  // Index INT_MAX would need a length beyond int. The call throws and leaves the array empty.
  EXPECT_THROW(same.set(INT_MAX, 1), Thrown);
  EXPECT_EQ(same.length(), 0);
}

TEST(Maps, KeepOrderThroughRemovals) {
  auto map = Map<String, int>::make();
  for (int i = 0; i < 100; ++i) map.set(Value(i).toString(), i);
  for (int i = 0; i < 100; i += 2) EXPECT_TRUE(map.remove(Value(i).toString()));
  // The key was removed above, so it comes back at the end instead of in its old place. The walk
  // sees the 50 odd numbers rising from 1 to 99 and then the 5, which is why only the first 50 are
  // compared.
  map.set("0", 5);
  int last = -1, n = 0;
  for (auto [key, value] : map) {
    if (n++ < 50) {
      EXPECT_GT(value, last);
    }
    last = value;
  }
  EXPECT_EQ(n, 51);
  EXPECT_EQ(map["99"], 99);
  EXPECT_FALSE(map.exists("2"));
  auto byMood = Map<Mood, int>{{Mood::HAPPY, 1}};
  EXPECT_EQ(byMood[Mood::HAPPY], 1);

  Record record{{"b", 1}, {"a", nullptr}};
  EXPECT_TRUE(record.has("a") && !record.has("c"));
  EXPECT_EQ(Value(record).toString(), "{b: 1, a: null}");
  // An entry that is null yields the fallback just as a missing one would, though has() tells them
  // apart.
  EXPECT_EQ(record.get<double>("a", 3), 3);
  // One that has nearly been emptied shrinks when it next grows.
  auto rest = Map<int, int>::make();
  for (int i = 0; i < 100; ++i) rest.set(i, i);
  for (int i = 0; i < 98; ++i) rest.remove(i);
  for (int i = 200; i < 300; ++i) {
    rest.set(i, i);
    // After each insertion an old survivor, the newest key and a removed key are looked up, so a
    // loss while the table is rebuilt shows at the very step that caused it.
    ASSERT_TRUE(rest.exists(99) && rest.exists(i) && !rest.exists(5)) << i;
  }
}

TEST(Maps, TakeTheKindOfTheirFirstKey) {
  for (const Value& key : {Value("5"), Value(5), Value(make<Animal>("Tom")), Value(Shape::Circle(1))}) {
    auto map = make<MapObject>();
    // No key has been set yet, so the map has no kind; lookup and removal must cope with that.
    EXPECT_FALSE(map->exists(key) || map->remove(key));
    map->set(key, 1);
    EXPECT_EQ(map->keys()->next(), key);
    EXPECT_EQ(map->get(key), Value(1));
    EXPECT_FALSE(map->exists(make<Animal>("Tom"))) << "another one, though it reads the same";
  }
}

TEST(Members, AreReachedByName) {
  Class* type = Class::byName("samples.Dog");
  ASSERT_TRUE(type);
  Value arguments[] = {"Rex"};
  Value dog = type->create(arguments, 1);
  EXPECT_EQ(Reflect::getProperty(dog, "energy"), Value(10));  // the subclass's setter ran in construct
  EXPECT_EQ(Reflect::getProperty(dog, "legs"), Value(4));
  EXPECT_TRUE(Reflect::getProperty(dog, "weight").isNull());
  Reflect::setProperty(dog, "energy", 3);
  // The setter doubles what it is given: 3 is read back as 6.
  EXPECT_EQ(Reflect::field(dog, "energy"), Value(6));
  Reflect::setField(dog, "energy", "no number");
  EXPECT_EQ(Reflect::field(dog, "energy"), Value(0));
  Reflect::setField(dog, "tricks", 2.9);
  EXPECT_EQ(dog.to<Ref<Dog>>()->tricks, 2);
  Reflect::setField(dog, "name", 12);
  EXPECT_EQ(dog.to<Ref<Dog>>()->name, "12");
  // An object of the wrong class becomes null in a typed reference field.
  Reflect::setField(dog, "mother", make<ArrayObject>());
  EXPECT_FALSE(dog.to<Ref<Dog>>()->mother);
  EXPECT_EQ(Reflect::getProperty(dog, "_hidden"), Value(7));
  EXPECT_EQ(Reflect::field(dog, "legs"), Value(4));  // has no storage, only a getter
  EXPECT_TRUE(Reflect::getProperty(dog, "nothing").isNull());
  EXPECT_THROW(Reflect::setProperty(dog, "nothing", 1), Thrown);

  // The second parameter says how often the text is repeated. Left out or null it takes its
  // default of 2, and surplus arguments are dropped.
  EXPECT_EQ(Reflect::callMethod(dog, "speak", Array<Value>{"a"}), Value("woof aa"));
  EXPECT_EQ(Reflect::callMethod(dog, "speak", Array<Value>{"a", nullptr, "surplus"}), Value("woof aa"));
  Value method = Reflect::field(dog, "speak");
  // Each read may build a new function value, but two for the same object and method must compare
  // equal.
  EXPECT_EQ(method, Reflect::field(dog, "speak"));
  EXPECT_EQ(method.to<Function>()("b", 1), Value("woof b"));
  EXPECT_THROW(Reflect::callMethod(dog, nullptr, nullptr), Thrown);

  const auto& names = type->memberNames();
  EXPECT_EQ(names[0], "tricks");
  EXPECT_LT(std::find(names.begin(), names.end(), "speak"), std::find(names.begin(), names.end(), "name"));
  EXPECT_TRUE(Reflect::fields(dog).contains("legs"));
  // Exactly one Animal may be alive here, the dog itself.
  EXPECT_EQ(Reflect::getProperty(Class::byName("samples.Animal"), "count"), Value(1));
  EXPECT_TRUE(type->extends(classOf<Animal>()) && !classOf<Animal>()->extends(type));
}

TEST(Enums, ByNameAndIndexAndEqualByValue) {
  Enum* shapes = Enum::byName("samples.Shape");
  ASSERT_TRUE(shapes);
  Value arguments[] = {2, 3};
  EXPECT_EQ(shapes->create("Box", arguments, 2), Value(Shape::Box(2, 3)));
  EXPECT_FALSE(Value(Shape::Box(2, 4)) == Value(Shape::Box(2, 3)));
  EXPECT_EQ(Value(Shape::Circle(1.5)).toString(), "Circle(1.5)");
  EXPECT_THROW(shapes->create("Box", nullptr, 0), Thrown);
  EXPECT_THROW(shapes->create("Egg", nullptr, 0), Thrown);
  EXPECT_THROW(Class::byName("samples.Shape")->create(nullptr, 0), Thrown) << "a value of no enum";
  // A constructor with parameters is handed out as a function that builds the value; one without,
  // as in Mood, is the value itself.
  EXPECT_EQ(shapes->constructor(1).to<Function>()(2), Value(Shape::Circle(2)));
  EXPECT_EQ(Enum::byName("samples.Mood")->constructor(2).to<Mood>(), Mood::ANGRY);
  Ref<Animal> cat = make<Animal>("Tom");
  Reflect::setProperty(cat, "mood", Mood::HAPPY);
  EXPECT_EQ(cat->mood, Mood::HAPPY);
}

TEST(Companions, AreCopiesThatScriptsMayChange) {
  Value sizes = Class::byName("samples.Sizes_HSC");
  EXPECT_EQ(Reflect::getProperty(sizes, "LARGE"), Value(10));
  // The companion keeps the field's type, so 3.7 is stored as 3, and the C++ constant stays 10.
  Reflect::setProperty(sizes, "LARGE", 3.7);
  EXPECT_EQ(Reflect::getProperty(sizes, "LARGE"), Value(3));
  EXPECT_EQ(Sizes::LARGE, 10);
  // But what functions look things up in is theirs, too.
  Reflect::setField(sizes, "byName", Map<String, int>{{"tiny", 3}});
  EXPECT_EQ(Sizes::named("tiny"), 3);
  EXPECT_EQ(Reflect::callMethod(sizes, "twice", Array<Value>{nullptr, nullptr}), Value(0));
  Value three = 3;
  EXPECT_EQ(classOf<Sizes>()->create(&three, 1).toString(), "[3,7]") << "new makes what the type stands for";
}

TEST(Lives, EndWhenNobodyHoldsThem) {
  // Garbage from earlier tests must go first, or the collection below would free it too and the
  // counts would not match.
  Heap::collect();
  size_t before = Heap::objects();
  int animals = Animal::count;
  {
    // The two hold each other through mother and children, and the bound function holds b once
    // more. Leaving the block therefore frees neither; that takes a collection.
    Ref<Animal> a = make<Animal>("a"), b = make<Animal>("b");
    a->mother = b;
    b->children.push(a);
    a->onSpeak = Function(b, &Animal::speak);
  }
  EXPECT_EQ(Animal::count, animals + 2);
  Heap::collect();
  EXPECT_EQ(Animal::count, animals);

  // Held from outside, a cycle lives, and so does what it alone reaches.
  Ref<Animal> kept = make<Animal>("kept");
  kept->mother = kept;
  kept->children.push(make<Animal>("child"));
  Heap::collect();
  EXPECT_EQ(kept->children[0]->name, "child");
  // With its link to itself cut, the object goes as soon as the last reference is dropped, without
  // a collection.
  kept->mother = kept->children[0]->mother = nullptr;
  kept = nullptr;
  EXPECT_EQ(Heap::objects(), before);

  // Dropped by its own method.
  Ref<Lasting> owner = make<Lasting>("owner");
  owner->mother = make<Lasting>("guest");
  owner->mother->holder = owner;
  // The raw pointer keeps the call from holding a reference, so the guest loses its last one while
  // its own method runs. It is still counted afterwards and goes only at the end of the frame.
  owner->mother.get()->vanish();
  EXPECT_EQ(Animal::count, animals + 2);
  Heap::endFrame();
  EXPECT_EQ(Animal::count, animals + 1);
  owner = nullptr;
  Heap::endFrame();

  Record chain = Record::make();
  // Each record holds the one before, so freeing the last sets off 300000 releases, which would
  // overflow the stack if they were nested calls.
  for (int i = 0; i < 300000; ++i) chain = Record{{"next", chain}};
  chain = nullptr;  // must not need a stack frame each
  EXPECT_EQ(Heap::objects(), before);
}

TEST(Errors, AnyValueIsCaughtAsItself) {
  try {
    throwValue(Shape::Point());
  } catch (const Thrown& thrown) {
    EXPECT_EQ(thrown.value, Value(Shape::Point()));
  }
  Ref<Animal> nobody;
  try {
    // Writing through a null reference throws a value that scripts can catch, instead of crashing.
    nobody->name = "x";
    FAIL();
  } catch (const Thrown& thrown) {
    EXPECT_EQ(thrown.value.toString(), "Null Object Reference");
  }
}

TEST(World, IsHandedOverInTurns) {
  // A plain int is enough, because both threads touch it only while they hold the world.
  int turns = 0;
  World::enter();
  std::thread other([&] {
    // This waits until the main thread first yields, since that one has entered already.
    World::Lock lock;
    for (int i = 0; i < 100; ++i) {
      ++turns;
      World::yield();
    }
  });
  while (turns < 100) World::yield();
  // The other thread may still be waiting in its last yield to get the world back, so joining
  // before leaving would never end.
  World::leave();
  other.join();
  EXPECT_EQ(turns, 100);
}

}  // namespace
