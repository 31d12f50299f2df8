#pragma once

#include "runtime/runtime.h"

namespace openfl::net {

class URLRequest : public Object {
 public:
  String url;

  void construct(const String& url = {}) { this->url = url; }
};

}  // namespace openfl::net
