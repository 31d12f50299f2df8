#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system {

class CommandLineHandler : public Object {
 public:
  // Without the program's own name. Runs before there is a window; the help and errors end the program.
  static void parseCommandLine(const Array<String>& args);
};

}  // namespace jivo::backend::system
