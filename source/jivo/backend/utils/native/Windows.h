// Operating system functions. The class and its functions keep their Windows names, because mods use them. No function
// throws: a failure is ignored, or reported by the return value.
#pragma once

#include "jivo/backend/utils/MessageBoxIcon.h"
#include "runtime/Trace.h"

namespace jivo::backend::utils::native {

class Windows : public Object {
 public:
  static inline Function __audioChangeCallback = [] {
    ::trace("test", "source/jivo/backend/utils/native/Windows", 120);
  };

  static void allocConsole() {}  // not needed: a program started from a terminal has a console
  static void clearScreen();
  // Returns DIRECTORY, READONLY (nobody may write) and HIDDEN (the name begins with a dot), or NORMAL if none of them
  // applies. -1: there is no such file.
  static int getFileAttributes(const String& path);
  // Returns 0 if the file can't have these attributes.
  static int setFileAttributes(const String& path, int attributes);
  static double getTotalRam();  // megabytes
  static void registerAsDPICompatible() {}
  static void registerAudio();
  static void setConsoleColors(int attribute);  // foreground + 16 * background
  static void setDarkMode(const String& title, bool enable) { (void)title, (void)enable; }
  // Blocks until the user closes the box. Also prints the message to stderr, in case there is no display.
  static void showMessageBox(const String& caption, const String& message, int icon = MessageBoxIcon::MSG_WARNING);
};

}  // namespace jivo::backend::utils::native
