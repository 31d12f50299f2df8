// Scope guard: sets a variable to another value until the end of a scope, also if the scope ends with an error:
//
//   ScopedValue wanted(nextType, type);
#pragma once

#include <utility>

namespace vscript {

template <class T>
class ScopedValue {
 public:
  explicit ScopedValue(T& variable) : variable_(variable), before_(variable) {}
  template <class U>
  ScopedValue(T& variable, U&& value) : variable_(variable), before_(std::exchange(variable, std::forward<U>(value))) {}
  ~ScopedValue() { variable_ = std::move(before_); }
  ScopedValue(const ScopedValue&) = delete;

 private:
  T& variable_;
  T before_;
};

}  // namespace vscript
