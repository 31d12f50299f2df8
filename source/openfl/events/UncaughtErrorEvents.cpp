#include "openfl/events/UncaughtErrorEvents.h"

#include "openfl/events/UncaughtErrorEvent.h"
#include "openfl/utils/Log.h"

namespace openfl::events {

void UncaughtErrorEvents::report(const Value& error) {
  // A handler that fails itself mustn't be asked again about that.
  if (reporting_ || !current_ || !current_->hasEventListener(UncaughtErrorEvent::UNCAUGHT_ERROR)) {
    utils::logError("Uncaught error: "_s + error.toString());
    return;
  }
  reporting_ = true;
  current_->dispatchEvent(make<UncaughtErrorEvent>(UncaughtErrorEvent::UNCAUGHT_ERROR, true, true, error));
  reporting_ = false;
}

}  // namespace openfl::events
