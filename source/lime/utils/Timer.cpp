/*
 * Keeps the running timers in a list that also owns them, so a timer lives at least until it is
 * stopped. The main loop calls runAll(), which runs those that are due.
 */
#include "lime/utils/Timer.h"

#include <algorithm>

#include "lime/system/System.h"
#include "lime/utils/Log.h"

namespace lime::utils {
namespace {
std::vector<Ref<Timer>>& running() {
  static auto* timers = new std::vector<Ref<Timer>>;
  return *timers;
}
}  // namespace

void Timer::construct(double milliseconds) {
  interval_ = std::max(1.0, milliseconds) / 1000;  // in this order NaN becomes 1
  due_ = system::System::seconds() + interval_;
  running_ = true;
  running().push_back(this);
}

void Timer::stop() {
  if (!running_) return;
  running_ = false;
  // The list may hold the last reference, and erasing it would delete this object during the
  // method.
  Ref<Timer> held(this);
  std::erase_if(running(), [&](const Ref<Timer>& timer) { return timer.get() == this; });
}

Ref<Timer> Timer::delay(const Function& function, int milliseconds) {
  Ref<Timer> timer = make<Timer>(static_cast<double>(milliseconds));
  Timer* self = timer.get();  // stays valid, because running() holds the timer
  timer->run = [self, function] {
    // Stops first, so the function is called once even if it throws.
    self->stop();
    function();
  };
  return timer;
}

double Timer::stamp() { return system::System::seconds(); }

void Timer::runAll() {
  if (running().empty()) return;
  double now = system::System::seconds();
  // A copy, because callbacks may start or stop timers and so change the list.
  std::vector<Ref<Timer>> due;
  for (const Ref<Timer>& timer : running())
    if (timer->due_ <= now) due.push_back(timer);
  for (const Ref<Timer>& timer : due) {
    if (!timer->running_) continue;  // stopped by an earlier timer
    // With interval 0.1 and due 1.0, the next time is 1.1 if now is 1.03, but 5 if now is 5:
    // missed calls aren't made up.
    timer->due_ = std::max(timer->due_ + timer->interval_, now);
    Function run = timer->run;
    if (run) guarded("lime.utils.Timer", [&] { run(); });
  }
}

void Timer::stopAll() {
  while (!running().empty()) running().back()->stop();
}

}  // namespace lime::utils
