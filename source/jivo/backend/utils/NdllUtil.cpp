/*
 * Resolves a native function by library path, name and argument count. A failed lookup yields noop
 * instead of null, so the caller can call the result without checking it. The lookup by library
 * name builds the path first and wraps what it finds.
 */
#include "jivo/backend/utils/NdllUtil.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "lime/system/CFFI.h"
#include "openfl/utils/Assets.h"
#include "runtime/Reflect.h"

namespace jivo::backend::utils {

using openfl::utils::Assets;
using system::Level;
using system::Logs;

Function NdllUtil::getFunction(const String& ndll, const String& name, int args) {
  // With the default os, "foo" becomes "foo-windows". The lookup runs once, here, and the returned
  // function keeps its result.
  const Function found = getFunctionFromPath(assets::Paths::ndll(ndll + "-"_s + os), name, args);
  return variadic([found](const Array<Value>& arguments) {
    // Checked at each call: 25 arguments pass, 26 throw.
    if (arguments.length() > 25) throwError("Too many arguments");
    return Reflect::callMethod({}, found, arguments);
  });
}

Function NdllUtil::getFunctionFromPath(const String& ndll, const String& name, int args) {
  if (!Assets::exists(ndll)) {
    Logs::trace("Couldn't find ndll at "_s + ndll + "."_s, Level::WARNING);
    return noop;
  }
  const String path = Assets::getPath(ndll);
  const Function found = path ? lime::system::CFFI::load(path, name, args) : Function();
  if (found) return found;
  Logs::trace(
      "Method "_s + name + " in ndll "_s + ndll + " with "_s + Value(args).toString() + " args was not found."_s,
      Level::ERROR);
  return noop;
}

}  // namespace jivo::backend::utils
