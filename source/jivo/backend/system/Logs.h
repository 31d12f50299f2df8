// The only writer of diagnostics: coloured lines with time and level on the console. The traces of
// scripts and the messages of the frameworks end here too.
#pragma once

#include "jivo/backend/system/Level.h"
#include "jivo/backend/utils/ConsoleColor.h"
#include "runtime/runtime.h"

namespace jivo::backend::system {

using utils::ConsoleColor;

class Logs : public Object {
 public:
  static inline bool __showing = false;  // a line is being printed
  static inline Function nativeTrace;    // where traces went before init

  // Before anything can go wrong with window and sound.
  HIDDEN static void redirectPlatformLogs();
  static void init();  // takes over the traces of scripts and the game framework's messages
  // A piece of a line: a record with text and color.
  static Record logText(const String& text, int color = ConsoleColor::LIGHTGRAY);
  static void trace(const String& text, int level = Level::INFO, int color = ConsoleColor::LIGHTGRAY);
  static void traceColored(const Array<Record>& text, int level = Level::INFO);
  // Puts time and level in front, into the same array.
  static Array<Record> prepareColoredTrace(const Array<Record>& text, int level = Level::INFO);
  static void __showInConsole(const Array<Record>& text);
  // Whether a message is to be printed, or only counted because it comes again and again.
  HIDDEN static bool passRateLimit(const String& message, int level, const String& place = ""_s);
  HIDDEN static int errorCount() { return errors_; }  // lines so far

 private:
  static inline int errors_ = 0;
};

}  // namespace jivo::backend::system
