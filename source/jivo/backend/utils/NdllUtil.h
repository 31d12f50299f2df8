// Native libraries that a mod ships as "ndlls/NAME-windows.ndll"; lime/system/CFFI.h tells what must be in them.
// What is missing is logged, and the function that comes back does nothing.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class NdllUtil : public Object {
 public:
  static inline String os = "windows";  // that is how mods name them, whatever runs here

  static Function getFunction(const String& ndll, const String& name, int args);
  static Function getFunctionFromPath(const String& ndll, const String& name, int args);
  static void noop() {}
};

}  // namespace jivo::backend::utils
