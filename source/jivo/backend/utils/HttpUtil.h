// HTTP requests. They block the calling thread and throw if they fail: use Main.execAsync or a thread of your own.
#pragma once

#include "runtime/Bytes.h"

namespace jivo::backend::utils {

class HttpUtil : public Object {
 public:
  static inline String userAgent = "request";

  static String requestText(const String& url);
  static Ref<Bytes> requestBytes(const String& url);
  static bool isRedirect(int status);  // also logs redirects
};

}  // namespace jivo::backend::utils
