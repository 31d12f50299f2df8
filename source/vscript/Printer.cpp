#include "vscript/Printer.h"

namespace vscript {

namespace {

String messageOf(const Ref<ErrorDef>& e) {
  auto text = [&] { return e->get<String>(0); };
  switch (e->index()) {
    case 0: {
      int code = e->get<int>(0);
      // Half of a surrogate pair is no text that a console or a log could show.
      bool half = code >= 0xD800 && code < 0xE000;
      String shown = code == 0 ? "EOF (End Of File)"_s : half ? "\uFFFD"_s : String::fromCharCode(code);
      return "Invalid character: '"_s + shown + "' ("_s + Value(code).toString() + ")"_s;
    }
    case 1: return "Unexpected token: \""_s + text() + "\""_s;
    case 2: return "Unterminated string"_s;
    case 3: return "Unterminated comment"_s;
    case 4: return "Invalid preprocessor ("_s + text() + ")"_s;
    case 5: return "Unknown variable: "_s + text();
    case 6: return "Invalid iterator: "_s + text();
    case 7: return "Invalid operator: "_s + text();
    case 8: return "Invalid access to field "_s + text();
    case 10: return "Invalid class: "_s + text() + " was not found."_s;
    case 11: return "Custom Class named "_s + text() + " already exists."_s;
    default: return text();
  }
}

}  // namespace

String Printer::errorToString(const Ref<Error>& e) {
  return e->origin + ":"_s + Value(e->line).toString() + ": "_s + messageOf(e->e);
}

}  // namespace vscript
