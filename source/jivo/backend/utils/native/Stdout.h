#pragma once

#include "jivo/backend/utils/native/ProcessHandle.h"
#include "runtime/Input.h"

namespace jivo::backend::utils::native {

// What a child process says, or what it complains about.
class Stdout : public Input {
 public:
  Ref<ProcessHandle> p;
  bool out = true;  // false: its errors

  void construct(const Ref<ProcessHandle>& process, bool output) {
    p = process;
    out = output;
  }
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override;
};

}  // namespace jivo::backend::utils::native
