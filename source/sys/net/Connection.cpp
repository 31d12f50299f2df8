/*
 * Opens a TCP socket, adds a TLS session on request, and moves bytes through either with the same
 * two methods. The constructor runs connect() and then secure(), which needs the connected socket
 * for its handshake. The socket is non-blocking: handshake, send() and receive() pass their steps
 * to transfer(), which repeats a step after waitFor() has polled the socket. Both time limits are
 * applied in waitFor().
 */
#include "sys/net/Connection.h"

#include <mbedtls/ctr_drbg.h>
#include <mbedtls/entropy.h>
#include <mbedtls/error.h>
#include <mbedtls/ssl.h>
#include <mbedtls/version.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

namespace sys::net {

void fail(const std::string& reason) { throw std::runtime_error(reason); }

namespace {

void check(int result, const char* what) {
  if (result >= 0) return;
  char reason[128];
  mbedtls_strerror(result, reason, sizeof reason);
  fail(std::string(what) + ": " + reason);
}

// Callbacks for mbedtls. If they would block, they return WANT_WRITE or WANT_READ, and transfer() waits and tries
// again.
int push(void* file, const unsigned char* bytes, size_t size) {
  // Without MSG_NOSIGNAL, sending to a closed connection would raise SIGPIPE, which ends the whole
  // process by default.
  ssize_t count = ::send(*static_cast<int*>(file), bytes, size, MSG_NOSIGNAL);
  if (count >= 0) return static_cast<int>(count);
  // The mbedtls codes serve plain connections too: without TLS, send() and receive() run push()
  // and pull() through transfer().
  return errno == EAGAIN || errno == EINTR ? MBEDTLS_ERR_SSL_WANT_WRITE : MBEDTLS_ERR_SSL_CONN_EOF;
}
int pull(void* file, unsigned char* bytes, size_t size) {
  ssize_t count = ::recv(*static_cast<int*>(file), bytes, size, 0);
  if (count >= 0) return static_cast<int>(count);
  return errno == EAGAIN || errno == EINTR ? MBEDTLS_ERR_SSL_WANT_READ : MBEDTLS_ERR_SSL_CONN_EOF;
}

}  // namespace

struct Connection::Tls {
  mbedtls_entropy_context entropy;
  mbedtls_ctr_drbg_context random;
  mbedtls_x509_crt trusted;
  mbedtls_ssl_config settings;
  mbedtls_ssl_context session;

  Tls() {
    mbedtls_entropy_init(&entropy);
    mbedtls_ctr_drbg_init(&random);
    mbedtls_x509_crt_init(&trusted);
    mbedtls_ssl_config_init(&settings);
    mbedtls_ssl_init(&session);
  }
  ~Tls() {
    // Frees in reverse order of use: the session refers to the settings, these to the certificates
    // and the random generator, and that to the entropy source. The constructor initialises all
    // five, so this also works if secure() fails halfway.
    mbedtls_ssl_free(&session);
    mbedtls_ssl_config_free(&settings);
    mbedtls_x509_crt_free(&trusted);
    mbedtls_ctr_drbg_free(&random);
    mbedtls_entropy_free(&entropy);
  }
};

Connection::Connection(const std::string& host, int port, bool secured) {
  try {
    connect(host, port);
    if (secured) secure(host);
  } catch (...) {
    // The destructor doesn't run if the constructor throws. connect() sets file_ back to -1 after
    // each failed address, so no descriptor is closed twice.
    if (file_ >= 0) ::close(file_);
    throw;
  }
}

Connection::~Connection() {
  if (tls_) mbedtls_ssl_close_notify(&tls_->session);
  ::close(file_);
}

void Connection::connect(const std::string& host, int port) {
  addrinfo wanted{}, *found = nullptr;
  wanted.ai_socktype = SOCK_STREAM;
  wanted.ai_flags = AI_ADDRCONFIG;
  if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found)) fail("Unresolved host " + host);
  const std::unique_ptr<addrinfo, void (*)(addrinfo*)> list(found, freeaddrinfo);
  std::string reason = "No address";
  for (const addrinfo* address = found; address; address = address->ai_next) {
    // Non-blocking from the start, so that ::connect() returns at once and waitFor() can limit the
    // time.
    file_ = socket(address->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (file_ < 0) continue;
    int error = ::connect(file_, address->ai_addr, address->ai_addrlen) < 0 ? errno : 0;
    if (error == EINPROGRESS) {
      try {
        // The attempt continues in the background, and the socket becomes writable when it is
        // decided. SO_ERROR then holds the result: 0, or for example ECONNREFUSED, which leads to
        // the next address.
        waitFor(POLLOUT);
        socklen_t size = sizeof error;
        getsockopt(file_, SOL_SOCKET, SO_ERROR, &error, &size);
      } catch (const std::runtime_error&) {
        error = ETIMEDOUT;
      }
    }
    if (error == 0) return;
    reason = std::strerror(error);
    ::close(file_);
    file_ = -1;
  }
  fail("Can't reach " + host + ": " + reason);
}

