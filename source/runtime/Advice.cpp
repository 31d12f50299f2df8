/*
 * Builds hints about wrong values in scripts and prints each one once. The adviseAgainst functions
 * word the message, describe names the value, and advise adds the script's place, drops repeats
 * and hands the line to adviceOutput, which can be replaced.
 */
#include "runtime/Advice.h"

#include <cstdio>
#include <set>

#include "runtime/CallStack.h"
#include "runtime/Enum.h"
#include "runtime/Reflect.h"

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
  // Stops at 1000 different hints, which bounds both the stored set and the output.
  if (place.empty() || given.size() >= kMost) return;
  const std::string line = place + ": " + text.str();
  if (given.insert(line).second) adviceOutput(String(line));
}

// Objects are described by their class, not by toString(), which may return a long text or run a script.
String describe(const Value& given) {
  if (given.isNumber() || given.isBool()) return given.toString();
  if (given.to<Function>()) return "a function";
  Class* type = given.isString() ? nullptr : Reflect::classOf(given);
  return type ? "this "_s + type->name() : "\""_s + given.toString() + "\""_s;
}

void adviseAgainst(const Value& given) {
  advise("A number belongs there, not "_s + describe(given) +
         (given.isString() ? ". (Colours and keys are numbers, too: 0xFFFF0000, FlxKey.SPACE)"_s : ""_s));
}

void adviseAgainstNonNumbers(const Value& numbers) {
  ArrayObject* list = objectAs<ArrayObject>(numbers.object());
  // Does nothing if the value isn't an array. Null and bool items pass without a hint.
  for (int i = 0; list && i < list->length(); ++i)
    if (const Value& one = list->data()[i]; one.isString() || one.isObject()) return adviseAgainst(one);
}

void adviseAgainst(const Value& given, Class* wanted) {
  // Tested here as well as in advise, so that no text is built when no script runs.
  if (!scriptPlace().empty()) advise(describe(given) + " counts as nothing there: it is no "_s + wanted->name());
}

void adviseAgainst(const Value& given, Enum* wanted) {
  if (!wanted || scriptPlace().empty()) return;
  const std::string_view name = wanted->name().view();
  // A string that matches a constructor's name leads to a precise hint: for an enum a.Color with
  // RED and BLUE, "BLUE" suggests Color.BLUE. Other values get -1 and the first constructor,
  // Color.RED.
  const int index = given.isString() ? wanted->indexOf(given.toString()) : -1;
  // Without a dot in the name, rfind gives npos, and adding 1 wraps to 0, so the whole name is
  // used.
  advise(describe(given) + " counts as "_s + wanted->constructorName(0) + " there: import "_s + name + " and write "_s +
         name.substr(name.rfind('.') + 1) + "."_s + wanted->constructorName(std::max(index, 0)));
}
