#include "lime/system/CFFI.h"

#include <dlfcn.h>

#include "runtime/Files.h"

namespace lime::system {
namespace {

enum Kind : int { kNull, kBool, kInt, kFloat, kText };

struct Plain {
  int kind;
  double number;
  const char* text;  // in a result, valid until the next call
};
using Primitive = Plain (*)(const Plain* arguments, int count);

Value call(Primitive primitive, const Array<Value>& values, int count) {
  std::vector<Plain> arguments;
  std::vector<String> texts;  // keeps the text pointers in "arguments" valid
  for (int i = 0; i < count; ++i) {
    Value value = i < values.length() ? values[i] : Value();
    Kind kind = value.isNull()    ? kNull
                : value.isBool()  ? kBool
                : value.isInt()   ? kInt
                : value.isFloat() ? kFloat
                                  : kText;
    if (kind == kText) texts.push_back(value.toString());
    arguments.push_back(
        {kind, value.isBool() ? value.rawBool() : value.toFloat(), kind == kText ? texts.back().c_str() : nullptr});
  }
  Plain result = primitive(arguments.data(), count);
  switch (result.kind) {
    case kBool: return result.number != 0;
    case kInt: return Value(result.number).toInt();
    case kFloat: return result.number;
    case kText: return result.text;
    default: return {};
  }
}

}  // namespace

Function CFFI::load(const String& library, const String& method, int count) {
  std::string path = files::find(library.view());
  // dlopen looks for a name without a slash among the libraries of the system, so "./" is put before relative paths.
  void* handle = path.empty() ? nullptr : dlopen((path[0] == '/' ? path : "./" + path).c_str(), RTLD_NOW | RTLD_LOCAL);
  void* symbol = handle ? dlsym(handle, ("vantor_" + method.str()).c_str()) : nullptr;
  if (!symbol) return {};
  return variadic([primitive = reinterpret_cast<Primitive>(symbol), count](const Array<Value>& arguments) {
    return call(primitive, arguments, count);
  });
}

}  // namespace lime::system
