#pragma once

#include "runtime/runtime.h"

namespace sys::net {

// A computer on the network, given by name or IPv4 address: "localhost", "192.168.0.7".
class Host : public Object {
 public:
  String host;
  int ip = 0;  // IPv4 address in network byte order

  void construct(const String& name);  // throws if the name can't be resolved
  String toString() override;          // the IPv4 address as text
};

}  // namespace sys::net
