// What the engine asks of the operating system, under the names that mods know from another one. None
// of these raises an error: what can't be done gives a neutral result.
#pragma once

#include "jivo/backend/utils/MessageBoxIcon.h"
#include "runtime/Trace.h"

namespace jivo::backend::utils::native {

class Windows : public Object {
 public:
  static inline Function __audioChangeCallback = [] {
    ::trace("test", "source/jivo/backend/utils/native/Windows", 120);
  };

  static void allocConsole() {}  // a program started from a terminal has one
  static void clearScreen();
  // DIRECTORY, READONLY (nobody may write) and HIDDEN (its name begins with a dot); NORMAL when none
  // of them holds. -1 when there is no such file.
  static int getFileAttributes(const String& path);
  // 0 when the file can't have what is asked for.
  static int setFileAttributes(const String& path, int attributes);
  static double getTotalRam();  // megabytes
  static void registerAsDPICompatible() {}
  static void registerAudio();
  static void setConsoleColors(int attribute);  // foreground + 16 * background
  static void setDarkMode(const String& title, bool enable) { (void)title, (void)enable; }
  // Returns when the user has read it. Without a display the message goes to the error output.
  static void showMessageBox(const String& caption, const String& message, int icon = MessageBoxIcon::MSG_WARNING);
};

}  // namespace jivo::backend::utils::native
