#pragma once

#include "runtime/runtime.h"

namespace lime::ui {
class Window;
}

namespace lime::graphics {

class RenderContext : public Object {
 public:
  Record attributes;  // what was asked for: antialiasing, depth, stencil, vsync…
  String type = "opengl";
  String version;
  ui::Window* window = nullptr;  // which owns it; null once that is closed

  void construct() {}
};

}  // namespace lime::graphics
