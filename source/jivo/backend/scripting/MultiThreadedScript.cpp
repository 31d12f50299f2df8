/*
 * Wraps a script and gives it a thread with an event loop, to which call() hands the functions.
 * Scripts that use this object reach its own fields and the wrapped script's variables through the
 * same hget() and hset(), which choose by the names in __variables.
 */
#include "jivo/backend/scripting/MultiThreadedScript.h"

#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/VScript.h"
#include "runtime/Reflect.h"

namespace jivo::backend::scripting {

using sys::thread::Thread;

void MultiThreadedScript::construct(const String& path, const Ref<Script>& parent) {
  script = Script::create(path);
  auto own = script.as<VScript>(), other = parent.as<VScript>();
  // The parent's variables must be set before load(), so that they are there when the script
  // loads.
  if (own && other) {
    own->interp->variables = other->interp->variables;
    own->interp->publicVariables = other->interp->publicVariables;
    own->interp->staticVariables = other->interp->staticVariables;
    own->setParent(other->interp->scriptObject);
  }
  script->load();
  // The promise keeps the event loop waiting while nothing is queued; runPromised() redeems it.
  thread = Thread::createWithEventLoop([] { Thread::current()->events->promise(); });
  __variables = Array<String>::make();
  for (const String& name : classOf<MultiThreadedScript>()->memberNames())
    if (!classOf<Object>()->member(name)) __variables.push(name);
}

Value MultiThreadedScript::hget(const String& name) {
  // Until construct() has filled __variables, every name counts as a field of this object.
  if (!__variables || __variables.contains(name)) return Reflect::getProperty(this, name);
  return script->get(name);
}

Value MultiThreadedScript::hset(const String& name, const Value& value) {
  if (!__variables || __variables.contains(name))
    Reflect::setProperty(this, name, value);
  else
    script->set(name, value);
  return value;
}

void MultiThreadedScript::call(const String& func, const Array<Value>& args) {
  thread->events->run([self = Ref(this), func, args] {
    self->callEnded = false;
    self->returnValue = self->script->call(func, args);
    self->callEnded = true;
  });
}

void MultiThreadedScript::destroy() {
  endScript(script);
  if (thread) thread->events->runPromised([] {});
}

// Ends the thread if destroy() wasn't called. The thread is idle, because a queued or running call holds a reference to
// this object.
void MultiThreadedScript::finalize() noexcept {
  if (const Ref<Thread> idle = std::exchange(thread, nullptr)) idle->events->runPromised([] {});
}

}  // namespace jivo::backend::scripting
