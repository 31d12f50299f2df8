#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Hears which of its properties a data file sets, before it does.
class IXMLEvents {
 public:
  virtual void onPropertySet(const String& property, const Value& value) = 0;

 protected:
  ~IXMLEvents() = default;
};

}  // namespace jivo::backend::utils
