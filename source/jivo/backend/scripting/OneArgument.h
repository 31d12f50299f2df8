// The argument list of a hook that takes one value, for calls in every frame or for every note: the list is used
// again, so that they cost no memory.
//
//   pack->call("update"_s, OneArgument(elapsed));
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::scripting {

class OneArgument {
 public:
  explicit OneArgument(const Value& value) : list_(std::exchange(spare_, nullptr)) {
    if (!list_) list_ = {Value()};  // a hook was called from within a hook
    list_.set(0, value);
  }
  ~OneArgument() {
    if (list_.object()->references() != 1) return;  // a script kept it
    list_.set(0, {});
    spare_ = std::move(list_);
  }
  OneArgument(const OneArgument&) = delete;
  operator const Array<Value>&() const { return list_; }

 private:
  Array<Value> list_;
  static inline Array<Value> spare_;
};

}  // namespace jivo::backend::scripting
