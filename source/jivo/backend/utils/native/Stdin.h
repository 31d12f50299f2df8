/*
 * Stands for the standard input of a child process and hands the process handle to ProcessInput.
 */
#pragma once

#include "sys/io/Process.h"

namespace jivo::backend::utils::native {

using sys::io::ProcessHandle;

class Stdin : public sys::io::ProcessInput {
 public:
  void construct(const Ref<ProcessHandle>& process) { ProcessInput::construct(process); }
};

}  // namespace jivo::backend::utils::native
