#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class Stage;
}

namespace jivo {

// Starts the program: reads the command line, creates the window and the display list, runs the main loop.
struct ApplicationMain {
  static int main(const Array<String>& arguments);
  static int create(const Record& config);
  static void start(const Ref<openfl::display::Stage>& stage);
};

}  // namespace jivo
