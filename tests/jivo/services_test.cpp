// What mods reach beyond the game: servers, threads, native libraries.
#include <gtest/gtest.h>

#include "jivo/Game.h"
#include "jivo/backend/system/github/GitHub.h"
#include "jivo/backend/system/net/Socket.h"
#include "jivo/backend/utils/HttpUtil.h"
#include "runtime/Json.h"
#include "sys/WebServer.h"
#include "sys/thread/Thread.h"

namespace jivo::backend {
namespace {

using system::github::GitHub;
using system::github::GitHubException;
using system::net::Socket;
using utils::HttpUtil;

// An empty result means nothing was thrown, so a test can compare one string for success and
// failure alike.
template <class Call>
std::string errorOf(Call call) {
  try {
    call();
  } catch (...) {
    return currentErrorText().str();
  }
  return "";
}

// Both ends of a connection.
std::pair<Ref<Socket>, Ref<Socket>> connected() {
  Ref<sys::net::Host> here = make<sys::net::Host>("127.0.0.1");
  Ref<Socket> server = make<Socket>(), client = make<Socket>();
  // Any error from host counts as a port in use: with 21000 and 21001 taken, the loop ends up
  // listening on 21002.
  int port = 21000;
  while (!errorOf([&] { server->host(here, port); }).empty()) ++port;
  // Connecting doesn't wait here, so "Blocking" is the expected outcome and not a failure. The
  // server has to be listening by now, or there would be nothing to accept below.
  EXPECT_EQ(errorOf([&] { client->connect(here, port); }), "Blocking");
  return {server->acceptConnection(), client};
}

TEST(LineSocket, KeepsEveryLineWhole) {
  World::Lock lock;
  auto [a, b] = connected();
  // With nothing sent yet, read gives null at once instead of waiting, which is why the later
  // reads sit in loops.
  EXPECT_FALSE(b->read());
  // A line end inside the text doesn't split it. A typed backslash and n arrives as a real line
  // end too, so the reader can't tell the two apart.
  EXPECT_TRUE(a->write("one") && a->write("two\nlines, \\n typed") && a->write(""));
  for (const char* line : {"one", "two\nlines, \n typed", ""}) {
    // Only null keeps the loop going. The empty third line ends it like any other text.
    String heard;
    while (!(heard = b->read())) {
    }
    EXPECT_EQ(heard, line);
  }
  EXPECT_FALSE(b->read());

  // More than the system takes at once: the rest goes first, and nobody else's line gets into it.
  const std::string large(16 << 20, 'x');
  // True means accepted, not delivered: part of the 16,777,216 bytes is still waiting. Until that
  // is gone the next write is refused, and its text is dropped rather than queued.
  EXPECT_TRUE(a->write(large));
  EXPECT_FALSE(a->write("too early"));
  // Reading on the sending end also pushes out the rest of its text. Without a->read() in this
  // loop, b would wait for bytes that nobody sends.
  String heard;
  while (!(heard = b->read())) a->read();
  EXPECT_TRUE(heard.view() == large);
  EXPECT_TRUE(a->write("last"));
  // This goes around the line-wise write, so no line end follows. After the close b still gets
  // "last", but the unfinished piece is never handed out as a line.
  a->socket->write("half a line");
  a->destroy();
  while (!(heard = b->read())) {
  }
  EXPECT_EQ(heard, "last");
  EXPECT_FALSE(b->read());
  // The first writes after the other end has closed can still succeed, because the system learns
  // of it only from the reply. The loop ends when write answers false.
  while (b->write("into nothing")) {
  }
}

TEST(HttpUtil, GetsTextsAndSaysWhyNot) {
  World::Lock lock;
  std::string agent;
  WebServer server([&](const std::string& request) {
    // "User-Agent: " is 12 characters long, and both names tested below have 7. Each request
    // overwrites agent, so after a redirect it holds what the last one sent.
    agent = request.substr(request.find("User-Agent: ") + 12, 7);
    if (request.starts_with("GET /moved")) return WebServer::redirect("/a");
    if (request.starts_with("GET /lost")) return WebServer::redirect("/broken");
    if (request.starts_with("GET /broken")) return WebServer::answer("", "500 Oops");
    return WebServer::answer("héllo");
  });
  // Following a redirect prints a note, so capturing has to begin before the request.
  testing::internal::CaptureStdout();
  EXPECT_EQ(HttpUtil::requestText(server.url("/moved")), "héllo");
  EXPECT_NE(testing::internal::GetCapturedStdout().find("Redirected with status code: "), std::string::npos);
  EXPECT_EQ(agent, "request");
  // The name is shared by all requests, so it is put back below for whatever runs next.
  HttpUtil::userAgent = "Vantor!";
  // The length counts bytes: "héllo" has five letters, but é takes two bytes in UTF-8.
  EXPECT_EQ(HttpUtil::requestBytes(server.url("/a"))->length, 6);
  EXPECT_EQ(agent, "Vantor!");
  HttpUtil::userAgent = "request";
  // The status comes from the page the redirect leads to, not from the redirect itself.
  EXPECT_EQ(errorOf([&] { HttpUtil::requestText(server.url("/lost")); }), "Http Error #500");
  EXPECT_EQ(errorOf([&] { HttpUtil::requestText(nullptr); }), "Invalid URL");
}

TEST(GitHub, AnswersOrTellsItsHandler) {
  World::Lock lock;
  WebServer server([&](const std::string& request) {
    // Cuts the path out of the request line: in "GET /users/ann HTTP/1.1" it starts at 4 and the
    // next space is at 14, which leaves 10 characters.
    const std::string path = request.substr(4, request.find(' ', 4) - 4);
    if (path == "/repos/a/b/contributors") return WebServer::answer(R"([{"login": "ann"}])");
    // An object with a documentation_url is taken as an error report, even if that field is null,
    // as for /orgs/x.
    if (path == "/repos/a/c/contributors")
      return WebServer::answer(R"({"message": "No", "documentation_url": "here"})");
    if (path == "/users/ann") return WebServer::answer(R"({"login": "ann"})");
    if (path == "/orgs/x") return WebServer::answer(R"({"documentation_url": null})");
    if (path == "/orgs/x/members") return WebServer::answer("{broken");
    return WebServer::answer("", "404 Not Found");
  });
  // The address is static, so the real one is kept and put back at the end of the requests.
  const std::string real = std::exchange(GitHub::address, server.url(""));
  std::string errors;
  // The prefix shows which errors came as a GitHubException; a plain HTTP failure reaches the same
  // handler without it.
  const Function onError = [&](const Ref<Exception>& error) {
    errors += (error.as<GitHubException>() ? "GitHub: " : "") + error->message.str() + "\n";
  };
  EXPECT_EQ(GitHub::getContributors("a", "b", onError).length(), 1);
  EXPECT_EQ(GitHub::getUser("ann", onError).to<Record>().get<String>("login"), "ann");
  EXPECT_EQ(errors, "");
  // After the handler is told, calls for a list give an empty one and calls for a single thing
  // give null.
  EXPECT_EQ(GitHub::getContributors("a", "c", onError).length(), 0);
  EXPECT_TRUE(GitHub::getOrganization("x", onError).isNull());
  EXPECT_EQ(GitHub::getReleases("a", "b", onError).length(), 0);
  EXPECT_EQ(errors,
            "GitHub: [GitHubException] No (Check here)\n"
            "GitHub: [GitHubException] (No message) (Check null)\n"
            "Http Error #404\n");
  // Without a handler, even unreadable JSON ends quietly in an empty list.
  EXPECT_EQ(GitHub::getOrganizationMembers("x").to<Array<Value>>().length(), 0);
  GitHub::address = real;

  const Value releases = Json::parse(R"([{"n": 1}, {"n": 2, "prerelease": true}, null, {"n": 3, "draft": true}])");
  // A missing flag counts as false and the null entry is always dropped, so release 1 stays in
  // each case, while 2 and 3 depend on their switches.
  const auto kept = [&](bool prereleases, bool drafts) {
    std::string numbers;
    for (const Value& each : GitHub::filterReleases(releases.to<Array<Value>>(), prereleases, drafts))
      numbers += each.to<Record>()["n"].toString().str();
    return numbers;
  };
  EXPECT_EQ(kept(true, false) + " " + kept(false, false) + " " + kept(true, true), "12 1 123");
}

// A mod that does all of it, in the real program.
TEST(Mod, ReachesServersThreadsAndLibraries) {
  // A POST gets its own body back, which lets the script show how its data was encoded.
  WebServer web([](const std::string& request) {
    if (request.starts_with("GET /none")) return WebServer::answer("", "404 Not Found");
    return WebServer::answer(request.starts_with("POST") ? request.substr(request.find("\r\n\r\n") + 4) : "news");
  });
  // Greets, and sends back what it hears in two pieces.
  int listening = socket(AF_INET, SOCK_STREAM, 0);
  // The port stays 0, so the system picks a free one; getsockname then tells which, for the script
  // to connect to.
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  ASSERT_EQ(bind(listening, reinterpret_cast<sockaddr*>(&address), size), 0);
  listen(listening, 1);
  getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size);
  // Ends when the script's socket closes and recv returns 0, which is what lets the join below
  // finish.
  std::thread server([=] {
    int client = accept(listening, nullptr, nullptr);
    char bytes[100];
    for (ssize_t count; (count = recv(client, bytes, sizeof bytes, 0)) > 0;) {
      // The pause makes it likely that the script first reads half a line. The closing line end is
      // the client's own, echoed with its bytes. MSG_NOSIGNAL keeps a send to a closed connection
      // from killing the test.
      send(client, "you sa", 6, MSG_NOSIGNAL);
      usleep(30000);
      const std::string rest = "id: " + std::string(bytes, static_cast<size_t>(count));
      send(client, rest.data(), rest.size(), MSG_NOSIGNAL);
    }
    close(client);
  });

