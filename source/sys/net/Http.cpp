/*
 * Sends HTTP/1.1 requests and reads the responses, with a new Connection for each request. fetch()
 * is the loop around it: it parses the address into a Url, lets exchange() do one round trip, and
 * on a redirect rewrites the request for the next round. exchange() checks and writes the request,
 * then readHead() and readBody() consume the answer in this order from one Reader, whose buffer
 * may already hold bytes of the next part. Limits on lines, headers and body bound the memory that
 * a server can claim.
 */
#include "sys/net/Http.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "sys/net/Connection.h"

namespace sys::net {
namespace {

constexpr size_t kLongestLine = 64 << 10;
constexpr size_t kLargestBody = 256 << 20;

// Changes ASCII letters only, so the result doesn't depend on the locale.
std::string lower(std::string_view text) {
  std::string result(text);
  for (char& c : result)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 'a' - 'A');
  return result;
}

std::string_view trimmed(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == ' ' || text.back() == '\t')) text.remove_suffix(1);
  return text;
}

// Throws if a string contains control characters: a line break in a URL or header could add a second request (CRLF
// injection).
void refuseControls(std::string_view text) {
  if (std::any_of(text.begin(), text.end(), [](unsigned char c) { return c < ' ' || c == 0x7f; }))
    fail("Line breaks and the like don't belong into a request");
}

struct Url {
  std::string scheme, authority, host, target;
  int port = 0;

  explicit Url(const std::string& url) {
    refuseControls(url);
    const size_t colon = url.find("://");
    scheme = lower(url.substr(0, colon == std::string::npos ? 0 : colon));
    // Without "://" the scheme is empty and fails here, so "colon" is a valid position from now
    // on.
    if (scheme != "http" && scheme != "https") fail("Invalid URL");
    const size_t begin = colon + 3, end = std::min(url.find_first_of("/?#", begin), url.size());
    authority = url.substr(begin, end - begin);
    size_t portAt = authority.rfind(':');
    // A colon before "]" belongs to an IPv6 address: "[::1]" has no port, but "[::1]:8080" has
    // port 8080.
    if (portAt != std::string::npos && authority.find(']', portAt) != std::string::npos) portAt = std::string::npos;
    host = authority.substr(0, portAt);
    if (host.size() > 2 && host.front() == '[') host = host.substr(1, host.size() - 2);  // brackets: IPv6 address
    port = scheme == "https" ? 443 : 80;
    if (portAt != std::string::npos && portAt + 1 < authority.size()) {
      const char *from = authority.data() + portAt + 1, *last = authority.data() + authority.size();
      auto [stop, error] = std::from_chars(from, last, port);
      if (error != std::errc() || stop != last || port < 1 || port > 65535) fail("Invalid URL");
    }
    if (host.empty() || host.find_first_of("@ ") != std::string::npos) fail("Invalid URL");
    // Stops before "#", because a fragment isn't sent to the server. A space becomes "%20"; "%"
    // itself stays, so parts that are already encoded aren't encoded twice.
    for (unsigned char c : url.substr(end, url.find('#') - end)) {
      constexpr const char* digits = "0123456789ABCDEF";
      if (c > ' ' && c < 0x7f)
        target += static_cast<char>(c);
      else
        (target += '%') += {digits[c >> 4], digits[c & 15]};
    }
    if (!target.starts_with('/')) target = "/" + target;
  }
  std::string origin() const { return scheme + "://" + authority; }
};

// Buffered reader for the server's response.
class Reader {
 public:
  explicit Reader(Connection& connection) : connection_(connection) {}

  std::string line() {
    size_t end;
    while ((end = buffer_.find('\n')) == std::string::npos) {
      // The limit is tested only while no line break is in the buffer, so a large body that
      // arrived early doesn't count as a long line.
      if (buffer_.size() > kLongestLine || !receiveMore()) fail("The server's answer makes no sense");
    }
    std::string text = buffer_.substr(0, end > 0 && buffer_[end - 1] == '\r' ? end - 1 : end);
    buffer_.erase(0, end + 1);
    return text;
  }
  void take(size_t size, std::string& to) {
    // Compares by subtraction, because to.size() + size could overflow with a huge size from the
    // server. The body never exceeds the limit here, so the difference can't wrap.
    if (size > kLargestBody - to.size()) fail("The server's answer is too large");
    while (buffer_.size() < size)
      if (!receiveMore()) fail("The server's answer ended too early");
    to.append(buffer_, 0, size);
    buffer_.erase(0, size);
  }
  void takeRest(std::string& to) {
    while (receiveMore())
      if (buffer_.size() > kLargestBody) fail("The server's answer is too large");
    to = std::move(buffer_);
  }

 private:
  bool receiveMore() {
    char bytes[16384];
    const size_t count = connection_.receive(bytes, sizeof bytes);
    buffer_.append(bytes, count);
    return count > 0;
  }
  Connection& connection_;
  std::string buffer_;
};

// Reads the digits at the start and ignores what follows: "1a;name=x" in base 16 gives 26. Throws
// if there is no digit or the number is too large.
size_t numberOf(std::string_view text, int base) {
  size_t number = 0;
  auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
  if (error != std::errc() || stop == text.data()) fail("The server's answer makes no sense");
  return number;
}

