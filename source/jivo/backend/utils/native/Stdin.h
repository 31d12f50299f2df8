#pragma once

#include "jivo/backend/utils/native/ProcessHandle.h"
#include "runtime/Output.h"

namespace jivo::backend::utils::native {

// What a child process reads. Throws an Eof when the child doesn't listen any more.
class Stdin : public Output {
 public:
  Ref<ProcessHandle> p;

  void construct(const Ref<ProcessHandle>& process) { p = process; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void close() override;  // the child comes to the end of its input
};

}  // namespace jivo::backend::utils::native
