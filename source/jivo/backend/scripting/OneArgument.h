// Reusable argument list for callbacks with one parameter: calls in every frame or for every note allocate nothing.
//
//   pack->call("update"_s, OneArgument(elapsed));
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::scripting {

class OneArgument {
 public:
  explicit OneArgument(const Value& value) : list_(std::exchange(spare_, nullptr)) {
    if (!list_) list_ = {Value()};  // nested callback: the spare list is in use
    list_.set(0, value);
  }
  ~OneArgument() {
    if (list_.object()->references() != 1) return;  // a script has stored the list: it can't be reused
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