void readHead(Reader& reader, Http::Response& response) {
  do {  // skips interim responses such as "100 Continue"
    const std::string first = reader.line();
    if (!first.starts_with("HTTP/1.") || first.size() < 12) fail("The server's answer makes no sense");
    response.status = static_cast<int>(numberOf(std::string_view(first).substr(9, 3), 10));
    response.headers.clear();
    for (std::string line; !(line = reader.line()).empty();) {
      const size_t colon = line.find(':');
      if (colon == std::string::npos || response.headers.size() > 500) fail("The server's answer makes no sense");
      response.headers.emplace_back(line.substr(0, colon), trimmed(std::string_view(line).substr(colon + 1)));
    }
  } while (response.status < 200 && response.status != 101);
}

void readBody(Reader& reader, Http::Response& response) {
  // Takes precedence over Content-Length if the server sends both.
  if (const std::string* coding = response.header("transfer-encoding"); coding && lower(*coding) != "identity") {
    // Each chunk has a line with its size in hexadecimal, the data, and a line break, which the
    // second line() drops. "4", "Wiki", "0" gives the body "Wiki"; size 0 ends the loop. What
    // follows stays unread, as the connection isn't used again.
    while (size_t size = numberOf(reader.line(), 16)) {
      reader.take(size, response.body);
      reader.line();
    }
  } else if (const std::string* length = response.header("content-length")) {
    reader.take(numberOf(*length, 10), response.body);
  } else {
    // Without a length, the end of the connection marks the end of the body. That works because
    // exchange() asks for "Connection: close".
    reader.takeRest(response.body);
  }
}

Http::Response exchange(const Http::Request& request, const Url& url) {
  std::string text =
      request.method + " " + url.target + " HTTP/1.1\r\nHost: " + url.authority + "\r\nConnection: close\r\n";
  refuseControls(request.method);
  for (const auto& [name, value] : request.headers) {
    refuseControls(name);
    refuseControls(value);
    text += name + ": " + value + "\r\n";
  }
  if (!request.body.empty() || request.method != "GET")
    text += "Content-Length: " + std::to_string(request.body.size()) + "\r\n";
  Connection connection(url.host, url.port, url.scheme == "https");
  connection.send(text + "\r\n" + request.body);
  Reader reader(connection);
  Http::Response response;
  readHead(reader, response);
  // These responses have no body, even if their headers state a length.
  if (request.method != "HEAD" && response.status != 204 && response.status != 304) readBody(reader, response);
  return response;
}

// Normalises a path: "/a/../b/./c" becomes "/b/c".
std::string withoutDots(std::string_view path) {
  std::string result;
  while (!path.empty()) {
    // Each part starts with its slash: "/a/../b" splits into "/a", "/.." and "/b". "/.." removes
    // "/a" from the result, then "/b" is added. If the path ends with a dot part, a slash is
    // added, so "/a/b/.." becomes "/a/".
    const std::string_view part = path.substr(0, path.find('/', 1));
    path.remove_prefix(part.size());
    if (part == "/.." && !result.empty()) result.erase(result.rfind('/'));
    if (part != "/." && part != "/..")
      result += part;
    else if (path.empty())
      result += '/';
  }
  return result;
}

}  // namespace

const std::string* Http::Response::header(std::string_view name) const {
  for (const auto& [key, value] : headers)
    if (lower(key) == lower(name)) return &value;
  return nullptr;
}

std::string Http::resolve(const std::string& base, const std::string& address) {
  const size_t colon = address.find(':');
  // A colon before any "/", "?" or "#" ends a scheme, so the address is already absolute. "a/b:c"
  // is relative.
  if (colon != std::string::npos && address.find_first_of("/?#") > colon) return address;
  const Url url(base);
  if (address.starts_with("//")) return url.scheme + ":" + address;
  const std::string path = url.target.substr(0, url.target.find('?'));
  if (address.empty() || address[0] == '?') return url.origin() + path + address;
  const size_t end = std::min(address.find_first_of("?#"), address.size());
  const std::string folder = address[0] == '/' ? "" : path.substr(0, path.rfind('/') + 1);
  return url.origin() + withoutDots(folder + address.substr(0, end)) + address.substr(end);
}

Http::Response Http::fetch(Request request, const std::function<bool(int)>& follows) {
  // Eleven rounds: the first request and ten redirects.
  for (int steps = 0; steps <= 10; ++steps) {
    const Url url(request.url);
    Response response = exchange(request, url);
    if (!follows(response.status)) return response;
    const std::string* next = response.header("location");
    if (!next) fail("The server redirects to nowhere");
    request.url = resolve(request.url, *next);
    // Credentials for one server must not be sent to another.
    if (Url(request.url).origin() != url.origin())
      std::erase_if(request.headers, [](const auto& header) {
        // Origins are compared as text, so a change from http to https or an added ":443" drops
        // these headers too.
        return lower(header.first) == "authorization" || lower(header.first) == "cookie";
      });
    // After 301 or 302, a POST continues as a GET without its body; 307 and 308 repeat the request
    // unchanged.
    if (response.status < 307 && request.method == "POST") {
      request.method = "GET";
      request.body.clear();
    }
  }
  fail("Too many redirects");
}

}  // namespace sys::net
