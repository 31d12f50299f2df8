// Gets what stands at an address of the web. The thread that asks waits, and every failure is an error: ask from
// Main.execAsync or a thread of your own.
#pragma once

#include "runtime/Bytes.h"

namespace jivo::backend::utils {

class HttpUtil : public Object {
 public:
  static inline String userAgent = "request";

  static String requestText(const String& url);
  static Ref<Bytes> requestBytes(const String& url);
  static bool isRedirect(int status);  // and says so
};

}  // namespace jivo::backend::utils
