// HTTP client. Doesn't need the global lock (World), so worker threads may use it. Errors throw std::runtime_error.
//
//   Http::Response answer = Http::fetch({.url = "https://example.org/a.json"});
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace sys::net {

struct Http {
  using Headers = std::vector<std::pair<std::string, std::string>>;
  struct Request {
    std::string url;
    std::string method = "GET";
    Headers headers = {};
    std::string body = {};
  };
  struct Response {
    int status = 0;
    Headers headers;
    std::string body;
    const std::string* header(std::string_view name) const;  // case-insensitive; null if there is none
  };

  // Sends a request and returns the response. Follows up to ten redirects, as long as "follows" returns true for the
  // status.
  static Response fetch(Request request, const std::function<bool(int status)>& follows = isRedirect);
  static bool isRedirect(int status) { return status == 301 || status == 302 || status == 307 || status == 308; }
  static std::string resolve(const std::string& base, const std::string& address);
};

}  // namespace sys::net
