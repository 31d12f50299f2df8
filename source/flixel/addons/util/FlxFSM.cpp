/*
 * Runs state machines whose states are objects with optional methods, looked up by name. In each
 * update a machine asks its transition table for the next state and assigns it; the setter calls
 * exit and enter if the state differs, and then the current state gets its update call. A stack
 * updates its machines from the top down until one of them locks it.
 */
#include "flixel/addons/util/FlxFSM.h"

#include "runtime/Reflect.h"

namespace flixel::addons::util {

void FlxFSMTransitionTable::trace(Tracer& tracer) {
  for (const Transition& transition : transitions_) {
    tracer(transition.from);
    tracer(transition.to);
    tracer(transition.condition);
  }
  tracer(start_);
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::add(const Value& from, const Value& to, const Function& condition) {
  transitions_.push_back({from, to, condition});
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::start(const Value& with) {
  start_ = with;
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::remove(const Value& from, const Value& to) {
  std::erase_if(transitions_, [&](const Transition& transition) {
    return (from.isNull() || transition.from == from) && (to.isNull() || transition.to == to);
  });
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::replace(const Value& target, const Value& replacement) {
  for (Transition& transition : transitions_)
    for (Value* end : {&transition.from, &transition.to})
      if (*end == target) *end = replacement;
  if (start_ == target) start_ = replacement;
  return this;
}

bool FlxFSMTransitionTable::hasTransition(const Value& from, const Value& to) {
  return std::any_of(transitions_.begin(), transitions_.end(),
                     [&](const Transition& transition) { return transition.from == from && transition.to == to; });
}

// Without a present state, the start state is returned and no condition is tested. Otherwise the
// order of adding decides which transition wins. One that leads to the present state is skipped
// before its condition is called.
Value FlxFSMTransitionTable::poll(const Value& present, const Value& owner) {
  if (present.isNull()) return start_;
  for (size_t i = 0; i < transitions_.size(); ++i) {  // a condition may add transitions, which invalidates iterators
    // Copied, because a reference into the vector would dangle if the condition adds a transition.
    const Transition transition = transitions_[i];
    if ((transition.from.isNull() || transition.from == present) && !(transition.to == present) &&
        transition.condition(owner).toBool())
      return transition.to;
  }
  return present;
}

void FlxFSM::construct(const Value& newOwner, const Value& first) {
  owner = newOwner;
  transitions = make<FlxFSMTransitionTable>();
  if (!first.isNull()) state = first;
}

void FlxFSM::callState(const char* what, std::initializer_list<Value> arguments) {
  const Value present = state.value;
  if (!present.isNull() && Reflect::hasField(present, what))
    Reflect::invoke(present, what, arguments.begin(), static_cast<int>(arguments.size()));
}

// Assigning the present state again does nothing, so age goes on. exit still sees the old state,
// while enter sees the new one with an age of 0.
Value FlxFSM::set_state(const Value& value) {
  const Value next = value;
  if (next == state.value) return next;
  callState("exit", {owner});
  state.value = next;
  age = 0;
  callState("enter", {owner, this});
  return next;
}

void FlxFSM::update(double elapsed) {
  if (!transitions) return;
  state = transitions->poll(state, owner);
  age += elapsed;
  callState("update", {elapsed, owner, this});
}

void FlxFSM::destroy() {
  // Comes first, so that the last state's exit still receives the owner.
  state = Value();
  transitions = nullptr;
  owner = nullptr;
  stack = nullptr;
  FlxBasic::destroy();
}

void FlxFSMStack::unshift(const Ref<FlxFSM>& fsm) {
  all_.unshift(fsm);
  fsm->stack = this;
  onAdd->dispatch(fsm);
}
void FlxFSMStack::push(const Ref<FlxFSM>& fsm) {
  all_.push(fsm);
  fsm->stack = this;
  onAdd->dispatch(fsm);
}

Ref<FlxFSM> FlxFSMStack::detach(const Ref<FlxFSM>& fsm) {
  if (!fsm) return nullptr;
  // Cleared before the signal, so listeners see a machine that has already left the stack.
  fsm->stack = nullptr;
  onRemove->dispatch(fsm);
  return fsm;
}
Ref<FlxFSM> FlxFSMStack::shift() { return detach(all_.shift()); }
Ref<FlxFSM> FlxFSMStack::pop() { return detach(all_.pop()); }
void FlxFSMStack::remove(const Ref<FlxFSM>& fsm) {
  Ref<FlxFSM> held = fsm;
  if (all_.remove(held)) detach(held);
}

void FlxFSMStack::update(double elapsed) {
  // A lock lasts for one pass: a call of lock() made before this update has no effect on it.
  lock_ = 0;
  // Loops over a copy, because a state may add or remove machines while it runs.
  for (const Ref<FlxFSM>& fsm : all_.copy()) {
    if (fsm) fsm->update(elapsed);
    if (lock_) break;
  }
}

void FlxFSMStack::destroy() {
  for (const Ref<FlxFSM>& fsm : std::exchange(all_, Array<Ref<FlxFSM>>::make()))
    if (fsm) fsm->destroy();
  FlxBasic::destroy();
}

}  // namespace flixel::addons::util
