#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Stage;
}

namespace jivo {

// From the command line to the root of the display list, and the loop.
struct ApplicationMain {
  static int main(const Array<String>& arguments);
  static int create(const Record& config);
  static void start(const Ref<openfl::display::Stage>& stage);
};

}  // namespace jivo