void Connection::secure(const std::string& host) {
  tls_ = std::make_unique<Tls>();
  check(mbedtls_ctr_drbg_seed(&tls_->random, mbedtls_entropy_func, &tls_->entropy, nullptr, 0), "Random numbers");
  const char* file = std::getenv("SSL_CERT_FILE");
  // A positive result is the number of certificates that couldn't be parsed. check() accepts it,
  // so one odd entry in the file doesn't prevent connections.
  check(mbedtls_x509_crt_parse_file(&tls_->trusted, file ? file : "/etc/ssl/certs/ca-certificates.crt"),
        "The system's certificates");
  check(mbedtls_ssl_config_defaults(&tls_->settings, MBEDTLS_SSL_IS_CLIENT, MBEDTLS_SSL_TRANSPORT_STREAM,
                                    MBEDTLS_SSL_PRESET_DEFAULT),
        "TLS");
#if MBEDTLS_VERSION_MAJOR < 3  // requires TLS 1.2; later versions of mbedtls always do
  mbedtls_ssl_conf_min_version(&tls_->settings, MBEDTLS_SSL_MAJOR_VERSION_3, MBEDTLS_SSL_MINOR_VERSION_3);
#endif
  mbedtls_ssl_conf_authmode(&tls_->settings, MBEDTLS_SSL_VERIFY_REQUIRED);
  mbedtls_ssl_conf_ca_chain(&tls_->settings, &tls_->trusted, nullptr);
  mbedtls_ssl_conf_rng(&tls_->settings, mbedtls_ctr_drbg_random, &tls_->random);
  check(mbedtls_ssl_setup(&tls_->session, &tls_->settings), "TLS");
  check(mbedtls_ssl_set_hostname(&tls_->session, host.c_str()), "TLS");
  // The session keeps the address of file_, so the Connection must stay at its place in memory.
  mbedtls_ssl_set_bio(&tls_->session, &file_, push, pull, nullptr);
  check(transfer([&] { return mbedtls_ssl_handshake(&tls_->session); }), "No secure connection");
}

void Connection::waitFor(short event) const {
  using namespace std::chrono;
  // With 4 s left of the total and a step limit of 15 s, poll() gets 4000 ms. After the end the
  // difference is negative and becomes 0 below, because poll() would wait forever with a negative
  // timeout.
  const auto left = std::min(duration_cast<milliseconds>(end_ - steady_clock::now()), stepTimeout);
  pollfd waited{file_, event, 0};
  if (poll(&waited, 1, std::max(0, static_cast<int>(left.count()))) == 0) fail("The server takes too long");
}

template <class Step>
int Connection::transfer(Step step) {
  for (;;) {
    const int result = step();
    if (result == MBEDTLS_ERR_SSL_WANT_READ)
      waitFor(POLLIN);
    else if (result == MBEDTLS_ERR_SSL_WANT_WRITE)
      waitFor(POLLOUT);
    else
      return result;
  }
}

void Connection::send(std::string_view bytes) {
  while (!bytes.empty()) {
    const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    // After WANT_READ or WANT_WRITE, mbedtls expects the same arguments again, so "bytes" may only
    // advance once the step is complete. If 1000 of 3000 bytes are accepted, the next round starts
    // at byte 1000.
    const int count = transfer([&] {
      return tls_ ? mbedtls_ssl_write(&tls_->session, from, bytes.size()) : push(&file_, from, bytes.size());
    });
    if (count <= 0) fail("The connection was lost");
    bytes.remove_prefix(static_cast<size_t>(count));
  }
}

size_t Connection::receive(char* to, size_t size) {
  auto* bytes = reinterpret_cast<unsigned char*>(to);
  const int count =
      transfer([&] { return tls_ ? mbedtls_ssl_read(&tls_->session, bytes, size) : pull(&file_, bytes, size); });
  // With TLS, an orderly end arrives as an error code; with plain TCP, recv() already returns 0.
  if (count == MBEDTLS_ERR_SSL_PEER_CLOSE_NOTIFY) return 0;
  if (count < 0) fail("The connection was lost");
  return static_cast<size_t>(count);
}

}  // namespace sys::net
