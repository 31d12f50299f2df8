// Loads functions of native libraries, which mods contain as "ndlls/NAME-windows.ndll". lime/system/CFFI.h describes
// their format. If a library or function is missing, logs that and returns a function that does nothing.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

class NdllUtil : public Object {
 public:
  static inline String os = "windows";  // part of the file names in mods, also on other systems

  static Function getFunction(const String& ndll, const String& name, int args);
  static Function getFunctionFromPath(const String& ndll, const String& name, int args);
  static void noop() {}
};

}  // namespace jivo::backend::utils
