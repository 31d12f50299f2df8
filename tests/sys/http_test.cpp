/*
 * Fetches from servers on this machine and compares what comes back, or the error's text, with
 * what is expected. Plain HTTP is answered by WebServer, whose handlers run on its thread and note
 * requests in strings of the test; these are read once the fetch has returned. HTTPS is answered
 * by an openssl process with certificates made on the spot. Connection::stepTimeout and
 * SSL_CERT_FILE hold for the whole process, so the tests that change them set them again
 * afterwards.
 */
#include "sys/net/Http.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "Shell.h"
#include "runtime/Files.h"
#include "sys/WebServer.h"
#include "sys/net/Connection.h"

using sys::net::Http;

namespace {

// Puts status and body, or the message of the error, into one text, so that a table can hold both
// kinds of result. "204 " is a 204 with an empty body.
std::string get(const std::string& url) {
  try {
    Http::Response response = Http::fetch({.url = url});
    return std::to_string(response.status) + " " + response.body;
  } catch (const std::exception& error) {
    return error.what();
  }
}

TEST(Http, UnderstandsWhatServersAnswer) {
  // Declared before the server, as its thread uses both until it is destroyed.
  std::string answer, request;
  WebServer server([&](const std::string& heard) {
    request = heard;
    return answer;
  });
  // A length of 3 cuts "abcd" to "abc", and without a length the body goes on until the connection
  // closes. Sizes of chunks are hexadecimal, so A stands for ten bytes, and what follows a
  // semicolon is skipped. A 100 is passed over for the answer after it, and a 204 has no body
  // whatever its length says.
  const struct {
    const char *answer, *result;
  } cases[] = {
      {"HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nabcd", "200 abc"},
      {"HTTP/1.0 404 Not Found\r\n\r\nto the end", "404 to the end"},
      {"HTTP/1.1 200 OK\r\nTRANSFER-encoding: Chunked\r\n\r\n3;x=1\r\nabc\r\nA\r\n0123456789\r\n0\r\n\r\n",
       "200 abc0123456789"},
      {"HTTP/1.1 100 Continue\r\n\r\nHTTP/1.1 204 No Content\r\nContent-Length: 9\r\n\r\n", "204 "},
      {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", "The server's answer ended too early"},
      {"HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\nabc", "The server's answer is too large"},
      {"HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nffffffffffffffff\r\n", "The server's answer is too large"},
      {"HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nxyz\r\n", "The server's answer makes no sense"},
      {"SSH-2.0\r\n\r\n", "The server's answer makes no sense"},
  };
  for (const auto& each : cases) {
    answer = each.answer;
    EXPECT_EQ(get(server.url("/")), each.result) << each.answer;
  }
  answer = WebServer::answer("");
  get(server.url("/a b?ü=1#part"));
  // The space and the two UTF-8 bytes of "ü" are escaped, and the part after "#" is not sent.
  EXPECT_EQ(request.substr(0, request.find('\r')), "GET /a%20b?%C3%BC=1 HTTP/1.1");
  Http::fetch({.url = server.url(""), .method = "POST", .headers = {{"X", "y"}}, .body = "text"});
  EXPECT_TRUE(request.starts_with("POST / HTTP/1.1\r\n") && request.ends_with("X: y\r\nContent-Length: 4\r\n\r\ntext"))
      << request;

  for (const char* wrong : {"", "x", "file:///etc/passwd", "http://", "http://a:b/", "http://a:99999/", "http://me@a/"})
    EXPECT_EQ(get(wrong), "Invalid URL") << wrong;
  // Sent as it is, the line break would end the request line and make "X: y" a header of its own.
  EXPECT_NE(get(server.url("/\r\nX: y")).find("Line breaks"), std::string::npos);
  // Nothing is expected to listen on port 1. The reason after the colon comes from the system, so
  // only the start is compared.
  EXPECT_NE(get("http://127.0.0.1:1/").find("Can't reach 127.0.0.1: "), std::string::npos);
  // The empty answer below keeps the connection open in silence, so the fetch can end only by this
  // limit.
  sys::net::Connection::stepTimeout = std::chrono::milliseconds(50);
  answer = "";
  EXPECT_EQ(get(server.url("/")), "The server takes too long");
  sys::net::Connection::stepTimeout = std::chrono::seconds(15);
}

TEST(Http, FollowsToOtherAddresses) {
  // In the first case "e" replaces the last part of the path, and the slash in its query counts
  // for nothing. In the second, ".." leads from /b/ to the root. "//c/d" keeps only the scheme,
  // and "?e" keeps the path and replaces the query.
  const struct {
    const char *base, *address, *result;
  } addresses[] = {
      {"http://a/b/c?d", "e?f=/g", "http://a/b/e?f=/g"},
      {"http://a/b/c", "../x/./y/", "http://a/x/y/"},
      {"http://a/b/c", "/x/..", "http://a/"},
      {"https://a:8/b", "//c/d", "https://c/d"},
      {"http://a/b/c?d", "?e", "http://a/b/c?e"},
      {"http://a/b", "https://c/d", "https://c/d"},
  };
  for (const auto& each : addresses) EXPECT_EQ(Http::resolve(each.base, each.address), each.result);

  std::string secrets;
  // Made before the server that redirects to it, whose handler asks for its address, and so
  // destroyed after it.
  WebServer other([&](const std::string& request) {
    secrets += request;
    return WebServer::answer("elsewhere");
  });
  WebServer server([&](const std::string& request) {
    if (request.starts_with("GET /loop")) return WebServer::redirect("/loop");
    if (request.starts_with("GET /file")) return WebServer::redirect("file:///etc/passwd");
    if (request.starts_with("GET /303")) return WebServer::redirect("/away", "303 See Other");
    return WebServer::redirect(other.url("/"), "307 Temporary Redirect");
  });
  EXPECT_EQ(get(server.url("/loop")), "Too many redirects");
  EXPECT_EQ(get(server.url("/file")), "Invalid URL");
  // This one is not followed: the caller gets the redirect itself, with the body that
  // WebServer::redirect() gives it.
  EXPECT_EQ(get(server.url("/303")), "303 more");
  // The other server differs only in its port, and that is enough for the authorization header to
  // be left out, in whatever case it is written. Other headers go along.
  EXPECT_EQ(Http::fetch({.url = server.url("/"), .headers = {{"authorization", "secret"}, {"X", "y"}}}).body,
            "elsewhere");
  EXPECT_EQ(secrets.find("secret"), std::string::npos) << "what is meant for one server is not for another";
  EXPECT_NE(secrets.find("X: y"), std::string::npos);
}

TEST(Http, SpeaksOnlyWithServersThatTheSystemTrusts) {
  const std::string folder = testing::TempDir() + "tls/";
  files::write(folder + "hello.txt", "secure");
  // Makes a key and a certificate signed with that same key, so the .pem file can serve both as
  // the server's certificate and as the list of trusted ones.
  const auto certificate = [&](const std::string& name) {
    const std::string command = "cd " + shellWord(folder) +
                                " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 "
                                "-nodes -days 2 -subj /CN=" +
                                name + " -addext subjectAltName=DNS:" + name + " -keyout " + name + ".key -out " +
                                name + ".pem 2>/dev/null";
    EXPECT_EQ(std::system(command.c_str()), 0);
  };
  // Serves the folder until the pipe closes; tells its port first.
  const auto ask = [&](const std::string& name, const std::string& trusted) {
    // Port 0 lets the system choose. The server ends after one connection, and the timeout ends it
    // if none comes, so pclose() doesn't wait forever.
    const std::string command = "cd " + shellWord(folder) +
                                " && exec timeout 60 openssl s_server -accept 127.0.0.1:0 -WWW -naccept 1 -cert " +
                                name + ".pem -key " + name + ".key 2>/dev/null";
    FILE* server = popen(command.c_str(), "r");
    std::string port;
    for (char line[200]; std::fgets(line, sizeof line, server);)
      if (std::string text = line; text.starts_with("ACCEPT")) {
        port = text.substr(text.rfind(':') + 1, text.size() - text.rfind(':') - 2);
        break;
      }
    // OpenSSL takes its trusted certificates from this file instead of the system's, so nothing
    // has to be installed.
    setenv("SSL_CERT_FILE", (folder + trusted + ".pem").c_str(), 1);
    std::string answer = get("https://localhost:" + port + "/hello.txt");
    unsetenv("SSL_CERT_FILE");
    pclose(server);
    return answer;
  };
  certificate("localhost");
  certificate("other");
  EXPECT_EQ(ask("localhost", "localhost"), "200 secure");
  // The name is right here, but the certificate isn't trusted. Below it is the other way round:
  // trusted, but made out to "other" while the address says localhost.
  EXPECT_TRUE(ask("localhost", "other").starts_with("No secure connection"));
  EXPECT_TRUE(ask("other", "other").starts_with("No secure connection")) << "a certificate of somebody else";
}

}  // namespace
