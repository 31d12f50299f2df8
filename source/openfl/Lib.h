#pragma once

#include "openfl/display/MovieClip.h"

namespace lime::app {
class Application;
}

namespace openfl {

class Lib : public Object {
 public:
  // The root of the display list: what the program adds its objects to.
  static inline Ref<display::MovieClip> current;
  STATIC_READER(Ref<lime::app::Application>, application);

  static Ref<lime::app::Application> get_application();
  static int getTimer();  // milliseconds since the program began
  // Opens a URLRequest or a URL in the user's browser.
  static void getURL(const Value& request, const String& target = {});
};

}  // namespace openfl
