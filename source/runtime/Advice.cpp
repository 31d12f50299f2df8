#include "runtime/Advice.h"

#include <cstdio>
#include <set>

#include "runtime/CallStack.h"

void (*adviceOutput)(const String& text) = [](const String& text) { std::printf("%s\n", text.c_str()); };

std::string scriptPlace() {
  if (!CallStack::scripts) return {};
  const std::vector<CallFrame> frames = CallStack::scripts();
  return frames.empty() ? "" : frames.front().file + ":" + std::to_string(frames.front().line);
}

void advise(const String& text) {
  static std::set<std::string> given;
  constexpr size_t kMost = 1000;
  const std::string place = scriptPlace();
  if (place.empty() || given.size() >= kMost) return;
  const std::string line = place + ": " + text.str();
  if (given.insert(line).second) adviceOutput(String(line));
}

void adviseAgainst(const Value& argument) {
  advise("A number belongs there, not \""_s + argument.toString() + "\". (Colours are numbers, too: 0xFFFF0000)"_s);
}
