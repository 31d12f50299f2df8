/*
 * Keeps listeners sorted by priority and calls them in that order, even while they change the
 * list. Each running dispatch() links its position into a chain that starts at walk_, the
 * innermost dispatch first. add() and erase() shift these positions, so that a change neither
 * skips nor repeats a listener.
 */
#include "lime/app/Event.h"

#include "lime/utils/Contain.h"

namespace lime::app {

void Event::add(const Function& listener, bool once, int priority) {
  if (!listener) return;
  size_t index = 0;
  while (index < listeners_.size() && listeners_[index].priority >= priority) ++index;
  listeners_.insert(listeners_.begin() + static_cast<ptrdiff_t>(index), {listener, priority, once, added_++});
  // With next = 2, an insertion at index 0 moves the listener called last from 1 to 2. So next
  // becomes 3, or that listener would be called again.
  for (Walk* walk = walk_; walk; walk = walk->outer)
    if (index < walk->next) ++walk->next;
}

void Event::erase(size_t index) {
  Listener gone = std::move(listeners_[index]);  // freed last, because the listener may own the object with this event
  listeners_.erase(listeners_.begin() + static_cast<ptrdiff_t>(index));
  for (Walk* walk = walk_; walk; walk = walk->outer)
    if (index < walk->next) --walk->next;
}

void Event::remove(const Function& listener) {
  // Checks i again before each access, because freeing a listener in erase() may run code that
  // removes others.
  for (size_t i = listeners_.size(); i-- > 0;)
    if (i < listeners_.size() && listeners_[i].function == listener) erase(i);
}

void Event::removeIf(const Function& goes) {
  for (size_t i = listeners_.size(); i-- > 0;)
    if (i < listeners_.size() && goes(listeners_[i].function).toBool()) erase(i);
}

Function Event::takeFirst() {
  if (listeners_.empty()) return nullptr;
  const Function first = listeners_.front().function;
  erase(0);
  return first;
}

void Event::removeAll() {
  while (!listeners_.empty()) erase(listeners_.size() - 1);
}

bool Event::has(const Function& listener) const {
  for (const Listener& one : listeners_)
    if (one.function == listener) return true;
  return false;
}

bool Event::set_canceled(bool value) {
  if (walk_) walk_->canceled = value;
  return canceled.value = value;
}

void Event::dispatch(const Value& a, const Value& b, const Value& c, const Value& d) {
  canceled.value = false;
  if (listeners_.empty()) return;
  const Value arguments[] = {a, b, c, d};

  // Keeps the event alive if a listener drops the last other reference to it.
  Ref<Event> held(this);
  struct Entered : Walk {
    Event& event;
    explicit Entered(Event& e) : Walk{0, e.added_, e.walk_}, event(e) { e.walk_ = this; }
    ~Entered() { event.walk_ = outer; }
  } walk(*this);
  while (!walk.canceled && walk.next < listeners_.size()) {
    size_t index = walk.next++;
    // Added since this dispatch began, so it waits for the next one.
    if (listeners_[index].number >= walk.limit) continue;
    Function function = listeners_[index].function;
    // Erased before the call, so that a nested dispatch doesn't call it again.
    if (listeners_[index].once) erase(index);
    utils::containListener(this, [&] { function.pass(arguments, 4); });
  }
  // A nested dispatch may have overwritten the field with its own outcome.
  canceled.value = walk.canceled;
}

void Event::trace(Tracer& tracer) {
  for (Listener& listener : listeners_) tracer(listener.function);
}

}  // namespace lime::app
