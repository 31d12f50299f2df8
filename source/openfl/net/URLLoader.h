// Sends an HTTP request asynchronously. Dispatches "httpStatus" if the server answers, then "complete" or "ioError":
//
//   var loader = new URLLoader();
//   loader.addEventListener(Event.COMPLETE, function(_) trace(loader.data));
//   loader.load(new URLRequest("https://example.org/news.txt"));
#pragma once

#include "openfl/events/EventDispatcher.h"
#include "openfl/net/Companions.h"
#include "openfl/net/URLRequest.h"
#include "sys/net/Http.h"

namespace openfl::net {

class URLLoader : public events::EventDispatcher {
 public:
  Value data;  // the response: a String, ByteArray or record, depending on dataFormat
  int dataFormat = URLLoaderDataFormat::TEXT;
  int bytesLoaded = 0;
  int bytesTotal = 0;

  void construct(const Ref<URLRequest>& request = nullptr);
  void load(const Ref<URLRequest>& request);  // ignores the response to an earlier request
  void close() { ++generation_; }

 private:
  void finish(const sys::net::Http::Response& response, const std::string& error);
  int generation_ = 0;
};

}  // namespace openfl::net
