// Another program, its input and output in our hands:
//
//   var process = new Process("git", ["log", "-1"]);
//   var text = process.stdout.readAll().toString();
//   if (process.exitCode() == 0) trace(text);
//
// Read to the end before waiting for the exit code: a program that nobody listens to may stop and wait.
#pragma once

#include "runtime/Input.h"
#include "runtime/Output.h"
#include "sys/io/ProcessHandle.h"

namespace sys::io {

// What a program reads. Throws an Eof when it doesn't listen any more.
class ProcessInput : public Output {
 public:
  Ref<ProcessHandle> p;

  void construct(const Ref<ProcessHandle>& process = {}) { p = process; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void close() override;  // the program comes to the end of its input
};

// What it says, or what it complains about.
class ProcessOutput : public Input {
 public:
  Ref<ProcessHandle> p;
  bool out = true;  // false: its errors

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

  // Without arguments the command goes to the shell.
  void construct(const String& command, const Array<String>& arguments = nullptr, bool detached = false);

  virtual int getPid();
  virtual int exitCode(bool block = true);  // waits in any case
  virtual void close();                     // the pipes; the program goes on
  virtual void kill();

 protected:
  void start(const String& command, const Array<String>& arguments, bool detached);
};

}  // namespace sys::io
