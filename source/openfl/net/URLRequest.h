#pragma once

#include "openfl/net/URLRequestHeader.h"

namespace openfl::net {

class URLRequest : public Object {
 public:
  String url;
  String method = "GET";
  Value data;  // to send: a String, a ByteArray, or a record of names and values
  String contentType;
  Array<Ref<URLRequestHeader>> requestHeaders = Array<Ref<URLRequestHeader>>::make();
  String userAgent;
  bool followRedirects = true;

  void construct(const String& url = {}) { this->url = url; }
};

}  // namespace openfl::net
