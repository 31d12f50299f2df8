// TCP or TLS connection to a server. Doesn't need the global lock (World), so worker threads may use it. Each wait
// times out after stepTimeout, the whole connection after five minutes. Errors throw std::runtime_error.
//
// With TLS, the server's certificate must be valid for the host name and issued by a certificate authority (CA) that
// the system trusts. The environment variable SSL_CERT_FILE can name a file with other authorities.
#pragma once

#include <chrono>
#include <memory>
#include <string>

namespace sys::net {

[[noreturn]] void fail(const std::string& reason);

class Connection {
 public:
  Connection(const std::string& host, int port, bool secure);
  ~Connection();
  Connection(const Connection&) = delete;

  void send(std::string_view bytes);
  size_t receive(char* to, size_t size);  // returns 0 at the end of the stream

  static inline std::chrono::milliseconds stepTimeout{15000};

 private:
  struct Tls;
  void connect(const std::string& host, int port);
  void secure(const std::string& host);
  void waitFor(short event) const;  // waits until the socket can be read or written; throws on a timeout
  template <class Step>
  int transfer(Step step);  // calls step() until it succeeds or fails, and waits whenever it would block

  int file_ = -1;
  std::unique_ptr<Tls> tls_;
  std::chrono::steady_clock::time_point end_ = std::chrono::steady_clock::now() + std::chrono::minutes(5);
};

}  // namespace sys::net
