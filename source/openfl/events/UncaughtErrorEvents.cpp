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
  // A handler that fails itself mustn't be asked again about that.
  if (reporting || !handlers->hasEventListener(UncaughtErrorEvent::UNCAUGHT_ERROR)) {
    lime::utils::Log::error("Uncaught error: "_s + error.toString(), "openfl.events.UncaughtErrorEvents");
    return;
  }
  reporting = true;
  handlers->dispatchEvent(make<UncaughtErrorEvent>(UncaughtErrorEvent::UNCAUGHT_ERROR, true, true, error));
  reporting = false;
}

}  // namespace openfl::events
