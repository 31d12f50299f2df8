/*
 * Records where an error happened and turns call stacks into records and text for scripts.
 * remember() saves raw native addresses and the script frames of the current thread, replacing
 * those of the previous error. ofError() later resolves the addresses to names and puts the script
 * frames first. callStack(), in contrast, asks for the script frames of the present moment and
 * contains no native ones.
 */
#include "runtime/CallStack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>

// Supplies the current script frames. While it is null, stacks simply have no script part.
std::vector<CallFrame> (*CallStack::scripts)() = nullptr;

namespace {

constexpr int kDepth = 24;
// Return addresses from the stack of the last error. They are resolved to function names (symbols) only on request,
// because doing it at once would slow down every throw.
thread_local void* addresses[kDepth];
thread_local int depth = 0;
thread_local std::vector<CallFrame> scriptFrames;

// Returns an empty frame if the address has no symbol. For example, "a::B::run(int)" gives type
// "a.B" and method "run".
CallFrame describe(void* address) {
  CallFrame frame;
  Dl_info info;
  if (!dladdr(address, &info) || !info.dli_sname) return frame;
  int failed = 0;
  char* readable = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &failed);
  // Names that aren't mangled, such as those of C functions, fail to demangle and are used as they
  // are. "readable" is then null, which free() accepts.
  std::string name = failed ? info.dli_sname : readable;
  std::free(readable);
  name = name.substr(0, name.find_first_of("(<["));  // without parameters, template arguments and ABI tags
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

void CallStack::remember() noexcept {
  // Keeps the innermost kDepth calls; callers further out are lost.
  depth = backtrace(addresses, kDepth);
  // An exception that left this noexcept function would end the program.
  try {
    scriptFrames = scripts ? scripts() : std::vector<CallFrame>();
  } catch (...) {
  }
}

std::vector<CallFrame> CallStack::ofError() {
  std::vector<CallFrame> frames = scriptFrames;
  // Skips the frames of remember() and of functions that throw, such as throwError().
  for (int i = 1; i < depth; ++i)
    if (CallFrame frame = describe(addresses[i]); !frame.type.empty() || !frame.method.starts_with("throw"))
      frames.push_back(frame);
  return frames;
}

namespace {

// A frame without a file gets a null "file", which makes itemToString() leave out file and line.
Array<Record> records(const std::vector<CallFrame>& frames) {
  auto stack = Array<Record>::make();
  for (const CallFrame& frame : frames)
    stack.push(Record{{"file", frame.file.empty() ? Value() : Value(String(frame.file))},
                      {"line", frame.line},
                      {"type", String(frame.type)},
                      {"method", String(frame.method)}});
  return stack;
}

}  // namespace

Array<Record> CallStack::callStack() { return records(scripts ? scripts() : std::vector<CallFrame>()); }
Array<Record> CallStack::exceptionStack() { return records(ofError()); }

String CallStack::toString(const Array<Record>& stack) {
  String text = ""_s;
  for (const Record& item : stack) text += "Called from "_s + itemToString(item) + "\n"_s;
  return text;
}

// Compares the printed form, so frames that differ only in a line number count as equal if they
// have no file.
bool CallStack::equalItems(const Record& a, const Record& b) { return itemToString(a) == itemToString(b); }

String CallStack::exceptionToString(const Value& error) {
  return "Exception: "_s + error.toString() + "\n"_s + toString(exceptionStack());
}

String CallStack::itemToString(const Record& item) {
  if (!item) return "nowhere"_s;
  auto type = item.get<String>("type"_s, ""_s), method = item.get<String>("method"_s, ""_s);
  String text = method.isEmpty() ? "a local function"_s : type.isEmpty() ? method : type + "."_s + method;
  if (!item["file"_s]) return text;
  return text + " ("_s + item["file"_s].toString() + " line "_s + item["line"_s].toString() + ")"_s;
}
