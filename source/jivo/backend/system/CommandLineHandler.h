#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system {

class CommandLineHandler : public Object {
 public:
  // "args" doesn't include the program's name. Runs before the window opens; "-help" and errors end the program.
  static void parseCommandLine(const Array<String>& args);
};

}  // namespace jivo::backend::system
