#pragma once

#include "runtime/runtime.h"

namespace sys::net {

// A computer, found by its name or its address: "localhost", "192.168.0.7".
class Host : public Object {
 public:
  String host;
  int ip = 0;  // four bytes in the order of the address

  void construct(const String& name);  // throws when there is none
  String toString() override;          // the address
};

}  // namespace sys::net
