#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::macros {

// Preprocessor defines of scripts: the names that #if can test, and their values.
class DefinesMacro : public Object {
 public:
  STATIC_READER(Ref<MapObject>, defines);
  static Ref<MapObject> get_defines();  // a new map each time
};

}  // namespace jivo::backend::system::macros
