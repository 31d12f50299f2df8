// The screens of this computer.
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
  int refreshRate = 0;  // pictures a second; 0 when the system doesn't say
  String toString() override;
};

class Display : public Object {
 public:
  int id = 0;
  String name;
  Record bounds;    // x, y, width, height on the desktop
  Record safeArea;  // without the system's bars
  double dpi = 0;   // 0 when the system doesn't say
  Ref<DisplayMode> currentMode;
  Array<Ref<DisplayMode>> supportedModes;
};

}  // namespace lime::system
