#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::interfaces {

// Object with an offset for each of its animations.
class IOffsetCompatible {
 public:
  virtual void addOffset(const String& name, double x = 0, double y = 0) = 0;

 protected:
  ~IOffsetCompatible() = default;
};

}  // namespace jivo::backend::system::interfaces
