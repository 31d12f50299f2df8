/*
 * Passes a traced value, with its file and line, to a replaceable output function.
 */
#include "runtime/Trace.h"

#include <cstdio>

Function traceOutput = [](const Value& value, const Record& position) {
  std::printf("%s:%s: %s\n", position["fileName"].toString().c_str(), position["lineNumber"].toString().c_str(),
              value.toString().c_str());
  // Without the flush, a crash could swallow lines still buffered for a pipe or file.
  std::fflush(stdout);
};

void trace(const Value& value, const char* file, int line) {
  traceOutput(value, Record{{"fileName", file}, {"lineNumber", line}});
}
