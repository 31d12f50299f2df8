// Speed of the script parser, compared with Lua 5.4 and the same generated program. Lua compiles it to
// bytecode; our parser creates the syntax tree, which scripts can inspect. The first program is as long as
// the longer scripts of mods. The second is far longer: its tree doesn't fit into the CPU's caches.
#include <chrono>
#include <cstdio>
#include <lua.hpp>

#include "vscript/Parser.h"

namespace {

std::string repeated(const char* unit, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) {
    std::string number = std::to_string(i);
    for (const char* c = unit; *c; ++c)
      if (*c == '$')
        all += number;
      else
        all += *c;
  }
  return all;
}

constexpr const char* kScript = R"(
// Called on every beat of the song.
function onBeat$(beat, strength) {
  var total = 0;
  for (i in 0...beat) {
    if (i % 4 == 0 && strength > 0.5) {
      total = total + i * 2;
    } else {
      total = total - camera.zoom;
    }
  }
  var options = {ease: "quadOut", delay: 0.25, tags: [1, 2, 3]};
  sprite.scale.set(1 + total / 100, options.delay);
  game.callHooks("onBeat$", [beat, total]);
  return total;
}
)";

constexpr const char* kLua = R"(
-- Called on every beat of the song.
function onBeat$(beat, strength)
  local total = 0;
  for i = 0, beat do
    if i % 4 == 0 and strength > 0.5 then
      total = total + i * 2;
    else
      total = total - camera.zoom;
    end
  end
  local options = {ease = "quadOut", delay = 0.25, tags = {1, 2, 3}};
  sprite.scale:set(1 + total / 100, options.delay);
  game:callHooks("onBeat$", {beat, total});
  return total;
end

)";

template <class F, class G>
void report(const char* name, const std::string& source, F&& run, G&& tidyUp) {
  double lines = static_cast<double>(std::count(source.begin(), source.end(), '\n'));
  double best = 1e9;
  for (size_t done = 0; done < 40'000'000; done += source.size()) {
    auto start = std::chrono::steady_clock::now();
    run();
    std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    best = std::min(best, time.count());
    tidyUp();
  }
  std::printf("%-10s %6.2f million lines/s  %6.1f MB/s\n", name, lines / best / 1e6,
              static_cast<double>(source.size()) / best / 1e6);
}

}  // namespace

int main() {
  World::Lock lock;
  lua_State* state = luaL_newstate();
  for (int functions : {100, 10000}) {
    std::string script = repeated(kScript, functions), lua = repeated(kLua, functions);
    std::printf("%zu KB\n", script.size() / 1000);
    Ref<vscript::Expr> tree;
    auto parser = make<vscript::Parser>();
    String source = script;
    report("scripts", script, [&] { tree = parser->parseString(source); }, [&] { tree = nullptr; });
    report(
        "Lua", lua,
        [&] {
          if (luaL_loadbuffer(state, lua.data(), lua.size(), "bench")) std::puts(lua_tostring(state, -1));
        },
        [&] { lua_settop(state, 0); });
  }
  lua_close(state);
}
