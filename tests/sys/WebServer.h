// A web server of the test's own, on this machine. The handler gets a request as it came and returns the whole answer;
// an empty one means that it never answers.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>
#include <vector>

// Starts serving in the constructor and stops in the destructor. One thread of its own takes
// connections one after the other, so handler_ runs on that thread and never twice at once.
// Whatever the handler shares with the test has to outlive this object.
class WebServer {
 public:
  // The port stays zero in the bind, so the system picks a free one, and getsockname() reads it
  // back for url(). Clients can connect as soon as the constructor returns, since the socket
  // already listens.
  explicit WebServer(std::function<std::string(const std::string&)> handler) : handler_(std::move(handler)) {
    listening_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(listening_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listening_, 10);
    getsockname(listening_, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    // Comes last because serve() uses the listening socket at once.
    thread_ = std::thread([this] { serve(); });
  }
  ~WebServer() {
    // Shutting the socket down makes the waiting accept() fail, which ends serve(). The descriptor
    // is closed only after the join, so that its number can't go to something else while the
    // thread still uses it. silent_ belongs to that thread until then, too.
    shutdown(listening_, SHUT_RDWR);
    thread_.join();
    close(listening_);
    for (int file : silent_) close(file);
  }
  std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

  static std::string answer(const std::string& body, const std::string& status = "200 OK") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  }
  static std::string redirect(const std::string& to, const std::string& status = "302 Found") {
    return "HTTP/1.1 " + status + "\r\nlocation: " + to + "\r\nContent-Length: 4\r\n\r\nmore";
  }

  int port;

 private:
  void serve() {
    for (int file; (file = accept(listening_, nullptr, nullptr)) >= 0;) {
      std::string request;
      char bytes[4096];
      // Reads on until the head is complete and as many bytes follow it as its Content-Length
      // says. If the client stops earlier, the handler gets what has come so far.
      for (size_t head;
           (head = request.find("\r\n\r\n")) == std::string::npos || request.size() < head + 4 + body(request);) {
        const ssize_t count = recv(file, bytes, sizeof bytes, 0);
        if (count < 1) break;
        request.append(bytes, static_cast<size_t>(count));
      }
      const std::string answer = handler_(request);
      if (answer.empty()) {
        // Left open, so that the client waits for an answer instead of seeing the end of the
        // connection.
        silent_.push_back(file);
        continue;
      }
      send(file, answer.data(), answer.size(), MSG_NOSIGNAL);
      close(file);
    }
  }
  // Finds the header only in this spelling. 16 is the length of "Content-Length: ", and stoul()
  // stops at the line break after the digits.
  static size_t body(const std::string& request) {
    const size_t at = request.find("Content-Length: ");
    return at == std::string::npos ? 0 : std::stoul(request.substr(at + 16));
  }

  std::function<std::string(const std::string&)> handler_;
  int listening_;
  std::vector<int> silent_;
  std::thread thread_;
};
