#include "openfl/events/UncaughtErrorEvents.h"

#include "lime/utils/Log.h"
#include "openfl/events/UncaughtErrorEvent.h"

namespace openfl::events {

const Ref<UncaughtErrorEvents>& UncaughtErrorEvents::ofProgram() {
  static const Ref<UncaughtErrorEvents> one = make<UncaughtErrorEvents>();
  return one;
}

void UncaughtErrorEvents::report(const Value& error) {
  static bool reporting = false;
  const Ref<UncaughtErrorEvents>& handlers = ofProgram();
  // An error in a handler is only logged, or the handler would be called again for it.
  if (reporting || !handlers->hasEventListener(UncaughtErrorEvent::UNCAUGHT_ERROR)) {
    lime::utils::Log::error("Uncaught error: "_s + error.toString(), "openfl.events.UncaughtErrorEvents");
    return;
  }
  reporting = true;
  handlers->dispatchEvent(make<UncaughtErrorEvent>(UncaughtErrorEvent::UNCAUGHT_ERROR, true, true, error));
  reporting = false;
}

}  // namespace openfl::events
