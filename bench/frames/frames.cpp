// How long the garbage collector pauses each frame of a song, with 300,000 live objects, notes that are created and
// dropped, and a mod that creates cyclic garbage in every frame.
#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>
#include <random>

#include "runtime/Reflect.h"

namespace {

constexpr int kFrames = 3000, kLive = 300000;

struct Case {
  const char* name;
  int cycles;    // created in each frame
  int age = 0;   // frames until a cycle is dropped
  int ring = 0;  // objects in one large cycle, which is replaced every 300 frames
};
constexpr Case kCases[] = {
    {"100 cycles a frame", 100},
    {"... dropped after 60 frames", 100, 60},
    {"2,000 cycles a frame", 2000},
    {"a cycle of 10,000 objects", 100, 0, 10000},
};

double now() {  // CPU time of this thread in milliseconds, without other load on the machine
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

// The song's notes: chains that are linked in both directions, and shuffled, so that they are scattered in memory.
class Song {
 public:
  Song() {
    while (Heap::objects() < kLive) addChain(waiting_.length());
    auto* first = reinterpret_cast<std::array<Value, kChain>*>(waiting_.object()->data());
    std::shuffle(first, first + waiting_.length() / kChain, random_);
  }

  void frame() {
    for (int i = 0; i < kChain; ++i) shown_.push(waiting_.pop());
    while (shown_.length() > 50 * kChain) shown_.shift();
    addChain(static_cast<int>(random_() % (waiting_.length() / kChain)) * kChain);
  }

 private:
  static constexpr int kChain = 12;
  void addChain(int index) {
    Record previous;
    for (int i = 0; i < kChain; ++i) {
      Record note{{"time", i}, {"children", Array<Value>::make()}, {"place", Record{{"x", i}, {"y", 0.5}}}};
      if (previous) {
        previous.set("next", note);
        note.set("previous", previous);
      }
      waiting_.insert(index, previous = note);
    }
  }
  std::mt19937 random_{1};
  Array<Record> waiting_ = Array<Record>::make(), shown_ = Array<Record>::make();
};

Record makeRing(int length) {
  Record first = Record::make(), last = first;
  for (int i = 1; i < length; ++i) {
    Record next{{"previous", last}};
    last.set("next", next);
    last = next;
  }
  first.set("previous", last);
  last.set("next", first);
  return first;
}

void measure(const Case& what) {
  Song song;
  Heap::collect();
  std::vector<Record> aging(std::max(1, what.cycles * what.age));
  Record web;
  std::vector<double> waits;
  size_t least = SIZE_MAX, most = 0;
  for (int frame = 0; frame < kFrames; ++frame) {
    song.frame();
    for (int i = 0; i < what.cycles; ++i) {
      Record ring = makeRing(2);
      if (what.age) aging[(frame % what.age) * what.cycles + i] = ring;
    }
    if (what.ring && frame % 300 == 0) web = makeRing(what.ring);
    Heap::endFrame();
    const double start = now();
    Heap::step(0.8);
    waits.push_back(now() - start);
    least = std::min(least, Heap::bytes());
    most = std::max(most, Heap::bytes());
  }
  std::sort(waits.begin(), waits.end());
  std::printf("%-28s %6.2f ms %6.2f ms %7.3f ms %5zu to %zu MB\n", what.name, waits.back(), waits[kFrames * 999 / 1000],
              waits[kFrames / 2], least >> 20, most >> 20);
}

}  // namespace

int main() {
  World::Lock lock;
  std::printf("%-28s %9s %9s %10s %12s\n", "garbage collector pauses", "longest", "99.9 %", "median", "memory");
  for (const Case& what : kCases) {
    measure(what);
    Heap::collect();
  }
}
