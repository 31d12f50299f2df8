// Another program without a window of its own, its input and output in our hands:
//
//   var process = new HiddenProcess("git", ["log", "-1"]);
//   var text = process.stdout.readAll().toString();
//   if (process.exitCode() == 0) trace(text);
//
// Read to the end before waiting for the exit code: a program that nobody listens to may stop and wait.
#pragma once

#include "jivo/backend/utils/native/Stdin.h"
#include "jivo/backend/utils/native/Stdout.h"

namespace jivo::backend::utils::native {

class HiddenProcess : public Object {
 public:
  Ref<ProcessHandle> p;
  Ref<Stdout> stdout;
  Ref<Stdout> stderr;
  Ref<Stdin> stdin;

  // Without arguments the command goes to the shell.
  void construct(const String& command, const Array<String>& arguments = nullptr, bool detached = false);

  virtual int getPid();
  virtual int exitCode(bool block = true);  // waits in any case
  virtual void close();                     // the pipes; the program goes on
  virtual void kill();
};

}  // namespace jivo::backend::utils::native
