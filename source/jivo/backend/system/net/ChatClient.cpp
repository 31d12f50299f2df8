/*
 * Talks to a local Discord client through a Unix socket, to show an activity and receive events
 * about joining. After open(), repeated calls of pump() do the work: connect, send queued bytes,
 * read, and pass each complete message to handleMessage(). show() only stores the activity, which
 * is sent once the READY event has set ready_. The socket never blocks, so unsent_ and received_
 * carry incomplete data from one pump() to the next. After a lost connection, a later pump()
 * connects again.
 */
#include "jivo/backend/system/net/ChatClient.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>

#include "runtime/Json.h"

namespace jivo::backend::system::net {
namespace {

// These values go over the socket as numbers 0 to 4, so their order must not change.
enum Kind { kHandshake, kFrame, kClose, kPing, kPong };
constexpr size_t kHead = 8;
constexpr uint32_t kLongest = 1 << 20;  // in bytes; longer than any valid message

// Returns the header of a message. Both numbers are little-endian, as on all machines that the engine runs on, so no
// conversion is needed.
std::string head(uint32_t kind, uint32_t length) {
  std::string bytes(kHead, '\0');
  std::memcpy(bytes.data(), &kind, 4);
  std::memcpy(bytes.data() + 4, &length, 4);
  return bytes;
}

int connectTo(const std::string& path) {
  sockaddr_un address{};
  address.sun_family = AF_UNIX;
  // The path must leave room for a final zero, which the zeroed address already contains.
  if (path.size() >= sizeof address.sun_path) return -1;
  path.copy(address.sun_path, path.size());
  int file = socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  if (file >= 0 && ::connect(file, reinterpret_cast<sockaddr*>(&address), sizeof address) < 0) {
    ::close(file);
    return -1;
  }
  return file;
}

}  // namespace

// Only prepares the state; the next pump() connects. Clearing notBefore_ lets a new application
// connect without the wait that a rejected one caused.
void ChatClient::open(const String& application) {
  close();
  application_ = application;
  activity_ = nullptr;
  activityWaits_ = false;
  notBefore_ = {};
}

void ChatClient::close() {
  if (file_ >= 0) ::close(file_);
  file_ = -1;
  ready_ = false;
  application_ = nullptr;
}

// Replaces an activity that is still waiting, so only the latest one is sent.
void ChatClient::show(const Record& activity) {
  activity_ = activity;
  activityWaits_ = true;
}

void ChatClient::answer(const String& user, bool accepted) {
  if (ready_) command(accepted ? "SEND_ACTIVITY_JOIN_INVITE" : "CLOSE_ACTIVITY_JOIN_REQUEST", {{"user_id", user}});
}

void ChatClient::connect() {
  const char* folder = std::getenv("XDG_RUNTIME_DIR");
  const std::string path = std::string(folder && *folder ? folder : "/tmp") + "/discord-ipc-";
  // Tries the sockets numbered 0 to 9 and keeps the first that accepts.
  for (int i = 0; i < 10 && file_ < 0; ++i) file_ = connectTo(path + std::to_string(i));
  // Remains of an earlier connection would shift the message boundaries of the new one.
  received_.clear();
  unsent_.clear();
  if (file_ >= 0) send(kHandshake, Record{{"v", 1}, {"client_id", application_}});
}

void ChatClient::disconnect(const EventHandler& handler, int code, const String& reason) {
  // If the client rejected the connection, waits a minute before the next attempt.
  if (!ready_) notBefore_ = Clock::now() + std::chrono::minutes(1);
  ::close(file_);
  file_ = -1;
  ready_ = false;
  // Called last, when the state is already reset, so the handler may call open() or close().
  handler("DISCONNECTED", {{"code", code}, {"message", reason}});
}

void ChatClient::send(int kind, const Value& content) {
  // A string is sent unchanged, because a pong must repeat the ping's text and stringify() would
  // add quotes.
  const std::string text = content.isString() ? content.toString().str() : Json::stringify(content).str();
  unsent_ += head(static_cast<uint32_t>(kind), static_cast<uint32_t>(text.size())) + text;
}

void ChatClient::command(const char* name, const Record& arguments, const char* event) {
  Record message{{"cmd", name}, {"args", arguments}, {"nonce", Value(++nonce_).toString()}};
  if (event) message.set("evt", event);
  send(kFrame, message);
}

void ChatClient::flush() {
  // May send only a part; the rest stays queued for the next call. MSG_NOSIGNAL prevents a closed
  // connection from ending the program with SIGPIPE.
  ssize_t count = unsent_.empty() ? 0 : ::send(file_, unsent_.data(), unsent_.size(), MSG_NOSIGNAL);
  if (count > 0) unsent_.erase(0, static_cast<size_t>(count));  // errors ignored: read() detects a closed connection
}

bool ChatClient::read() {
  char bytes[4096];
  for (;;) {
    ssize_t count = ::recv(file_, bytes, sizeof bytes, 0);
    if (count < 0 && errno == EINTR) continue;
    // EAGAIN means that nothing more has arrived yet, so the connection still stands. A count of 0
    // means that the other side closed it.
    if (count < 1) return count < 0 && errno == EAGAIN;
    received_.append(bytes, static_cast<size_t>(count));
    if (received_.size() > kLongest) return true;  // the next call reads the rest, which limits the memory
  }
}

void ChatClient::pump(const EventHandler& handler) {
  if (!application_ || application_.isEmpty()) return;
  if (file_ < 0 && Clock::now() >= notBefore_) connect();
  if (file_ < 0) return;
  flush();
  // Acted on only after the loop, so messages that arrived before the connection closed are still
  // handled, such as a close message with its reason.
  const bool isConnected = read();
  size_t at = 0;
  // Checks file_ each time, because handling a message can close the connection.
  while (file_ >= 0 && received_.size() - at >= kHead) {
    uint32_t kind, length;
    std::memcpy(&kind, received_.data() + at, 4);
    std::memcpy(&length, received_.data() + at + 4, 4);
    if (length > kLongest) return disconnect(handler, 2, "Invalid message");
    // Waits for the rest of the message: with 25 bytes received and a length of 20, only 17 follow
    // the header. Once 28 are there, the message is handled and at moves on by 28.
    if (received_.size() - at - kHead < length) break;
    handleMessage(static_cast<int>(kind), std::string_view(received_).substr(at + kHead, length), handler);
    at += kHead + length;
  }
  received_.erase(0, at);
  if (file_ < 0) return;
  if (!isConnected) return disconnect(handler, 1, "Pipe closed");
  if (ready_ && activityWaits_) sendActivity();
  flush();
}

void ChatClient::sendActivity() {
  Record arguments{{"pid", static_cast<int>(getpid())}};
  // If show() was given null, the command goes out without an activity.
  if (activity_) arguments.set("activity", activity_);
  command("SET_ACTIVITY", arguments);
  activityWaits_ = false;
}

void ChatClient::handleMessage(int kind, const String& text, const EventHandler& handler) {
  if (kind == kPing) return send(kPong, text);
  if (kind != kFrame && kind != kClose) return;
  Record message;
  try {
    message = Json::parse(text).to<Record>();
  } catch (...) {  // invalid JSON counts as an empty message
  }
  if (!message) message = Record::make();
  if (kind == kClose) return disconnect(handler, message.get<int>("code"), message.get<String>("message"));
  Record data = message.get<Record>("data");
  if (!data) data = Record::make();
  const String event = message.get<String>("evt");
  if (event == "READY"_s) {
    ready_ = true;
    // This also clears activityWaits_, so pump() doesn't send the same activity again.
    if (activity_) sendActivity();  // a client that was restarted doesn't know the activity
    for (const char* wanted : {"ACTIVITY_JOIN", "ACTIVITY_SPECTATE", "ACTIVITY_JOIN_REQUEST"})
      command("SUBSCRIBE", Record::make(), wanted);
  }
  // Messages without an event name end here and don't reach the handler.
  if (event) handler(event, data);
}

}  // namespace jivo::backend::system::net
