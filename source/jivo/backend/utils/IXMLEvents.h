#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Object that is notified before a data file sets one of its properties.
class IXMLEvents {
 public:
  virtual void onPropertySet(const String& property, const Value& value) = 0;

 protected:
  ~IXMLEvents() = default;
};

}  // namespace jivo::backend::utils
