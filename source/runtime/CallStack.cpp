#include "runtime/CallStack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>

namespace callStack {

std::vector<CallFrame> (*scripts)() = nullptr;

namespace {

constexpr int kDepth = 24;
// Addresses only: names are looked up when somebody reads them, which is nearly never.
thread_local void* addresses[kDepth];
thread_local int depth = 0;
thread_local std::vector<CallFrame> scriptFrames;

CallFrame describe(void* address) {
  CallFrame frame;
  Dl_info info;
  if (!dladdr(address, &info) || !info.dli_sname) return frame;
  int failed = 0;
  char* readable = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &failed);
  std::string name = failed ? info.dli_sname : readable;
  std::free(readable);
  name = name.substr(0, name.find_first_of("(<["));  // without arguments, templates and labels
  size_t end = name.rfind("::");
  frame.method = end == std::string::npos ? name : name.substr(end + 2);
  for (size_t i = 0; end != std::string::npos && i < end; ++i) {
    if (name[i] != ':')
      frame.type += name[i];
    else if (!frame.type.ends_with('.'))
      frame.type += '.';
  }
  return frame;
}

}  // namespace

void remember() noexcept {
  depth = backtrace(addresses, kDepth);
  try {
    scriptFrames = scripts ? scripts() : std::vector<CallFrame>();
  } catch (...) {
  }
}

std::vector<CallFrame> ofError() {
  std::vector<CallFrame> frames = scriptFrames;
  // Without this file and those who throw for others.
  for (int i = 1; i < depth; ++i)
    if (CallFrame frame = describe(addresses[i]); !frame.type.empty() || !frame.method.starts_with("throw"))
      frames.push_back(frame);
  return frames;
}

}  // namespace callStack
