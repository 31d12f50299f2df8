// Runs another program as a child process, and gives access to its input and output:
//
//   var process = new Process("git", ["log", "-1"]);
//   var text = process.stdout.readAll().toString();
//   if (process.exitCode() == 0) trace(text);
//
// Read the output to its end before you wait for the exit code: a program blocks when the pipe for its output is full.
#pragma once

#include "runtime/Input.h"
#include "runtime/Output.h"
#include "sys/io/ProcessHandle.h"

namespace sys::io {

// Standard input of a program. Writing throws Eof if the program has closed its input or ended.
class ProcessInput : public Output {
 public:
  Ref<ProcessHandle> p;

  void construct(const Ref<ProcessHandle>& process = {}) { p = process; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void close() override;  // the program then finds the end of its input (EOF)
};

// Standard output or standard error of a program.
class ProcessOutput : public Input {
 public:
  Ref<ProcessHandle> p;
  bool out = true;  // true: standard output; false: standard error

  void construct(const Ref<ProcessHandle>& process = {}, bool output = true) {
    p = process;
    out = output;
  }
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override;
};

class Process : public Object {
 public:
  Ref<ProcessHandle> p;
  Ref<ProcessOutput> stdout;
  Ref<ProcessOutput> stderr;
  Ref<ProcessInput> stdin;

  // If "arguments" is null, the shell runs "command" as a command line.
  void construct(const String& command, const Array<String>& arguments = nullptr, bool detached = false);

  virtual int getPid();
  virtual int exitCode(bool block = true);  // waits for the program to end, even if "block" is false
  virtual void close();                     // closes the pipes; the program keeps running
  virtual void kill();

 protected:
  void start(const String& command, const Array<String>& arguments, bool detached);
};

}  // namespace sys::io
