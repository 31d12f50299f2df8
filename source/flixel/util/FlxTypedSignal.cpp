/*
 * Keeps the listeners and their "once" flags in two parallel vectors, which must change together.
 * Removal only sets an entry to null; tidy() closes the gaps, but not until the outermost
 * dispatch() has ended, so that indexes stay valid while listeners run.
 */
#include "flixel/util/FlxTypedSignal.h"

#include "lime/utils/Contain.h"

namespace flixel::util {

void FlxTypedSignal::insert(const Function& listener, bool once) {
  if (!listener || has(listener)) return;
  listeners_.push_back(listener);
  once_.push_back(once);
}

bool FlxTypedSignal::has(const Function& listener) const {
  return std::find(listeners_.begin(), listeners_.end(), listener) != listeners_.end();
}

Array<Function> FlxTypedSignal::permanentListeners() const {
  auto permanent = Array<Function>::make();
  for (size_t i = 0; i < listeners_.size(); ++i)
    if (listeners_[i] && !once_[i]) permanent.push(listeners_[i]);
  return permanent;
}

void FlxTypedSignal::remove(const Function& listener) {
  auto found = std::find(listeners_.begin(), listeners_.end(), listener);
  if (!listener || found == listeners_.end()) return;
  *found = nullptr;
  tidy();
}

void FlxTypedSignal::removeIf(const Function& predicate) {
  for (Function& listener : listeners_)
    if (listener && predicate(listener).toBool()) listener = nullptr;
  tidy();
}

void FlxTypedSignal::removeAll() {
  for (Function& listener : listeners_) listener = nullptr;
  tidy();
}

void FlxTypedSignal::tidy() {
  if (running_ > 0) return;
  size_t kept = 0;
  for (size_t i = 0; i < listeners_.size(); ++i) {
    if (!listeners_[i]) continue;
    if (kept != i) {
      listeners_[kept] = std::move(listeners_[i]);
      once_[kept] = once_[i];
    }
    ++kept;
  }
  listeners_.resize(kept);
  once_.resize(kept);
}

void FlxTypedSignal::dispatch(const Value& a, const Value& b, const Value& c, const Value& d) {
  if (listeners_.empty()) return;
  // Keeps the signal alive if a listener drops the last other reference to it.
  Ref<FlxTypedSignal> self(this);
  const Value arguments[] = {a, b, c, d};
  struct Running {
    FlxTypedSignal& signal;
    explicit Running(FlxTypedSignal& s) : signal(s) { ++signal.running_; }
    // In a destructor, so that the count also falls when an exception leaves the loop.
    ~Running() {
      --signal.running_;
      signal.tidy();
    }
  } running(*this);
  // The end is fixed beforehand, so listeners added meanwhile wait for the next dispatch.
  for (size_t i = 0, end = listeners_.size(); i < end; ++i) {
    // A copy, because the call may make the vector grow or clear this entry.
    Function listener = listeners_[i];
    if (!listener) continue;
    // Cleared before the call, so that a nested dispatch doesn't call it again and the listener
    // may add itself anew.
    if (once_[i]) listeners_[i] = nullptr;
    lime::utils::containListener(this, [&] { listener.pass(arguments, 4); });
  }
}

}  // namespace flixel::util
