#pragma once

#include "openfl/events/UncaughtErrorEvents.h"

namespace openfl::display {

// Information about the program. All display objects share one instance.
class LoaderInfo : public events::EventDispatcher {
 public:
  Ref<events::UncaughtErrorEvents> uncaughtErrorEvents = events::UncaughtErrorEvents::ofProgram();
  String url = ""_s;
  Record parameters = Record::make();

  HIDDEN static const Ref<LoaderInfo>& ofProgram();
};

}  // namespace openfl::display
