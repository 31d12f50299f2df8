// Functions of native libraries that a mod contains. Such a library needs no headers of the engine: it exports C
// functions of this form, whose names begin with "vantor_".
//
//  struct Plain { int kind; double number; const char* text; };  // kind: 0 null, 1 Bool, 2 Int, 3 Float, 4 String
//   struct Plain vantor_add(const struct Plain* arguments, int count) {
//     return (struct Plain){3, arguments[0].number + arguments[1].number, 0};
//   }
#pragma once

#include "runtime/runtime.h"

namespace lime::system {

class CFFI : public Object {
 public:
  // Returns null if the library or the function is missing.
  static Function load(const String& library, const String& method, int arguments = 0);
};

}  // namespace lime::system
