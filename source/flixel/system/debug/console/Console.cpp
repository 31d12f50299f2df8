/*
 * Remembers the commands typed into a debug console and evaluates a line of input against live
 * objects. execute() treats a line as a call, an assignment or a plain expression, depending on
 * its parentheses and equals sign, and passes the pieces to literal() and resolve(). literal()
 * falls back to resolve() for text that is no constant, so arguments and assigned values may be
 * member paths. The history is a list with a cursor, which rests one past the newest command after
 * each addition.
 */
#include "flixel/system/debug/console/Console.h"

#include "flixel/FlxG.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace flixel::system::debug::console {

void ConsoleHistory::addCommand(const String& command) {
  commands.remove(command);
  commands.push(command);
  if (commands.length() > MAX_LENGTH) commands.shift();
  index_ = commands.length();
}

String ConsoleHistory::getPreviousCommand() {
  // With three commands the cursor starts at 3, so the first call returns commands[2]. At the
  // oldest command it stays at 0.
  index_ = std::max(index_ - 1, 0);
  return commands.isEmpty() ? ""_s : commands[index_];
}

String ConsoleHistory::getNextCommand() {
  index_ = std::min(index_ + 1, commands.length());
  return index_ < commands.length() ? commands[index_] : ""_s;
}

void ConsoleHistory::clear() {
  commands.clear();
  index_ = 0;
}

void Interp::construct() { variables.set("FlxG", classOf<FlxG>()); }

// Walks the path from left to right. For "FlxG.camera.zoom", owner ends as the camera and last as
// "zoom". A path of one name leaves both untouched, which execute() uses to tell a variable from a
// member.
Value Interp::resolve(const String& path, Value* owner, String* last) {
  const Array<String> names = path.split(".");
  const String first = StringTools::trim(names[0]);
  Value value = variables.get(first);
  if (value.isNull()) value = Class::byName(first);
  // A single unknown name gives null instead of an exception, so that execute() can assign to a
  // variable that doesn't exist yet.
  if (value.isNull() && names.length() > 1) throwValue("Unknown name: "_s + first);
  for (int i = 1; i < names.length(); ++i) {
    const String name = StringTools::trim(names[i]);
    if (owner) *owner = value;
    if (last) *last = name;
    value = Reflect::getProperty(value, name);
  }
  return value;
}

Value Interp::literal(const String& given) {
  const String text = StringTools::trim(given);
  const std::string_view view = text.view();
  if (text == "true" || text == "false") return text == "true";
  if (text == "null") return {};
  if (view.size() >= 2 && (view[0] == '"' || view[0] == '\'') && view.back() == view[0])
    return String(view.substr(1, view.size() - 2));
  if (view.find_first_not_of("0123456789-+") == view.npos || view.starts_with("0x"))
    if (Null<int> number = Std::parseInt(text)) return *number;
  const double number = Std::parseFloat(text);
  // NaN is the only number unequal to itself, so text that doesn't parse as a number is looked up
  // as a path.
  return number == number ? Value(number) : resolve(text);
}

Value Interp::execute(const String& line) {
  const std::string_view view = line.view();
  const size_t open = view.find('('), close = view.rfind(')'), equals = view.find('=');
  Value owner;
  String name;
  if (open != view.npos && close != view.npos && close > open) {
    const Value function = resolve(view.substr(0, open), &owner, &name);
    auto arguments = Array<Value>::make();
    const String inside = view.substr(open + 1, close - open - 1);
    if (!StringTools::trim(inside).isEmpty())
      for (const String& part : inside.split(",")) arguments.push(literal(part));
    return Reflect::callMethod(owner, function, arguments);
  }
  if (equals == view.npos) return literal(line);
  // The value is evaluated before the target is touched: if this throws, nothing has been
  // assigned.
  const Value value = literal(view.substr(equals + 1));
  const String target = StringTools::trim(view.substr(0, equals));
  resolve(target, &owner, &name);
  if (name)
    Reflect::setProperty(owner, name, value);
  else
    variables.set(target, value);
  return value;
}

}  // namespace flixel::system::debug::console
