// Costs of the object model: access to members by name, and a full garbage collection with 300,000 live objects.
#include <chrono>
#include <cstdio>

#include "runtime/Reflect.h"

namespace {

using Clock = std::chrono::steady_clock;

// The time of a whole loop is divided by its rounds, because a single call is too short for the
// clock: 5 ms for 1,000,000 rounds are 5 ns. The smallest of seven attempts counts.
template <class F>
double nanoseconds(int rounds, F&& run) {
  double best = 1e18;
  for (int attempt = 0; attempt < 7; ++attempt) {
    auto start = Clock::now();
    for (int i = 0; i < rounds; ++i) run(i);
    std::chrono::duration<double, std::nano> time = Clock::now() - start;
    best = std::min(best, time.count() / rounds);
  }
  return best;
}

}  // namespace

int main() {
  World::Lock lock;
  Ref<ArrayObject> array = make<ArrayObject>();
  array->push(1);
  Value object = array;
  // Both members are looked up once, outside the timed loops, so the difference between the
  // "cached" and "looked up" rows is the cost of finding the name.
  const Member* length = Reflect::member(object, "length"_s);
  const Member* indexOf = Reflect::member(object, "indexOf"_s);
  Value argument = 1;
  // Writes to a volatile can't be optimized away, which keeps the results of the calls in use.
  volatile int sink = 0;
  std::printf("member look-up by name    %6.1f ns\n",
              nanoseconds(1000000, [&](int) { sink = Reflect::member(object, "length"_s) != nullptr; }));
  std::printf("read, name looked up      %6.1f ns\n",
              nanoseconds(1000000, [&](int) { sink = Reflect::getProperty(object, "length"_s).toInt(); }));
  std::printf("read, member cached       %6.1f ns\n",
              nanoseconds(1000000, [&](int) { sink = length->get(object).toInt(); }));
  std::printf("call, name looked up      %6.1f ns\n",
              nanoseconds(1000000, [&](int) { sink = Reflect::invoke(object, "indexOf"_s, &argument, 1).toInt(); }));
  std::printf("call, member cached       %6.1f ns\n",
              nanoseconds(1000000, [&](int) { sink = indexOf->call(object, &argument, 1).toInt(); }));

  // As in a busy song: an array of notes that are linked in both directions.
  Array<Record> notes = Array<Record>::make();
  Record previous;
  while (Heap::objects() < 300000) {
    Record note{{"time", 1.5}, {"previous", previous}, {"children", Array<Value>::make()}};
    if (previous) previous.set("next", note);
    notes.push(note);
    previous = note;
  }
  // This still refers to the last note, and through the links to the whole chain. Without the
  // reset, the notes would stay reachable after clear().
  previous = nullptr;
  std::printf("collection, %zu live  %6.1f ms\n", Heap::objects(), nanoseconds(1, [&](int) { Heap::collect(); }) / 1e6);
  // Emptied before the clock starts, so only the collection is timed. It runs once, because the
  // same garbage can't be freed twice.
  notes.clear();
  auto start = Clock::now();
  int freed = Heap::collect();
  std::chrono::duration<double, std::milli> time = Clock::now() - start;
  std::printf("freeing %d of them    %6.1f ms\n", freed, time.count());
}
