#pragma once

#include "openfl/display/MovieClip.h"

namespace lime::app {
class Application;
}

namespace openfl {

class Lib : public Object {
 public:
  // Root of the display list, to which the program adds its objects.
  static inline Ref<display::MovieClip> current;
  STATIC_READER(Ref<lime::app::Application>, application);

  static Ref<lime::app::Application> get_application();
  static int getTimer();  // milliseconds since the program began
  // Opens a URLRequest or a URL in the user's browser.
  static void getURL(const Value& request, const String& target = {});
};

}  // namespace openfl
