#pragma once

#include "openfl/events/UncaughtErrorEvents.h"

namespace openfl::display {

// What is known about the program that the display objects belong to.
class LoaderInfo : public events::EventDispatcher {
 public:
  Ref<events::UncaughtErrorEvents> uncaughtErrorEvents = events::UncaughtErrorEvents::ofProgram();
  String url = ""_s;
  Record parameters = Record::make();

  HIDDEN static const Ref<LoaderInfo>& ofProgram();
};

}  // namespace openfl::display
