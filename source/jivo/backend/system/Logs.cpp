/*
 * Turns script traces, framework messages and direct calls into coloured console lines. init() and
 * redirectPlatformLogs() install the adapters, which choose level and colour for their source.
 * Errors and warnings from Flixel and Lime must first get through passRateLimit(). traceColored()
 * then counts errors, has the prefix added and writes the line. Suppressed errors are counted as
 * well, so errorCount() includes repeats.
 */
#include "jivo/backend/system/Logs.h"

#include <cstdio>
#include <ctime>
#include <unordered_map>

#include "flixel/system/frontEnds/LogFrontEnd.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "lime/system/System.h"
#include "lime/utils/Log.h"
#include "runtime/Advice.h"
#include "runtime/Trace.h"

namespace jivo::backend::system {
namespace {

using flixel::system::debug::log::LogStyle;
using lime::utils::LogLevel;

struct Tag {
  const char* text;
  int color;
};
// Indexed by Level, so the order must match its constants. The texts are all 13 characters wide,
// which keeps the messages aligned.
constexpr Tag tags[] = {{" INFORMATION ", ConsoleColor::CYAN},
                        {"   WARNING   ", ConsoleColor::DARKYELLOW},
                        {"    ERROR    ", ConsoleColor::DARKRED},
                        {"    TRACE    ", ConsoleColor::GRAY},
                        {"   VERBOSE   ", ConsoleColor::DARKMAGENTA}};

void onTrace(const Value& value, const Record& position) {
  Array<Record> line{Logs::logText(position["fileName"].toString() + ":"_s + position["lineNumber"].toString() + ": "_s,
                                   ConsoleColor::CYAN),
                     Logs::logText(value.toString())};
  if (auto more = position.get<Array<Value>>("customParams"))
    for (const Value& extra : more) line.push(Logs::logText(","_s + extra.toString()));
  Logs::traceColored(line, Level::TRACE);
}

void onFlixelLog(const Value& data, const Ref<LogStyle>& style) {
  const char* prefix = "[FLIXEL]";
  int level = Level::INFO;
  int color = ConsoleColor::LIGHTGRAY;
  // A style that matches none of these branches keeps INFO and light grey.
  if (style == LogStyle::CONSOLE) {
    prefix = "> ";
    color = ConsoleColor::WHITE;
  } else if (style == LogStyle::ERROR) {
    level = Level::ERROR;
    color = ConsoleColor::RED;
  } else if (style == LogStyle::NORMAL) {
    color = ConsoleColor::WHITE;
  } else if (style == LogStyle::NOTICE) {
    level = Level::VERBOSE;
    color = ConsoleColor::GREEN;
  } else if (style == LogStyle::WARNING) {
    level = Level::WARNING;
    color = ConsoleColor::YELLOW;
  }
  auto elements = data.to<Array<Value>>();
  // A value that isn't an array is treated as a list of one. In a list, each element gets its own
  // line.
  if (!elements) elements = {data};
  for (const Value& element : elements)
    if (level == Level::INFO || level == Level::VERBOSE || Logs::passRateLimit(element.toString(), level))
      Logs::trace(String(prefix) + " "_s + element.toString(), level, color);
}

void onLimeLog(int level, const String& text) {
  // Lime gives severe levels the lower numbers, so this limits errors and warnings but lets info,
  // debug and verbose messages through.
  if (level <= LogLevel::WARN && !Logs::passRateLimit(text, level == LogLevel::ERROR ? Level::ERROR : Level::WARNING))
    return;
  switch (level) {
    case LogLevel::ERROR: return Logs::trace(text, Level::ERROR, ConsoleColor::RED);
    case LogLevel::WARN: return Logs::trace(text, Level::WARNING, ConsoleColor::YELLOW);
    case LogLevel::INFO: return Logs::trace(text, Level::INFO, ConsoleColor::RED);
    case LogLevel::VERBOSE: return Logs::trace(text, Level::VERBOSE);
    default: std::printf("%s\n", text.c_str());  // debug messages: without time and level
  }
}

}  // namespace

void Logs::init() {
  // Must run only once: a second call would store onTrace itself as the native function.
  nativeTrace = traceOutput;
  traceOutput = onTrace;
  flixel::system::frontEnds::LogFrontEnd::onLogs = onFlixelLog;
}

void Logs::redirectPlatformLogs() {
  lime::utils::Log::output = onLimeLog;
  adviceOutput = [](const String& text) { trace(text, Level::WARNING, ConsoleColor::YELLOW); };
}

// Returns false for repeated messages, because an error in an update would be logged 120 times a second. Instead, one
// line per second says how many messages were suppressed. A message is printed again if it hasn't occurred for two
// seconds and some frames (a single frame may take longer than two seconds). Messages that differ only in digits count
// as the same.
bool Logs::passRateLimit(const String& message, int level, const String& place) {
  struct Moment {
    double time;
    int frame;
  };
  static std::unordered_map<std::string, Moment> seen;
  static double counted = 0;
  static int others = 0;
  const double now = lime::system::System::seconds();
  const Moment moment{now, Heap::frames};
  const auto isForgotten = [&](const Moment& last) { return now - last.time > 2 && moment.frame - last.frame > 10; };
  std::string what = place.str();
  for (char c : message.view())
    if (c < '0' || c > '9') what += c;
  // Dropping forgotten entries doesn't change the result, because a new message and a forgotten
  // one are both printed. Recent entries stay, even if there are more than 1000.
  if (seen.size() > 1000) std::erase_if(seen, [&](const auto& one) { return isForgotten(one.second); });
  const auto [entry, fresh] = seen.try_emplace(what, moment);
  // The exchange renews the time even if the message is suppressed. Of messages at 0, 1.5 and 3
  // seconds only the first is printed, because the third comes just 1.5 seconds after the second.
  if (fresh || isForgotten(std::exchange(entry->second, moment))) {
    // Starts the second that the summary covers, unless suppressed messages are still waiting to
    // be reported.
    if (others == 0) counted = now;
    return true;
  }
  // A suppressed error doesn't reach traceColored(), which counts the printed ones.
  errors_ += level == Level::ERROR;
  ++others;
  // No timer writes the summary: it comes with the first suppressed message after the second is
  // over, and its number covers different messages together.
  if (now - counted >= 1) {
    const int count = std::exchange(others, 0);
    counted = now;
    trace("... and "_s + Value(count).toString() + " more such lines"_s, Level::WARNING);
  }
  return false;
}

Record Logs::logText(const String& text, int color) { return {{"text", text}, {"color", color}}; }

void Logs::trace(const String& text, int level, int color) { traceColored({logText(text, color)}, level); }

void Logs::traceColored(const Array<Record>& text, int level) {
  errors_ += level == Level::ERROR;
  __showInConsole(prepareColoredTrace(text, level));
}

Array<Record> Logs::prepareColoredTrace(const Array<Record>& text, int level) {
  // A level outside the table, such as 7, gets the tag of INFO instead of reading past the end.
  const Tag& tag = tags[level >= 0 && level <= Level::VERBOSE ? level : Level::INFO];
  time_t now = std::time(nullptr);
  tm local;
  localtime_r(&now, &local);
  char clock[16];
  std::strftime(clock, sizeof clock, "%H:%M:%S", &local);
  Array<Record> line = text;
  // Prepends the pieces from last to first, which gives "[  14:05:09  | INFORMATION ] text".
  line.unshift(logText("] "_s));
  line.unshift(logText(tag.text, tag.color));
  line.unshift(logText("  |"_s));
  line.unshift(logText(clock, ConsoleColor::DARKMAGENTA));
  line.unshift(logText("[  "_s));
  return line;
}

void Logs::__showInConsole(const Array<Record>& text) {
  // Converts all pieces before the line is written, because toString() may run scripts, which may log or throw. Lines
  // of several threads don't mix, because every caller holds the global lock.
  std::vector<std::pair<String, int>> pieces;
  for (const Record& piece : text)
    pieces.emplace_back(piece["text"].toString(), piece.get("color", static_cast<int>(ConsoleColor::LIGHTGRAY)));
  __showing = true;
  for (auto& [piece, color] : pieces) {
    utils::NativeAPI::setConsoleColors(color, ConsoleColor::BLACK);
    std::fwrite(piece.c_str(), 1, piece.view().size(), stdout);
  }
  utils::NativeAPI::setConsoleColors(ConsoleColor::NONE, ConsoleColor::BLACK);
  std::fputs("\r\n", stdout);
  std::fflush(stdout);
  __showing = false;
}

}  // namespace jivo::backend::system
