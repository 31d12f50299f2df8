#pragma once

#include "openfl/display/MovieClip.h"
#include "runtime/runtime.h"

namespace lime::app {
class Application;
}

namespace openfl {

class HIDDEN Lib : public Object {
 public:
  // The root of the display list: what the program adds its objects to.
  static inline Ref<display::MovieClip> current;

  static Ref<lime::app::Application> get_application();
  static int getTimer();  // milliseconds since the program began
  // A URLRequest or an address, in the user's browser.
  static void getURL(const Value& request, const String& target = {});
};

}  // namespace openfl
