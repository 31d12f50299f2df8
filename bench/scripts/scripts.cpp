// Overhead of a mod's scripts: time and memory to load an empty one, and the time to call a function.
#include <chrono>
#include <cstdio>
#include <fstream>

#include "flixel/FlxGame.h"
#include "jivo/backend/scripting/Script.h"
#include "lime/utils/Assets.h"

using jivo::backend::scripting::Script;

namespace {

// The first two numbers in statm are the total and the resident size in pages. A page is taken as
// 4 KB, so 250 pages give 1000.
double residentKilobytes() {
  double all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * 4;
}

// Wall time of a single run, so callers repeat the work inside it and divide.
template <class Work>
double milliseconds(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

Ref<Script> load(const char* code) {
  Ref<Script> script = Script::fromString(code, "bench.hx");
  script->load();
  return script;
}

}  // namespace

int main() {
  lime::utils::Assets::start();
  Ref<flixel::FlxGame> game = make<flixel::FlxGame>(1280, 720);
  game->_requestedState = make<flixel::FlxState>();
  game->update();
  load("");  // creates what all scripts share

  constexpr int kScripts = 1000, kCalls = 10000;
  // Keeps every script alive until the memory is read again, since dropped scripts could be
  // missing from the figure.
  std::vector<Ref<Script>> scripts;
  const double before = residentKilobytes();
  const double loading = milliseconds([&] {
    for (int i = 0; i < kScripts; ++i) scripts.push_back(load(""));
  });
  // 50 ms for 1,000 scripts is 50 µs each.
  std::printf("loading an empty script   %6.1f µs, %.1f KB\n", loading * 1e3 / kScripts,
              (residentKilobytes() - before) / kScripts);
  Ref<Script> script = load("var beats = 0; function onBeat(beat) beats += 1;");
  // Built once, so the calls don't include creating the array.
  const Array<Value> arguments{5};
  // Each call passes the function's name, so finding it is part of the measured cost.
  const double calling = milliseconds([&] {
    for (int i = 0; i < kCalls; ++i) script->call("onBeat", arguments);
  });
  std::printf("calling a function        %6.2f µs\n", calling * 1e3 / kCalls);
}
