/*
 * Fetches a URL and returns the body as text or bytes. Both public methods go through request(),
 * which gives up the World lock while it waits and turns error statuses into exceptions.
 */
#include "jivo/backend/utils/HttpUtil.h"

#include <stdexcept>

#include "jivo/backend/system/Logs.h"
#include "sys/net/Http.h"

namespace jivo::backend::utils {
namespace {

using sys::net::Http;
using system::Logs;

std::string request(const String& url) {
  // Built before the unlock, because it reads the shared userAgent.
  Http::Request request{.url = Value(url).toString().str(), .headers = {{"User-Agent", HttpUtil::userAgent.str()}}};
  World::Unlock unlock;
  // Runs during the transfer, so it takes the lock again before isRedirect() logs.
  Http::Response response = Http::fetch(std::move(request), [](int status) {
    World::Lock lock;
    return HttpUtil::isRedirect(status);
  });
  // 200 to 399 pass; 404 throws "Http Error #404".
  if (response.status < 200 || response.status >= 400)
    throw std::runtime_error("Http Error #" + std::to_string(response.status));
  return std::move(response.body);
}

}  // namespace

String HttpUtil::requestText(const String& url) { return request(url); }

Ref<Bytes> HttpUtil::requestBytes(const String& url) {
  const std::string body = request(url);
  // Both iterators must come from the same string, hence the named variable.
  return Bytes::of({body.begin(), body.end()});
}

bool HttpUtil::isRedirect(int status) {
  if (!Http::isRedirect(status)) return false;
  Logs::traceColored({Logs::logText("[Connection Status] ", ConsoleColor::BLUE),
                      Logs::logText("Redirected with status code: ", ConsoleColor::YELLOW),
                      Logs::logText(Value(status).toString(), ConsoleColor::GREEN)},
                     system::Level::WARNING);
  return true;
}

}  // namespace jivo::backend::utils
