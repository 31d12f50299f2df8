// Time to parse a 20 MB chart with our parser and with nlohmann-json.
#include <chrono>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "runtime/Json.h"
#include "runtime/JsonParser.h"

namespace {

// The size is checked only between strum lines of 5,000 notes, so the text ends up somewhat longer
// than asked for. Times have ten significant digits, such as 130.4347826 for note 1, which gives
// the parsers long fractions to read.
String chart(size_t size) {
  std::string text = R"({"stage":"park at night","scrollSpeed":2.7,"strumLines":[)";
  for (int line = 0; text.size() < size; ++line) {
    text += line ? "," : "";
    text += R"({"characters":["dad"],"type":0,"position":"dad","strumPos":[0.25,50],"notes":[)";
    for (int note = 0; note < 5000; ++note) {
      char row[120];
      std::snprintf(row, sizeof row, R"(%s{"time":%.10g,"id":%d,"sLen":%d,"type":%d})", note ? "," : "",
                    note * 130.43478260869566, note % 4, note % 7 ? 0 : 260, note % 3);
      text += row;
    }
    text += "]}";
  }
  return String(text + R"(],"events":[],"noteTypes":["Alt Anim","Hurt \"Note\""]})");
}

// Returns seconds but prints milliseconds: 20,000,000 bytes in 0.1 s are shown as 100 ms and 200
// MB/s.
template <class Parse>
double best(const char* name, size_t bytes, Parse parse) {
  double seconds = 1e9;
  for (int round = 0; round < 9; ++round) {
    auto start = std::chrono::steady_clock::now();
    parse();
    seconds = std::min(seconds, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  std::printf("%-14s %7.1f ms  %6.0f MB/s\n", name, seconds * 1000, bytes / seconds / 1e6);
  return seconds;
}

}  // namespace

int main() {
  World::Lock lock;
  String text = chart(20'000'000);
  // Both times include freeing the previous round's result.
  Value ours;
  double own = best("JsonParser", text.view().size(), [&] { ours = JsonParser::parse(text); });
  nlohmann::json theirs;
  double other = best("nlohmann-json", text.view().size(), [&] { theirs = nlohmann::json::parse(text.view()); });
  // A ratio of times, so 0.3 s against 0.1 s prints 3.00, and below 1 our parser is the slower
  // one.
  std::printf("JsonParser is %.2f times as fast\n", other / own);
  // Our result is written out and read again by the other parser, so that both sides have the same
  // type. The comma operator makes 1 the exit code after the message.
  if (nlohmann::json::parse(Json::stringify(ours).view()) != theirs) return std::puts("The parsed values differ"), 1;
}