  Game game;
  // The exported name carries a prefix that the script leaves out: it asks for "add" with 2
  // arguments.
  game.write("sum.c", R"(
    struct Plain { int kind; double number; const char* text; };
    struct Plain vantor_add(const struct Plain* a, int count) {
      return (struct Plain){3, a[0].number + a[1].number, 0};
    })");
  std::filesystem::create_directories(game.folder / "mods/M/ndlls");
  const std::string command =
      "cd " + shellWord(game.folder.string()) + " && cc -shared -fPIC -o mods/M/ndlls/sum-windows.ndll sum.c";
  ASSERT_EQ(std::system(command.c_str()), 0);
  // Adds 0 to 999, which makes 499500, and sets a variable that only the global script declares.
  game.write("mods/M/data/worker.hx", R"(
    function count(to) { var sum = 0; for (i in 0...to) sum += i; shared = "from the thread"; return sum; })");
  // Five things raise done: the socket, the safe thread and three loaders. Setting it to 6 makes
  // the exit run once. The repeating thread is run again after its throw and after plain returns;
  // on its fourth try it spins forever, and the program must still exit.
  game.write("mods/M/data/global.hx", R"(
    import jivo.backend.system.net.Socket; import sys.net.Host; import lime.app.Application;
    import jivo.backend.utils.EngineUtil; import jivo.backend.utils.ThreadUtil; import jivo.backend.utils.NdllUtil;
    import jivo.backend.utils.HttpUtil; import openfl.net.URLLoader; import openfl.net.URLRequest;
    import openfl.events.Event; import openfl.events.IOErrorEvent; import openfl.net.URLLoaderDataFormat;
    public var shared = "";
    var web = ")" + web.url("/") + R"(";
    var done = 0;

    var socket = new Socket();
    try socket.connect(new Host("127.0.0.1"), )" +
                                          std::to_string(ntohs(address.sin_port)) + R"() catch (e:Dynamic) trace(e);
    var greeted = false;

    var worker = EngineUtil.startMultithreadedScript("assets/data/worker.hx");
    worker.call("count", [1000]);

    var add = NdllUtil.getFunction("sum", "add", 2);
    trace(add(1, 2.5) + " " + NdllUtil.getFunction("none", "add", 2)(1));
    trace(NdllUtil.getFunction("sum", "subtract", 2)());
    trace(Reflect.callMethod(null, add, [for (i in 0...25) i]));
    try Reflect.callMethod(null, add, [for (i in 0...26) i]) catch (e:Dynamic) trace(e);

    var tries = 0;
    ThreadUtil.createSafe(function() { tries++; if (tries == 1) throw "first try"; if (tries > 3) while (true) {} }, true);
    ThreadUtil.createSafe(function() {
      var text = HttpUtil.requestText(web);
      try HttpUtil.requestText(web + "none") catch (e:Dynamic) text += " " + e;
      trace(text); done++;
    });

    var loader = new URLLoader();
    loader.addEventListener(Event.COMPLETE, function(e) { trace(loader.data); done++; });
    var request = new URLRequest(web); request.method = "POST"; request.data = {a: "b c", d: 1};
    loader.load(request);
    var fields = new URLLoader(); fields.dataFormat = URLLoaderDataFormat.VARIABLES;
    fields.addEventListener(Event.COMPLETE, function(e) { trace(fields.data); done++; });
    var answer = new URLRequest(web); answer.method = "POST"; answer.data = "key=YQ==&plain&&text=a%20b";
    fields.load(answer);
    var lost = new URLLoader(new URLRequest(web + "none"));
    lost.addEventListener(IOErrorEvent.IO_ERROR, function(e) { trace(e.text); done++; });

    function update(elapsed) {
      if (!greeted) greeted = socket.write("hello\nyou");
      var line = socket.read();
      if (line != null) { trace(line); socket.destroy(); done++; }
      if (done == 5 && worker.callEnded && tries > 3) {
        done = 6;
        trace(worker.returnValue + " " + shared);
        Application.current.exit(0);
      }
    })");
  game.run("-mod M -nocolor", 5000);
  server.join();
  close(listening);
  EXPECT_EQ(game.exitCode, 0);
  // Order isn't checked, since threads and loaders finish as they like. In the form data, "YQ=="
  // keeps its equals signs, "plain" gets an empty value and the gap in "&&" adds nothing.
  for (const char* line :
       {"Blocking", "3.5 null", "Couldn't find ndll at assets/ndlls/none-windows.ndll.",
        "Method subtract in ndll assets/ndlls/sum-windows.ndll with 2 args was not found.", "Too many arguments",
        "first try", "news Http Error #404", "a=b%20c&d=1", "{key: YQ==, plain: , text: a b}", ": Http Error #404",
        "you said: hello\nyou", "499500 from the thread"})
    EXPECT_TRUE(game.says(line)) << line << "\n" << game.output;
}

}  // namespace
}  // namespace jivo::backend
