// The only logger: prints coloured lines with time and level on the console. Traces of scripts and messages of the
// frameworks are sent here, too.
#pragma once

#include "jivo/backend/system/Level.h"
#include "jivo/backend/utils/ConsoleColor.h"
#include "runtime/runtime.h"

namespace jivo::backend::system {

using utils::ConsoleColor;

class Logs : public Object {
 public:
  static inline bool __showing = false;  // a line is being printed
  static inline Function nativeTrace;    // function that printed traces before init() replaced it

  // Prints the messages of the platform layer (window, audio device) through this logger. Must be called before the
  // window and the audio device are opened, or their errors would be missing.
  HIDDEN static void redirectPlatformLogs();
  static void init();  // redirects the traces of scripts and the game framework's messages to this logger
  // Returns a piece of a line for traceColored(): a record with text and color.
  static Record logText(const String& text, int color = ConsoleColor::LIGHTGRAY);
  static void trace(const String& text, int level = Level::INFO, int color = ConsoleColor::LIGHTGRAY);
  static void traceColored(const Array<Record>& text, int level = Level::INFO);
  // Prepends time and level to "text" itself, not to a copy.
  static Array<Record> prepareColoredTrace(const Array<Record>& text, int level = Level::INFO);
  static void __showInConsole(const Array<Record>& text);
  // Whether to print a message. False if it was repeated too often: then it is only counted.
  HIDDEN static bool passRateLimit(const String& message, int level, const String& place = ""_s);
  HIDDEN static int errorCount() { return errors_; }  // errors logged so far

 private:
  static inline int errors_ = 0;
};

}  // namespace jivo::backend::system
