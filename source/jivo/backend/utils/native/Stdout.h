/*
 * One class serves both output streams: HiddenProcess passes true for stdout and false for stderr.
 */
#pragma once

#include "sys/io/Process.h"

namespace jivo::backend::utils::native {

using sys::io::ProcessHandle;

class Stdout : public sys::io::ProcessOutput {
 public:
  void construct(const Ref<ProcessHandle>& process, bool output) { ProcessOutput::construct(process, output); }
};

}  // namespace jivo::backend::utils::native
