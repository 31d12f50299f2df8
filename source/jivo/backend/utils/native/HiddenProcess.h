// Process without a console window. On this system no process has one; the class exists because mods use it.
#pragma once

#include "jivo/backend/utils/native/Stdin.h"
#include "jivo/backend/utils/native/Stdout.h"

namespace jivo::backend::utils::native {

class HiddenProcess : public sys::io::Process {
 public:
  void construct(const String& command, const Array<String>& arguments = nullptr, bool detached = false) {
    start(command, arguments, detached);
    stdin = make<Stdin>(p);
    stdout = make<Stdout>(p, true);
    stderr = make<Stdout>(p, false);
  }
};

}  // namespace jivo::backend::utils::native
