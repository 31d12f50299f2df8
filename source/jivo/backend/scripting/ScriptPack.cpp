/*
 * Passes calls, events and variables on to a list of scripts, in the order of the list. Calls and
 * events go through callIsolated(), so an error in one script is logged and the next script still
 * runs. add(), insert() and importScript() lead to join(), which gives a script the pack's parent
 * and variables. Scripts can grow the list while it is being walked; the two thread-local
 * variables let importScript() recognize reloads and circular imports.
 */
#include "jivo/backend/scripting/ScriptPack.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/VScript.h"
#include "runtime/Reflect.h"
#include "vscript/ScopedValue.h"

namespace jivo::backend::scripting {
namespace {

thread_local const ScriptPack* reloading = nullptr;
// Scripts that are importing another script, the outermost first. Used to detect circular imports.
thread_local std::vector<Ref<Script>> importers;

}  // namespace

void ScriptPack::construct(const String& name) {
  additionalDefaultVariables.set("importScript", Function(this, &ScriptPack::importScript));
  // The pack is still empty here, so the default variables that Script::construct() sets reach no
  // script; each script sets its own.
  Script::construct(name);
}

void ScriptPack::load() {
  // Scripts imported meanwhile are visited too, but load() returns at once for those already
  // loaded.
  each([](const Ref<Script>& script) { script->load(); });
}

void ScriptPack::reload() {
  vscript::ScopedValue now(reloading, this);
  for (const Ref<Script>& script : scripts.copy()) script->reload();  // a copy: newly imported scripts need no reload
}

Value ScriptPack::call(const String& func, const Array<Value>& parameters) {
  each([&](const Ref<Script>& script) {
    if (script->active) script->callIsolated(func, parameters);
  });
  return {};
}

Ref<events::CancellableEvent> ScriptPack::event(const String& func, const Ref<events::CancellableEvent>& event) {
  OneArgument arguments(event);
  for (int i = 0; i < scripts.length(); ++i) {
    Ref<Script> script = scripts[i];
    if (!script || script == this || !script->active) continue;
    script->callIsolated(func, arguments);
    // A cancelled event still goes to the remaining scripts if __continueCalls is set.
    if (event->cancelled && !event->__continueCalls) break;
  }
  return event;
}

bool ScriptPack::hasFunction(const String& func) {
  bool found = false;
  each([&](const Ref<Script>& script) { found |= script->active && script->get(func).to<Function>(); });
  return found;
}

bool ScriptPack::mentions(const String& word) {
  bool found = false;
  each([&](const Ref<Script>& script) {
    const auto text = script.as<VScript>();
    // The quotes are part of the search: the word dad is found in 'dad' but not in "dad2".
    for (const char* quote : {"\"", "'"}) found |= text && text->code && text->code.indexOf(quote + word + quote) >= 0;
  });
  return found;
}

Value ScriptPack::get(const String& name) {
  for (const Ref<Script>& script : scripts) {
    Value value = script->get(name);
    // A variable that exists but is null doesn't end the search.
    if (!value.isNull()) return value;
  }
  return {};
}

void ScriptPack::set(const String& name, const Value& value) {
  each([&](const Ref<Script>& script) { script->set(name, value); });
}

void ScriptPack::setParent(const Value& owner) {
  // Kept for scripts that join later: see __configureNewScript().
  parent = owner;
  each([&](const Ref<Script>& script) { script->setParent(owner); });
}

void ScriptPack::destroy() {
  Script::destroy();
  each([](const Ref<Script>& script) { script->destroy(); });
}

Ref<Script> ScriptPack::getByPath(const String& path) {
  for (const Ref<Script>& script : scripts)
    if (script->path == path) return script;
  return nullptr;
}

Ref<Script> ScriptPack::getByName(const String& name) {
  for (const Ref<Script>& script : scripts)
    if (script->fileName == name) return script;
  return nullptr;
}

Ref<Script> ScriptPack::importScript(const String& path) {
  const String file = assets::Paths::script(path), known = assets::Paths::getFilenameFromLibFile(file);
  // During a reload, scripts import the same files again: return the existing scripts.
  if (Ref<Script> before = reloading == this ? getByPath(known) : nullptr) return before;
  // Restores the list on return or error, which removes the entry pushed below.
  vscript::ScopedValue outer(importers);
  importers.push_back(Script::curScript);
  // If a.hx imports b.hx at its top level and b.hx imports a.hx, the list is a, b, and a isn't
  // loaded yet: that is an error. An importer that has finished loading, and imports from a
  // callback, doesn't count.
  for (const Ref<Script>& importer : importers)
    if (importer && importer->path == known && !importer->didLoad)
      throwValue("Script at "_s + path + " can't be imported by what it imports."_s);
  Ref<Script> script = Script::create(file);
  if (script.as<DummyScript>()) throwValue("Script at "_s + path + " does not exist."_s);
  add(script);
  script->load();
  return script;
}

void ScriptPack::add(const Ref<Script>& script) { join(scripts.length(), script); }
void ScriptPack::insert(int position, const Ref<Script>& script) { join(position, script); }

void ScriptPack::join(int position, const Ref<Script>& script) {
  if (!script || script == this) throwError("A pack can only hold other scripts");
  scripts.insert(position, script);
  __configureNewScript(script);
}

void ScriptPack::__configureNewScript(const Ref<Script>& script) {
  if (!parent.isNull()) script->setParent(parent);
  script->setPublicMap(publicVariables);
  // These replace default variables of the same name, which construct() has already set.
  for (const auto& [name, value] : additionalDefaultVariables) script->set(name, value);
}

String ScriptPack::toString() {
  Class* type = Reflect::classOf(parent);
  std::string_view name = type ? type->name().view() : "null";
  // Without a dot, rfind() returns npos and the name stays whole. Three scripts and a parent of
  // class jivo.game.PlayState give "(parent: PlayState | total: 3)".
  return "(parent: "_s + name.substr(name.rfind('.') + 1) + " | total: "_s + Value(scripts.length()).toString() + ")"_s;
}

}  // namespace jivo::backend::scripting
