#include "jivo/backend/scripting/VScript.h"

#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/system/Logs.h"
#include "openfl/utils/Assets.h"
#include "runtime/Advice.h"
#include "runtime/StringTools.h"

namespace jivo::backend::scripting {
namespace {

using openfl::utils::Assets;
using system::ConsoleColor;
using system::Level;
using system::Logs;

// Whether the script declares a variable of this name outside of functions.
bool declares(const Ref<vscript::Expr>& text, const String& name) {
  using enum vscript::ExprDef::Kind;
  if (!text) return false;
  if (text->e->kind() == EVar) return text->e->get<String>(0) == name;
  bool found = false;
  if (text->e->kind() == EBlock)
    for (const Ref<vscript::Expr>& part : text->e->exprs(0)) found = found || declares(part, name);
  return found;
}

// Names of the classes that a file declares.
Array<String> classesIn(const Ref<vscript::Expr>& file) {
  using enum vscript::ExprDef::Kind;
  auto names = Array<String>::make();
  for (const Ref<vscript::Expr>& part : file->e->kind() == EBlock ? file->e->exprs(0) : Array<Ref<vscript::Expr>>{file})
    if (part->e->kind() == EClass) names.push(part->e->get<String>(0));
  return names;
}

bool isBlank(const String& text) { return !text || StringTools::trim(text).isEmpty(); }

}  // namespace

Ref<vscript::Parser> VScript::initParser() {
  Ref<vscript::Parser> parser = make<vscript::Parser>();
  parser->allowTypes = parser->allowMetadata = parser->allowJSON = true;
  parser->preprocesorValues = getDefaultPreprocessors();
  return parser;
}

void VScript::onCreate(const String& path) {
  interp = make<vscript::Interp>();
  if (String text = textOf(rawPath)) code = text;
  parser = initParser();
  __importedPaths = {path};
  interp->errorHandler = Function(this, &VScript::_errorHandler);
  interp->importFailedCallback = Function(this, &VScript::importFailedCallback);
  interp->staticVariables = staticVariables;
  interp->allowPublicVariables = interp->allowStaticVariables = true;
  interp->variables.set("trace", variadic(Function(this, &VScript::traceAll)));
  GlobalScript::call("onScriptCreated", {this, "vscript"});
  loadFromString(code);
}

Ref<vscript::Expr> VScript::parse(const String& text, const String& origin) {
  if (isBlank(text)) return nullptr;
  try {
    parser->line = 1;  // the parser doesn't reset it
    return parser->parseString(text, origin);
  } catch (...) {
    Value error = currentErrorValue();
    auto known = error.to<Ref<vscript::Error>>();
    _errorHandler(known ? known
                        : make<vscript::Error>(vscript::ErrorDef::ECustom(error.toString()), 0, 0, fileName, 0));
    return nullptr;
  }
}

Ref<Script> VScript::loadFromString(const String& text) {
  const Ref<vscript::Expr> parsed = parse(text, fileName);
  if (parsed || isBlank(text)) expr = parsed;  // after a syntax error, the previous version is kept
  return this;
}

void VScript::onLoad() {
  if (!expr) return;
  interp->execute(expr);
  call("new");
}

Value VScript::onCall(const String& func, const Array<Value>& parameters) {
  if (!interp) return {};
  Function function = interp->variables.get(func).to<Function>();
  return function ? function.call(parameters.object()->data(), parameters.length()) : Value();
}

void VScript::trace(const Value& value) {
  Record place = traceOrigin_ ? traceOrigin_ : interp->posInfos();
  String file = place["lineNumber"].toInt() ? place["fileName"].toString() : fileName;
  Logs::traceColored({Logs::logText(file + ":"_s + place["lineNumber"].toString() + ": "_s, ConsoleColor::GREEN),
                      Logs::logText(value.toString())},
                     Level::TRACE);
}

void VScript::traceAll(const Array<Value>& values) {
  String text = values.isEmpty() ? "null"_s : values.join(", ");
  // The caller may be an imported class, or a threaded script that shares the variables: log the caller's file and
  // line.
  vscript::Interp* running = vscript::Machine::mine().running();
  if (running) traceOrigin_ = running->posInfos();
  trace(text);
  traceOrigin_ = nullptr;
}

void VScript::_errorHandler(const Ref<vscript::Error>& error) {
  ++errors;
  String prefix = displayName(error->origin) + ":"_s + Value(error->line).toString() + ": "_s;
  String text = error->toString();
  // Each function that the error has passed through has prepended file and line: keep only one copy.
  const std::string place = error->origin.str() + ":" + std::to_string(error->line) + ": ";
  while (text.view().starts_with(place + place)) text = text.view().substr(place.size());
  if (text.view().starts_with(prefix.view())) text = text.view().substr(prefix.view().size());
  if (!Logs::passRateLimit(text, Level::ERROR, prefix)) return;
  Logs::traceColored({Logs::logText(prefix, ConsoleColor::GREEN), Logs::logText(text, ConsoleColor::RED)},
                     Level::ERROR);
}

bool VScript::importFailedCallback(const Array<String>& path) {
  String name = path.join("/");
  for (const char* extension : {".hx", ".vscript", ".hsc", ".hxs"}) {
    String file = "assets/source/"_s + name + extension;
    if (__importedPaths.contains(file)) return true;
    if (!Assets::exists(file)) continue;
    if (Ref<vscript::Expr> parsed = parse(Assets::getText(file), name + extension)) {
      __importedPaths.push(file);  // added before the file runs: if it imports itself, it must not run again
      interp->exprReturn(parsed);
      const Array<String> classes = classesIn(parsed);
      if (!classes.isEmpty() && !classes.contains(path.last()))
        advise("source/"_s + name + extension + " declares no class "_s + path.last() + ", only "_s +
               classes.join(", "));
    }
    return true;
  }
  return false;
}

void VScript::reload() {
  Ref<vscript::Interp> old = interp;
  const Ref<vscript::Expr> before = expr;
  Map<String, Value> presets = getDefaultVariables(this), shared = old->publicVariables.copy();
  auto isOfText = [&](const Value& value) {
    auto* function = dynamic_cast<vscript::ScriptFunction*>(value.object());
    return function && function->interp.get() == old;
  };

  onCreate(path);
  interp->publicVariables = old->publicVariables;
  interp->scriptObject = old->scriptObject;
  // The old and the new version share the map of script classes. Timers, listeners and objects of the old version still
  // exist (the current screen may be one of them), and must create objects of the new classes.
  interp->customClasses = old->customClasses;
  interp->customClasses.clear();
  // Variables set by the engine or a ScriptPack must exist before the new version runs.
  for (const auto& [name, value] : presets) set(name, value);
  for (const auto& [name, value] : old->variables)
    if (!presets.exists(name) && !isOfText(value)) set(name, value);
  didLoad = false;
  load();
  auto isOwn = [&](const String& name) {
    return !presets.exists(name) || (declares(before, name) && declares(expr, name));
  };
  auto keep = [&](const Map<String, Value>& from, Map<String, Value> to) {
    for (const auto& [name, value] : from)
      if (isOwn(name) && !value.to<Function>()) to.set(name, value);
  };
  keep(old->variables, interp->variables);
  keep(shared, interp->publicVariables);
}

}  // namespace jivo::backend::scripting
