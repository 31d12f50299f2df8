// Constants of the network classes.
#pragma once

#include "runtime/runtime.h"

namespace openfl::net {

struct ObjectEncoding : Abstract {
  static constexpr int AMF0 = 0, AMF3 = 3, DEFAULT = AMF3;
};
struct SharedObjectFlushStatus : Abstract {
  static constexpr int FLUSHED = 0, PENDING = 1;
};
struct URLLoaderDataFormat : Abstract {
  static constexpr int BINARY = 0, TEXT = 1, VARIABLES = 2;
};
struct URLRequestMethod : Abstract {
  static inline const String DELETE = "DELETE", GET = "GET", HEAD = "HEAD", OPTIONS = "OPTIONS", POST = "POST",
                             PUT = "PUT";
};
// Script type for an ordinary record of names and values.
struct URLVariables : Abstract {};

}  // namespace openfl::net
