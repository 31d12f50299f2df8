/*
 * Performs HTTP requests on a background thread and reports the outcome on the main thread. load()
 * turns the URLRequest into a plain Http::Request, the thread fetches it, and finish() stores the
 * data and dispatches the events. A generation number links each response to its load() call, so
 * outdated ones are dropped.
 */
#include "openfl/net/URLLoader.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "lime/app/MainThread.h"
#include "openfl/events/HTTPStatusEvent.h"
#include "openfl/events/IOErrorEvent.h"
#include "openfl/utils/ByteArray.h"
#include "runtime/StringTools.h"
#include "sys/thread/Thread.h"

namespace openfl::net {
namespace {

using sys::net::Http;

std::string variablesOf(const Record& variables) {
  std::string text;
  for (const String& name : variables.fields())
    text += (text.empty() ? "" : "&") + StringTools::urlEncode(name).str() + "=" +
            StringTools::urlEncode(variables[name].toString()).str();
  return text;
}

Record readVariables(const String& text) {
  Record variables = Record::make();
  for (const String& pair : text.split("&")) {
    // Without "=", find() returns npos and the whole pair becomes the name. Only the first "="
    // separates: "a=b=c" gives the value "b=c".
    const std::string_view both = pair.view(), name = both.substr(0, both.find('='));
    // The limit matters for a pair without "=": for "flag", the start would be 5 in a text of 4
    // characters, and substr() would throw. With it, the value is empty.
    const std::string_view value = both.substr(std::min(name.size() + 1, both.size()));
    if (!name.empty()) variables.set(StringTools::urlDecode(name), StringTools::urlDecode(value));
  }
  return variables;
}

Http::Request requestOf(const URLRequest& asked) {
  Http::Request request{.url = Value(asked.url).toString().str(), .method = Value(asked.method).toString().str()};
  // Leaves out headers whose value is null.
  const auto header = [&](const char* name, const String& value) {
    if (value) request.headers.emplace_back(name, value.str());
  };
  header("User-Agent", asked.userAgent);
  if (asked.requestHeaders)
    for (const Ref<URLRequestHeader>& each : asked.requestHeaders)
      request.headers.emplace_back(Value(each->name).toString().str(), Value(each->value).toString().str());
  if (asked.data.isNull()) return request;
  String type = asked.contentType;
  if (const Ref<Bytes> bytes = asked.data.to<Ref<Bytes>>()) {
    request.body = bytes->view();
  } else if (const Record variables = asked.data.to<Record>()) {
    request.body = variablesOf(variables);
    // Only a default: a contentType set in the request wins.
    if (!type) type = "application/x-www-form-urlencoded";
  } else {
    request.body = asked.data.toString().str();
  }
  // A GET request carries its data in the URL: "/list" with "a=1" becomes "/list?a=1", and
  // "/list?page=2" becomes "/list?page=2&a=1". The body is then empty, so no Content-Type is sent.
  if (request.method == "GET") {
    request.url += (request.url.find('?') == std::string::npos ? "?" : "&") + request.body;
    request.body.clear();
  } else {
    header("Content-Type", type);
  }
  return request;
}

}  // namespace

void URLLoader::construct(const Ref<URLRequest>& request) {
  EventDispatcher::construct();
  if (request) load(request);
}

void URLLoader::load(const Ref<URLRequest>& asked) {
  const int generation = ++generation_;
  sys::thread::Thread::create(
      [self = Ref(this), generation, request = requestOf(*asked), follow = asked->followRedirects] {
        auto response = std::make_shared<Http::Response>();
        std::string error;
        {
          World::Unlock unlock;
          try {
            *response = Http::fetch(request, [=](int status) { return follow && Http::isRedirect(status); });
          } catch (const std::exception& failed) {
            // Kept as text, so that finish() can report the failure as an ioError event on the
            // main thread.
            error = failed.what();
          }
        }
        lime::app::onMainThread([self, generation, response, error] {
          // Checked only now, because load() or close() may have run during the fetch. If a second
          // load() raised the number to 2, the response numbered 1 is ignored.
          if (self->generation_ == generation) self->finish(*response, error);
        });
      });
}

void URLLoader::finish(const Http::Response& response, const std::string& error) {
  bytesLoaded = bytesTotal = static_cast<int>(response.body.size());
  // Read when the response arrives, so dataFormat can still be set after load(). The data is
  // stored before the events, and listeners can read the body of an error response too.
  if (dataFormat == URLLoaderDataFormat::BINARY)
    data = utils::ByteArray::fromBytes(Bytes::of({response.body.begin(), response.body.end()}));
  else if (dataFormat == URLLoaderDataFormat::VARIABLES)
    data = readVariables(response.body);
  else
    data = String(response.body);
  if (error.empty())
    dispatchEvent(make<events::HTTPStatusEvent>(events::HTTPStatusEvent::HTTP_STATUS, false, false, response.status));
  // Statuses below 400 count as success, including a redirect that wasn't followed. A 404
  // dispatches httpStatus and then ioError; a failed connection dispatches just ioError.
  if (error.empty() && response.status < 400)
    dispatchEvent(make<events::Event>(events::Event::COMPLETE));
  else
    dispatchEvent(make<events::IOErrorEvent>(events::IOErrorEvent::IO_ERROR, false, false,
                                             error.empty() ? "Http Error #" + std::to_string(response.status) : error));
}

}  // namespace openfl::net
