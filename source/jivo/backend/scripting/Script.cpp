/*
 * Chooses the kind of script for a path, prepares it, and runs its code so that errors reach the
 * right place. create() and fromString() build the object, construct() lets onCreate() read the
 * file and then sets the variables, and load() and call() run code through contained(). They share
 * the thread's running script: if it is null when a call begins, the engine is the caller and
 * errors are logged, otherwise they pass to the calling script.
 */
#include "jivo/backend/scripting/Script.h"

#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "jivo/backend/system/Logs.h"
#include "openfl/utils/Assets.h"

namespace jivo::backend::scripting {
namespace {

using openfl::utils::Assets;
using system::ConsoleColor;
using system::Level;
using system::Logs;

// One per thread, so a script that runs on another thread doesn't make calls on this one look
// nested.
thread_local Ref<Script> running;

// Sets the running script, and restores the previous one at the end of the scope, even after an error.
class RunningScript {
 public:
  explicit RunningScript(Script* script) : outer_(running) { running = script; }
  ~RunningScript() { running = std::move(outer_); }
  RunningScript(const RunningScript&) = delete;
  // True if the engine called the script, false if another script did.
  bool isFirst() const { return !outer_; }

 private:
  Ref<Script> outer_;
};

template <class Run>
void contained(Script* script, const RunningScript& current, Run run) {
  // In a nested call the error must leave this function, so that the calling script can catch it
  // or fail itself; the outermost call logs it.
  if (!current.isFirst()) return run();
  try {
    run();
  } catch (...) {
    script->error(": "_s + currentErrorText());
  }
}

// Returns the event that a callback gets as its only argument; null for other callbacks.
Ref<events::CancellableEvent> eventAmong(const Array<Value>& parameters) {
  // Only a list of exactly one element can carry an event: with (event, 1) the result is null.
  Object* first = parameters && parameters.length() == 1 ? Value(parameters[0]).object() : nullptr;
  return first && first->kind() == Kind::Instance ? dynamic_cast<events::CancellableEvent*>(first) : nullptr;
}

bool isSource(const String& extension) {
  return extension == "hx" || extension == "vscript" || extension == "hsc" || extension == "hxs";
}

String extensionOf(const String& path) { return String(assets::AssetPathParts(path.view()).extension).toLowerCase(); }

Ref<Script> withoutSource(const String& path) {
  if (extensionOf(path) == "lua")
    Logs::trace("Lua is not supported in this engine. Use VScript instead.", Level::ERROR);
  return make<DummyScript>(path);
}

}  // namespace

Ref<Script> Script::get_curScript() { return running; }
Ref<Script> Script::set_curScript(const Ref<Script>& value) { return running = value; }

Ref<Script> Script::create(const String& path) {
  if (!Assets::exists(path)) return make<DummyScript>(path);
  String extension = extensionOf(path);
  if (isSource(extension)) return make<VScript>(path);
  if (extension != "pack") return withoutSource(path);
  String text = textOf(path);
  if (!text) return make<DummyScript>(path);
  Array<String> pieces = text.split("________PACKSEP________");
  // The path comes before the separator and the code after it, so the path inside the pack, not
  // that of the .pack file, decides the kind of script.
  return fromString(pieces[1], pieces[0]);
}

String Script::textOf(const String& rawPath) {
  try {
    if (Assets::exists(rawPath)) return Assets::getText(rawPath);
  } catch (...) {
    Logs::trace("Error while reading "_s + assets::Paths::getFilenameFromLibFile(rawPath) + ": "_s + currentErrorText(),
                Level::ERROR);
  }
  return nullptr;
}

Ref<Script> Script::fromString(const String& code, const String& path) {
  Ref<Script> script = isSource(extensionOf(path)) ? Ref<Script>(make<VScript>(path)) : withoutSource(path);
  return script->loadFromString(code);
}

void Script::construct(const String& given) {
  FlxBasic::construct();
  rawPath = given;
  path = assets::Paths::getFilenameFromLibFile(given);
  assets::AssetPathParts parts(path.view());
  extension = parts.extension;
  // Without a slash, find_last_of() returns npos, and npos + 1 is 0, so the whole path is the
  // name; "data/global.hx" gives "global.hx".
  fileName = path.view().substr(path.view().find_last_of("/\\") + 1);
  // Set before the file is parsed: syntax errors must name the mod, because each mod may have a global.hx.
  if (String mod = assets::Paths::getLibFromLibFile(given); !mod.isEmpty())
    remappedNames.set(fileName, mod + ":"_s + fileName);
  // Must come before the variables are set: VScript creates its interpreter in onCreate().
  onCreate(path);
  for (const auto& [name, value] : getDefaultVariables(this)) set(name, value);
  set("disableScript", Function(this, &Script::disable));
  set("__script__", this);
}

void Script::load() {
  if (didLoad) return;
  RunningScript current(this);
  contained(this, current, [this] {
    onLoad();
    // Stays false while the top level runs, and if it throws: importScript() detects circular
    // imports by this.
    didLoad = true;
  });
}

Value Script::call(const String& func, const Array<Value>& parameters) {
  static const Array<Value> none = Array<Value>::make();
  RunningScript current(this);
  events::Delivery delivery(eventAmong(parameters));
  Value result;
  // If the engine is the caller and the function throws, the result stays null.
  contained(this, current, [&] { result = onCall(func, parameters ? parameters : none); });
  return result;
}

void Script::callIsolated(const String& func, const Array<Value>& parameters) {
  // Hides the running script, so that call() finds no outer script and logs errors.
  const RunningScript nobody(nullptr);
  call(func, parameters);
}

void Script::trace(const Value& value) {
  Logs::traceColored(
      {Logs::logText(displayName(fileName) + ": "_s, ConsoleColor::GREEN), Logs::logText(value.toString())},
      Level::TRACE);
}

void Script::error(const String& text, const Value&) {
  Logs::traceColored({Logs::logText(displayName(fileName), ConsoleColor::RED), Logs::logText(text)}, Level::ERROR);
}

String Script::toString() {
  return "(path: "_s + path + " | active: "_s + Value(static_cast<bool>(active)).toString() +
         (didLoad ? ")"_s : " | loaded: false)"_s);
}

}  // namespace jivo::backend::scripting
