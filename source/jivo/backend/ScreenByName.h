// Screens that stand above their caller in the house are opened by the names of their classes.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend {

// Null when this build has none of that name.
template <class Screen>
Ref<Screen> screenByName(const String& className, const Array<Value>& arguments = Array<Value>::make()) {
  Class* type = Class::byName(className);
  return type ? type->create(arguments.object()->data(), arguments.length()).to<Ref<Screen>>() : nullptr;
}

}  // namespace jivo::backend
