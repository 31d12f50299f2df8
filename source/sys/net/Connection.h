// A connection to a server on the network, for threads that wait outside of the object world. No step waits longer
// than its stepTimeout, all of them together five minutes.
//
// A secure one speaks only with a server whose certificate bears its name and is vouched for by the system's, or by
// those in the file that the environment variable SSL_CERT_FILE names. Errors are std::runtime_error.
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
  size_t receive(char* to, size_t size);  // 0 at the end

  static inline std::chrono::milliseconds stepTimeout{15000};

 private:
  struct Tls;
  void connect(const std::string& host, int port);
  void secure(const std::string& host);
  void waitFor(short event) const;  // until the socket can be read or written
  template <class Step>
  int transfer(Step step);  // repeats it until it has something or fails

  int file_ = -1;
  std::unique_ptr<Tls> tls_;
  std::chrono::steady_clock::time_point end_ = std::chrono::steady_clock::now() + std::chrono::minutes(5);
};

}  // namespace sys::net
