/*
 * Drops messages above the current level, puts the speaker's name in front of the others and
 * passes them to the output function or the console.
 */
#include "lime/utils/Log.h"

#include <cstdio>

#include "runtime/Reflect.h"

namespace lime::utils {
namespace {

void write(int level, const char* mark, const Value& message, const Value& info) noexcept {
  if (Log::level < level) return;
  World::Lock lock;
  try {
    // A string is the speaker's name itself; a record is asked for className. So "Timer" gives
    // "[Timer] text".
    Value speaker = info.isString() ? info : Reflect::field(info, "className"_s);
    std::string text = message.toString().str();
    if (!speaker.isNull()) text = "[" + speaker.toString().str() + "] " + text;
    if (Log::output && level != LogLevel::DEBUG) {
      Log::output(level, String(text), info);
      return;
    }
    std::printf("%s%s\n", mark, text.c_str());
    std::fflush(stdout);
  } catch (...) {
    // Reached also when output throws, which keeps that error away from the code that logs.
    std::fputs("A log message could not be written\n", stderr);
  }
}

}  // namespace

void Log::error(const Value& message, const Value& info) { write(LogLevel::ERROR, "ERROR ", message, info); }
void Log::warn(const Value& message, const Value& info) { write(LogLevel::WARN, "WARNING ", message, info); }
void Log::info(const Value& message, const Value& info) { write(LogLevel::INFO, "", message, info); }
void Log::debug(const Value& message, const Value& info) { write(LogLevel::DEBUG, "", message, info); }
void Log::verbose(const Value& message, const Value& info) { write(LogLevel::VERBOSE, "", message, info); }

}  // namespace lime::utils
