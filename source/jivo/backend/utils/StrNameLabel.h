#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// A name, and the label that is shown for it.
class StrNameLabel : public Object {
 public:
  String name;
  String label;
  void construct(const String& name, const String& label) {
    this->name = name;
    this->label = label;
  }
};

}  // namespace jivo::backend::utils
