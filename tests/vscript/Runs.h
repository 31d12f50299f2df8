// Runs a script and writes down what can be seen of it: traced lines, errors (after "!"), and at the
// end the result. Floats carry an "f", so that they can be told from Ints.
#pragma once

#include "runtime/Trace.h"
#include "vscript/Interp.h"
#include "vscript/Parser.h"

struct Runs {
  Ref<vscript::Interp> interp = make<vscript::Interp>();
  std::string seen;

  explicit Runs(bool reports = true) {
    for (const char* name : {"Std", "Math", "Reflect", "Type", "Int", "Float", "String", "Array"})
      interp->variables.set(name, Class::byName(name));
    interp->variables.set("trace", Function([this](const Value& value) { note(show(value)); }));
    interp->variables.set("interp", interp);
    if (reports) interp->errorHandler = [this](const Ref<vscript::Error>& error) { note("!"_s + error->toString()); };
  }
  ~Runs() { interp->resetVariables(); }

  static String show(const Value& value) { return value.isFloat() ? value.toString() + "f"_s : value.toString(); }
  void note(const String& line) {
    if (!seen.empty()) seen += " | ";
    seen += line.view();
  }
  static Ref<vscript::Expr> parse(const String& source) {
    auto parser = make<vscript::Parser>();
    parser->allowTypes = parser->allowMetadata = parser->allowJSON = true;
    return parser->parseString(source, "t"_s);
  }
  // Everything seen since the last time.
  std::string run(const String& source) {
    try {
      Value result = interp->execute(parse(source));
      if (!result.isNull() || seen.empty()) note(show(result));
    } catch (...) {
      note("thrown "_s + currentErrorText());
    }
    return std::exchange(seen, {});
  }
};
