// Classes for the tests of the object model; the generator describes them like the engine's.
#pragma once

#include "runtime/runtime.h"

namespace samples {

enum class Mood { CALM, HAPPY, ANGRY };

// An enum whose values carry data: the first argument of value is the constructor's index, and its
// parameters follow.
class Shape : public EnumValue {
 public:
  static Ref<Shape> Point() { return value<Shape>(0); }
  static Ref<Shape> Circle(double radius) { return value<Shape>(1, radius); }
  static Ref<Shape> Box(int width, int height) { return value<Shape>(2, width, height); }
};

// Constructing one gives a plain array, not an object of this type: with one argument, 3 becomes
// [3, 7].
struct Sizes : Abstract {
  static Array<int> construct(int first, int second = 7) { return {first, second}; }
  static constexpr int SMALL = 1;
  static constexpr int LARGE = 10;
  static inline Map<String, int> byName{{"small", SMALL}};
  static int named(const String& name) { return byName.get(name); }
  static int twice(int size, int extra = 0) { return size * 2 + extra; }
};

class Animal : public Object {
 public:
  using Self = Animal;
  String name;
  Null<double> weight;
  Mood mood = Mood::CALM;
  Ref<Animal> mother;
  Array<Ref<Animal>> children = Array<Ref<Animal>>::make();
  Function onSpeak;
  PROPERTY(double, energy) = 1;
  PROPERTY_READER(int, legs);
  int _hidden = 7;
  // Goes up in construct but down in the destructor, so every object has to pass through
  // Animal::construct or the count goes wrong.
  static inline int count = 0;

  void construct(const String& name, int legs = 4) {
    this->name = name;
    legs_ = legs;
    energy = 5;  // through the setter, the subclass's if there is one
    ++count;
  }
  // Writes to energy.value, as assigning to energy itself would call this setter again.
  virtual double set_energy(double value) { return energy.value = value < 0 ? 0 : value; }
  virtual int get_legs() { return legs_; }
  virtual String speak(const String& text, int times = 2) {
    String all = ""_s;
    for (int i = 0; i < times; ++i) all += text;
    return all + ending();
  }
  virtual String greet(Animal* other) { return "hello "_s + other->name; }
  // This may drop the last reference to the animal itself, so nothing may touch its fields
  // afterwards. The holder has to be set.
  void vanish() { holder->mother = nullptr; }
  // A plain pointer, which doesn't keep the holder alive.
  Animal* holder = nullptr;

 protected:
  ~Animal() override { --count; }
  virtual String ending() { return ""_s; }

 private:
  int legs_ = 4;
};

class Dog : public Animal {
 public:
  int tricks = 0;
  // The 5 from construct comes through here too, so a new Dog starts with 10.
  double set_energy(double value) override { return Animal::set_energy(value * 2); }
  String speak(const String& text, int times = 2) override { return "woof "_s + Animal::speak(text, times); }
};

class Lasting : public Animal {
 public:
  void construct(const String& name) {
    freeAfterFrame();
    Animal::construct(name);
  }
};

}  // namespace samples
