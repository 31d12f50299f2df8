#pragma once

#include "runtime/runtime.h"

namespace lime::system {

class Display;

class System : public Object {
 public:
  static int get_numDisplays();
  static Ref<Display> getDisplay(int id);    // null if there is no monitor with this number
  static String get_applicationDirectory();  // of the executable, with a slash at the end
  static String get_desktopDirectory();
  static String get_documentsDirectory();
  static String get_userDirectory();
  static String get_applicationStorageDirectory();  // for settings and saves of this program
  static String get_platformLabel();                // such as "Debian GNU/Linux 12"
  static String get_platformName();
  static String get_platformVersion();

  static int getTimer();                    // milliseconds since the start (monotonic)
  HIDDEN static double seconds() noexcept;  // the time of getTimer() in seconds, with fractions
  // Ends the program after this frame: see Application::exit().
  static void exit(int code = 0);
  static void openFile(const String& path);
  static void openURL(const String& url, const String& target = "_blank");
  static void __registerEntryPoint(const String& name, const Function& entry);

 private:
  static inline Map<String, Function> entryPoints_;
};

}  // namespace lime::system
