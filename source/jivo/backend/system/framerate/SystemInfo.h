/*
 * Panel whose facts are static, so init() can fill them before a panel exists. compose() reads the
 * text prepared from them.
 */
#pragma once

#include "jivo/backend/system/framerate/FramerateCategory.h"

namespace jivo::backend::system::framerate {

// Hardware and operating system; "Unknown" if it can't be found out.
class SystemInfo : public FramerateCategory {
 public:
  static inline String osInfo = "Unknown";
  static inline String gpuName = "Unknown";
  static inline String vRAM = "Unknown";
  static inline String cpuName = "Unknown";
  static inline String totalMem = "Unknown";
  static inline String memType = "Unknown";
  static inline String gpuMaxSize = "Unknown";
  // Empty until formatSysInfo() runs. Changing a field above has no effect on the panel until it
  // runs again.
  static inline String __formattedSysText = "";

  static void init();
  static void formatSysInfo();
  void construct() { FramerateCategory::construct("System Info"); }

 protected:
  String compose() override;
};

}  // namespace jivo::backend::system::framerate
