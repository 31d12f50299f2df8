#pragma once

#include "vscript/Error.h"
#include "vscript/ExprDef.h"

namespace vscript {

// Turns trees and types back into source text, and errors into messages.
class Printer : public Object {
 public:
  static String errorToString(const Ref<Error>& e);
};

}  // namespace vscript
