#pragma once

#include "runtime/runtime.h"

namespace lime::ui {
class Window;
}

namespace lime::graphics {

class RenderContext : public Object {
 public:
  Record attributes;  // the requested settings: antialiasing, depth, stencil, vsync…
  String type = "opengl";
  String version;
  ui::Window* window = nullptr;  // the owner; null once the window is closed

  void construct() {}
};

}  // namespace lime::graphics
