// Properties of this computer.
#pragma once

#include "runtime/runtime.h"

namespace openfl::system {

// The five readers are answered at run time by the get_ functions below; the constants are fixed
// in the code and not measured.
class Capabilities : public Object {
 public:
  STATIC_READER(double, screenResolutionX);
  STATIC_READER(double, screenResolutionY);
  // Falls back to 72 if the display's density is unknown, so it is never 0.
  STATIC_READER(double, screenDPI);
  // The platform label as lime's System reports it, passed on unchanged.
  STATIC_READER(String, os);
  STATIC_READER(String, language);  // two letters, from the system's settings
  static constexpr double pixelAspectRatio = 1;
  static inline const String cpuArchitecture = "x86", playerType = "Desktop", manufacturer = "Vantor";
  static inline const String touchscreenType = "none", version = "LNX 0,1,0,0";
  static constexpr bool hasAudio = true, hasAccessibility = false, isDebugger = false, supports64BitProcesses = true;

  static double get_screenResolutionX();
  static double get_screenResolutionY();
  static double get_screenDPI();
  static String get_os();
  static String get_language();
};

}  // namespace openfl::system
