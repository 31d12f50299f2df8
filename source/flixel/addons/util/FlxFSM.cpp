#include "flixel/addons/util/FlxFSM.h"

#include "runtime/Reflect.h"

namespace flixel::addons::util {

void FlxFSMTransitionTable::trace(Tracer& tracer) {
  for (const Transition& way : ways_) {
    tracer(way.from);
    tracer(way.to);
    tracer(way.condition);
  }
  tracer(start_);
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::add(const Value& from, const Value& to, const Function& condition) {
  ways_.push_back({from, to, condition});
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::start(const Value& with) {
  start_ = with;
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::remove(const Value& from, const Value& to) {
  std::erase_if(ways_, [&](const Transition& way) {
    return (from.isNull() || way.from == from) && (to.isNull() || way.to == to);
  });
  return this;
}

Ref<FlxFSMTransitionTable> FlxFSMTransitionTable::replace(const Value& target, const Value& replacement) {
  for (Transition& way : ways_)
    for (Value* end : {&way.from, &way.to})
      if (*end == target) *end = replacement;
  if (start_ == target) start_ = replacement;
  return this;
}

bool FlxFSMTransitionTable::hasTransition(const Value& from, const Value& to) {
  return std::any_of(ways_.begin(), ways_.end(),
                     [&](const Transition& way) { return way.from == from && way.to == to; });
}

Value FlxFSMTransitionTable::poll(const Value& present, const Value& owner) {
  if (present.isNull()) return start_;
  for (size_t i = 0; i < ways_.size(); ++i) {  // by index: a condition may add transitions
    const Transition way = ways_[i];
    if ((way.from.isNull() || way.from == present) && !(way.to == present) && way.condition(owner).toBool())
      return way.to;
  }
  return present;
}

void FlxFSM::construct(const Value& newOwner, const Value& first) {
  owner = newOwner;
  transitions = make<FlxFSMTransitionTable>();
  if (!first.isNull()) state = first;
}

void FlxFSM::tell(const char* what, std::initializer_list<Value> arguments) {
  const Value present = state.value;
  if (!present.isNull() && Reflect::hasField(present, what))
    Reflect::invoke(present, what, arguments.begin(), static_cast<int>(arguments.size()));
}

Value FlxFSM::set_state(const Value& value) {
  const Value next = value;
  if (next == state.value) return next;
  tell("exit", {owner});
  state.value = next;
  age = 0;
  tell("enter", {owner, this});
  return next;
}

void FlxFSM::update(double elapsed) {
  if (!transitions) return;
  state = transitions->poll(state, owner);
  age += elapsed;
  tell("update", {elapsed, owner, this});
}

void FlxFSM::destroy() {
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

Ref<FlxFSM> FlxFSMStack::left(const Ref<FlxFSM>& fsm) {
  if (!fsm) return nullptr;
  fsm->stack = nullptr;
  onRemove->dispatch(fsm);
  return fsm;
}
Ref<FlxFSM> FlxFSMStack::shift() { return left(all_.shift()); }
Ref<FlxFSM> FlxFSMStack::pop() { return left(all_.pop()); }
void FlxFSMStack::remove(const Ref<FlxFSM>& fsm) {
  Ref<FlxFSM> held = fsm;
  if (all_.remove(held)) left(held);
}

void FlxFSMStack::update(double elapsed) {
  lock_ = 0;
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
