// The monitors of this computer.
#pragma once

#include "runtime/runtime.h"

namespace lime::system {

class DisplayMode : public Object {
 public:
  void construct(int width = 0, int height = 0, int refreshRate = 0) {
    this->width = width;
    this->height = height;
    this->refreshRate = refreshRate;
  }
  int width = 0, height = 0;
  int refreshRate = 0;  // in Hz; 0 if unknown
  String toString() override;
};

class Display : public Object {
 public:
  int id = 0;
  String name;
  Record bounds;    // x, y, width, height on the desktop
  Record safeArea;  // bounds without the desktop's panels
  double dpi = 0;   // 0 if unknown
  Ref<DisplayMode> currentMode;
  Array<Ref<DisplayMode>> supportedModes;
};

}  // namespace lime::system
