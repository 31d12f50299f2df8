/*
 * Exchanges lines of text over a non-blocking TCP socket. write() turns line breaks inside a text
 * into the two characters "\n" and ends the line with a real one; read() collects bytes until such
 * an end arrives and reverses the replacement. Both first push out the rest of an earlier line, so
 * repeated calls of either one finish a partial transfer.
 */
#include "jivo/backend/system/net/Socket.h"

#include "runtime/StringTools.h"

namespace jivo::backend::system::net {

// 64 MiB. The limit is checked before more is received, so the buffer can exceed it by up to one
// piece.
constexpr size_t kLongestLine = 64 << 20;
constexpr int kPiece = 64 << 10;

void Socket::construct(const Ref<sys::net::Socket>& given) {
  socket = given ? given : make<sys::net::Socket>();
  socket->setFastSend(true);
  socket->setBlocking(false);
}

// Returns how many bytes were sent. Throws if the connection is closed.
size_t Socket::send(std::string_view bytes) {
  size_t sent = 0;
  while (sent < bytes.size()) {
    const Ref<Bytes> piece = Bytes::ofString(bytes.substr(sent, kPiece));
    const int count = socket->output->writeBytes(piece, 0, piece->length);
    // Nothing more fits at the moment; the caller keeps the rest.
    if (count == 0) break;
    sent += static_cast<size_t>(count);
  }
  return sent;
}

String Socket::read() {
  try {
    unsent_.erase(0, send(unsent_));
  } catch (...) {  // closed, but bytes that arrived before can still be read
  }
  try {
    Ref<Bytes> bytes;
    size_t end;
    while ((end = received_.find('\n', searched_)) == std::string::npos) {
      // The next search starts behind the bytes already examined, so a long line isn't scanned
      // again for each piece.
      searched_ = received_.size();
      if (searched_ > kLongestLine) return nullptr;  // limits the memory that a peer can use
      if (!bytes) bytes = Bytes::alloc(kPiece);
      const int count = socket->input->readBytes(bytes, 0, bytes->length);
      if (count == 0) return nullptr;
      received_ += bytes->view().substr(0, static_cast<size_t>(count));
    }
    const String line = std::string_view(received_).substr(0, end);
    received_.erase(0, end + 1);
    // The remaining bytes may already contain further lines, so the search restarts at the front:
    // after "ab\ncd\n", "cd\n" is left for the next call.
    searched_ = 0;
    return StringTools::replace(line, "\\n", "\n");
  } catch (...) {
    return nullptr;
  }
}

bool Socket::write(const String& text) {
  try {
    unsent_.erase(0, send(unsent_));
    // A new line must not get into the middle of the previous one.
    if (!unsent_.empty()) return false;
    const std::string line = StringTools::replace(text, "\n", "\\n").str() + "\n";
    const size_t sent = send(line);
    if (sent > 0) unsent_ = line.substr(sent);  // must be sent before the next line
    // If no byte was accepted, nothing is stored, so the caller can pass the same text again
    // without sending it twice.
    return sent > 0;
  } catch (...) {
    return false;
  }
}

void Socket::host(const Ref<sys::net::Host>& host, int port, int connections) {
  socket->bind(host, port);
  socket->listen(connections);
  socket->setFastSend(true);
}

Ref<Socket> Socket::hostAndWait(const Ref<sys::net::Host>& host, int port) {
  this->host(host, port);
  return acceptConnection();
}

Ref<Socket> Socket::acceptConnection() {
  // Blocking applies only while waiting for a client, and is switched off again on failure too.
  socket->setBlocking(true);
  Ref<sys::net::Socket> client;
  try {
    client = socket->accept();
  } catch (...) {
    if (socket) socket->setBlocking(false);
    throw;
  }
  socket->setBlocking(false);
  return make<Socket>(client);
}

void Socket::connect(const Ref<sys::net::Host>& host, int port) { socket->connect(host, port); }

void Socket::destroy() {
  if (socket) socket->close();
}

}  // namespace jivo::backend::system::net
