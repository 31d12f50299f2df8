// Runs the same programs in our script language and in Lua 5.4, and compares the times. Run it in the
// project's folder. Arguments are the names of the programs to run; without any, it runs all.
#include <lua.hpp>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "vscript/Interp.h"
#include "vscript/Parser.h"

namespace {

using Clock = std::chrono::steady_clock;

// Returns an empty string if the file can't be opened.
std::string read(const std::filesystem::path& path) {
  std::ifstream file(path);
  std::stringstream text;
  text << file.rdbuf();
  return text.str();
}

// Takes the fastest of seven runs, in milliseconds, because other load on the machine can only
// make a run slower.
template <class F>
double best(F run) {
  double best = 1e18;
  for (int i = 0; i < 7; ++i) {
    auto start = Clock::now();
    run();
    best = std::min(best, std::chrono::duration<double, std::milli>(Clock::now() - start).count());
  }
  return best;
}

// Parsing and the script's top level run once, outside the measurement; only calls of its function
// "run" are timed. The value of the last call goes to `result`, so that main() can compare both
// languages.
double ours(const std::filesystem::path& path, double& result) {
  auto parser = make<vscript::Parser>();
  auto interp = make<vscript::Interp>();
  interp->variables.set("Math", Class::byName("Math"));
  parser->allowTypes = true;
  interp->errorHandler = [](const Ref<vscript::Error>& error) { std::printf("%s\n", error->toString().c_str()); };
  interp->execute(parser->parseString(String(read(path)), String(path.filename().string())));
  Function run = interp->variables.get("run").to<Function>();
  double time = best([&] { result = run().toFloat(); });
  interp->resetVariables();
  return time;
}

double lua(const std::filesystem::path& path, double& result) {
  lua_State* state = luaL_newstate();
  luaL_openlibs(state);
  // Running the file defines the global function "run", which is then fetched anew for each call.
  if (luaL_dostring(state, read(path).c_str())) std::printf("%s\n", lua_tostring(state, -1));
  double time = best([&] {
    lua_getglobal(state, "run");
    lua_call(state, 0, 1);
    result = lua_tonumber(state, -1);
    // lua_call leaves one result on the stack. Without this pop, the stack would grow with each
    // run.
    lua_pop(state, 1);
  });
  lua_close(state);
  return time;
}

}  // namespace

int main(int count, char** names) {
  World::Lock lock;
  std::filesystem::path folder = "bench/vscript/programs";
  std::vector<std::string> programs(names + 1, names + count);
  if (programs.empty())
    for (const auto& file : std::filesystem::directory_iterator(folder))
      if (file.path().extension() == ".hx") programs.push_back(file.path().stem().string());
  // A folder is listed in no fixed order. Names from the command line are sorted too.
  std::sort(programs.begin(), programs.end());
  std::printf("%-10s %10s %10s %8s\n", "", "ours", "Lua", "ratio");
  for (const std::string& name : programs) {
    double one = 0, other = 0;
    double mine = ours(folder / (name + ".hx"), one), theirs = lua(folder / (name + ".lua"), other);
    // A ratio above 1 means that Lua is faster: 30 ms against 20 ms gives 1.50. The results must
    // be exactly equal, or the line says that they differ, since the times would then not compare
    // the same work.
    std::printf("%-10s %7.2f ms %7.2f ms %7.2f%s\n", name.c_str(), mine, theirs, mine / theirs,
                one == other ? "" : "  different results");
  }
}
