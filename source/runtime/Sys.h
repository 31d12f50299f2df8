// The program itself and the system it runs on.
#pragma once

#include "runtime/Input.h"
#include "runtime/Output.h"

class Sys : public Object {
 public:
  static void print(const Value& value);
  static void println(const Value& value);
  static Ref<Input> stdin();
  static Ref<Output> stdout();
  static Ref<Output> stderr();

  static Array<String> args();
  static String getEnv(const String& name);                     // null when it isn't set
  static void putEnv(const String& name, const String& value);  // null removes the variable
  static Map<String, String> environment();
  static String getCwd();  // with a slash at the end
  static void setCwd(const String& folder);
  static String systemName();
  static String programPath();

  static double time();     // Unix time: seconds since 1970
  static double cpuTime();  // CPU time of this process, in seconds
  static void sleep(double seconds);
  // Runs a program and returns its exit code. If "arguments" is null, the shell runs "command" as a command line.
  static int command(const String& command, const Array<String>& arguments = nullptr);
  static void exit(int code);  // ends the program immediately, without destructors
  // exit() calls this first, on the same thread.
  HIDDEN static inline void (*beforeExit)(int code) = nullptr;
};
