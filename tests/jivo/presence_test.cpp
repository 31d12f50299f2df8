// What the player does, told to a chat client of the test's own.
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <thread>

#include "jivo/Game.h"
#include "jivo/backend/system/net/ChatClient.h"
#include "runtime/Json.h"

namespace {

// Listens where the chat client does, and speaks with one game at a time.
class Client {
 public:
  // The game is only ever given the folder, through XDG_RUNTIME_DIR, so it has to find the socket
  // that ends in 3 by itself.
  explicit Client(const std::filesystem::path& folder) : path_(folder / "discord-ipc-3") { listen(); }
  ~Client() {
    hangUp();
    ::close(listening_);
  }
  // ASSERT_EQ only works in a function that returns void, which a constructor isn't, so this is a
  // method of its own.
  void listen() {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    // At most one byte less than the field is copied. The braces above zeroed the address, so the
    // path still ends with a null byte.
    path_.string().copy(address.sun_path, sizeof address.sun_path - 1);
    listening_ = socket(AF_UNIX, SOCK_STREAM, 0);
    ASSERT_EQ(bind(listening_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    // With room for one waiting connection the game's connect succeeds before accept() is called.
    // That is what lets one thread pump the game first and accept afterwards.
    ASSERT_EQ(::listen(listening_, 1), 0);
  }
  // Waits until a game connects, without a limit, so the game must have been pumped first. Only
  // the reads that follow give up after 20 seconds, and then hear() says "nothing".
  void accept() {
    game_ = ::accept(listening_, nullptr, nullptr);
    timeval patience{20, 0};
    setsockopt(game_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
  }
  // May be called again, as the destructor does after a test has hung up: the -1 keeps a closed
  // descriptor from being closed twice.
  void hangUp() {
    if (game_ >= 0) ::close(game_);
    game_ = -1;
  }
  // A message is eight bytes of head, the kind and the length of the text, and then the text
  // itself. The range counts from the start of the head, so 0 to 30 sends the head and 22 bytes of
  // text, and a second call from 30 sends the rest.
  void say(uint32_t kind, const std::string& text, size_t from = 0, size_t to = std::string::npos) {
    uint32_t head[] = {kind, static_cast<uint32_t>(text.size())};
    std::string all = std::string(reinterpret_cast<char*>(head), 8) + text;
    all = all.substr(from, to - from);
    // Without MSG_NOSIGNAL a game that has closed its end would kill the whole test program by
    // SIGPIPE, where now only this expectation fails.
    EXPECT_EQ(send(game_, all.data(), all.size(), MSG_NOSIGNAL), static_cast<ssize_t>(all.size()));
  }
  // The next message, its kind in front.
  std::string hear() {
    uint32_t head[2];
    // MSG_WAITALL gathers all eight bytes even if they arrive in pieces. Fewer mean that the game
    // hung up or the time ran out.
    if (recv(game_, head, 8, MSG_WAITALL) != 8) return "nothing";
    std::string text(head[1], '\0');
    if (head[1] && recv(game_, text.data(), text.size(), MSG_WAITALL) != static_cast<ssize_t>(text.size()))
      return "half a message";
    return std::to_string(head[0]) + text;
  }

 private:
  std::filesystem::path path_;
  int listening_ = -1;
  int game_ = -1;
};

const char* const kReady =
    R"({"cmd":"DISPATCH","evt":"READY","data":{"v":1,"user":{"id":"7","username":"ann","discriminator":"0042","global_name":"Ann"}}})";

TEST(ChatClient, KeepsUpAConnectionThatComesAndGoes) {
  World::Lock lock;
  Game folder;
  setenv("XDG_RUNTIME_DIR", folder.folder.c_str(), 1);
  std::string events;
  // Each event becomes one line, its name directly followed by its data as JSON, so the order and
  // the number of events can be compared as well.
  const auto heard = [&](const String& event, const Record& data) {
    events += event.str() + Json::stringify(data).str() + "\n";
  };
  jivo::backend::system::net::ChatClient game;
  Client client(folder.folder);
  game.open("");
  game.pump(heard);  // without the id of an application nobody is called, or accept() would wait now
  game.open("123");
  game.pump(heard);
  client.accept();
  EXPECT_EQ(client.hear(), R"(0{"v":1,"client_id":"123"})");
  // Nobody has said READY yet, so neither presence may go out now. Only the later one is expected
  // below, with the nonce 1.
  game.show(Record{{"details", "old"}});
  game.show(Record{{"details", "né\"w"}});
  client.say(1, kReady, 0, 30);
  game.pump(heard);
  EXPECT_EQ(events, "") << "half a message is none";
  client.say(1, kReady, 30);
  // A message of kind 3 has to come back as kind 4 with the same text. It is answered last, after
  // the presence and the three subscriptions.
  client.say(3, "\"hello\"");
  game.pump(heard);
  EXPECT_EQ(client.hear(), "1{\"cmd\":\"SET_ACTIVITY\",\"args\":{\"pid\":" + std::to_string(getpid()) +
                               ",\"activity\":{\"details\":\"né\\\"w\"}},\"nonce\":\"1\"}");
  // The closing quote is part of what is looked for, as ACTIVITY_JOIN alone would also be found in
  // ACTIVITY_JOIN_REQUEST.
  for (const char* event : {"ACTIVITY_JOIN\"", "ACTIVITY_SPECTATE\"", "ACTIVITY_JOIN_REQUEST\""})
    EXPECT_NE(client.hear().find(event), std::string::npos);
  EXPECT_EQ(client.hear(), "4\"hello\"");

  client.hangUp();
  game.pump(heard);
  EXPECT_NE(events.find(R"(DISCONNECTED{"code":1,"message":"Pipe closed"})"), std::string::npos) << events;
  game.pump(heard);
  client.accept();
  client.hear();
  client.say(1, kReady);
  game.pump(heard);
  EXPECT_NE(client.hear().find("né"), std::string::npos) << "a client that was started anew is told again";

  // A new id while a connection is still open. The greeting is read and dropped, and the events
  // are cleared so that the hang-up just made isn't counted below.
  game.open("wrong");
  client.hangUp();
  game.pump(heard);
  client.accept();
  client.hear();
  events.clear();
  client.say(2, R"({"code":4000,"message":"Invalid Client ID"})");
  // The second pump must add nothing: a refusal is reported once, with its own code, and not again
  // as a closed pipe.
  game.pump(heard);
  game.pump(heard);
  EXPECT_EQ(events, "DISCONNECTED{\"code\":4000,\"message\":\"Invalid Client ID\"}\n");
  unsetenv("XDG_RUNTIME_DIR");
}

TEST(Presence, IsWhatTheModsScriptSays) {
  Game game;
  setenv("XDG_RUNTIME_DIR", game.folder.c_str(), 1);
  // The id is a number here and must reach the client as the text "42". A logoKey of null leaves
  // the key at "icon", while logoText is taken over.
  game.write("mods/M/data/config/discord.json", R"({"clientID": 42, "logoKey": null, "logoText": "Mine"})");
  // The first presence is cancelled by the script's own handler and never sent. The second gets
  // its "!" there and arrives as "a!", with the join secret but without the button.
  game.write("mods/M/data/discord.hx", R"(
    import jivo.backend.utils.DiscordUtil; import lime.app.Application;
    function onReady(user) {
      trace(user.handle + " " + DiscordUtil.ready + " " + DiscordUtil.user.globalName);
      DiscordUtil.changePresenceAdvanced({details: "cancelled"});
      DiscordUtil.changePresenceAdvanced({details: "a", state: "b", startTimestamp: 5, joinSecret: "s", button1Label: "x", button1Url: "y"});
    }
    function onDiscordPresenceUpdate(event) {
      if (event.presence.details == "cancelled") event.cancel();
      event.presence.details += "!";
    }
    function onJoinRequest(user) DiscordUtil.respond(user.userId, DiscordUtil.REPLY_YES);
    function onDisconnected(code, message) {
      trace(code + message + DiscordUtil.lastPresence.details);
      Application.current.exit(0);
    }
    function destroy() trace("destroyed");
  )");
  Client client(game.folder);
  std::string heard;
  // The client needs a thread of its own because run() keeps this one busy until the script exits.
  // Hanging up is what ends the game, through onDisconnected, and it may only come after the five
  // messages were heard.
  std::thread chat([&] {
    client.accept();
    heard = client.hear() + "\n";
    client.say(1, kReady);
    client.say(1, R"({"evt":"ACTIVITY_JOIN_REQUEST","data":{"user":{"id":"9","username":"bob","discriminator":"0"}}})");
    for (int i = 0; i < 5; ++i) heard += client.hear() + "\n";
    client.hangUp();
  });
  game.run("-mod M -nocolor", 100000);
  // The thread writes to heard, so it must have ended before the text is read.
  chat.join();
  unsetenv("XDG_RUNTIME_DIR");
  EXPECT_NE(heard.find(R"("client_id":"42")"), std::string::npos);
  EXPECT_NE(heard.find(R"("activity":{"type":0,"state":"b","details":"a!","timestamps":{"start":5},)"
                       R"("assets":{"large_image":"icon","large_text":"Mine"},"secrets":{"join":"s"}})"),
            std::string::npos)
      << heard;
  EXPECT_NE(heard.find(R"({"cmd":"SEND_ACTIVITY_JOIN_INVITE","args":{"user_id":"9"})"), std::string::npos) << heard;
  EXPECT_TRUE(game.says("[Discord] Connected to User Ann (ann#42)")) << game.output;
  // The discriminator "0042" is shown as 42. The second line is the code 1, the message "Pipe
  // closed" and the last details "a!" run together.
  EXPECT_EQ(traced(game), "ann#42 true Ann\n1Pipe closeda!\ndestroyed\n") << game.output;
}

TEST(Presence, ChangesWithTheMod) {
  Game game;
  const std::string told =
      "function hello() trace('%'); function destroy() trace('end of %'); "
      "import jivo.backend.utils.DiscordUtil; ";
  // Puts the name in place of each percent sign, so that every trace tells whose script it came
  // from.
  const auto script = [&](const std::string& name, const std::string& more = "") {
    std::string text = told;
    for (size_t at; (at = text.find('%')) != std::string::npos;) text.replace(at, 1, name);
    return text + more;
  };
  game.write("mods/A/data/discord.hx", script("A"));
  game.write("mods/B/data/discord.hx", script("B", "DiscordUtil.currentID = 'other';"));
  game.write("mods/A/data/config/discord.json", "{broken");
  game.write("mods/A/data/global.hx", R"(
    import jivo.backend.utils.DiscordUtil; import jivo.backend.assets.ModsFolder; import flixel.util.FlxTimer;
    var frame = 0;
    function update(elapsed) {
      if (++frame != 3) return;
      DiscordUtil.call("hello");
      ModsFolder.switchMod("B");
    }
  )");
  game.write("mods/B/data/global.hx", R"(
    import jivo.backend.utils.DiscordUtil;
    function update(elapsed) if (DiscordUtil.script != null) { DiscordUtil.call("hello"); disableScript(); }
  )");
  game.run("-mod A -nocolor", 30);
  EXPECT_EQ(game.exitCode, 0);
  EXPECT_TRUE(game.says("Couldn't load Discord RPC configuration: ")) << game.output;
  // B's script ends once before its hello is heard and once more at the end, so two copies of it
  // were run, and the broken configuration of A kept neither mod's script from running.
  EXPECT_EQ(traced(game), "A\nend of A\nend of B\nB\nend of B\n") << game.output;
}

}  // namespace
