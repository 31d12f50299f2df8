// Gives a variable another value for the length of a scope, errors included:
//
//   During wanted(nextType, type);
#pragma once

#include <utility>

namespace vscript {

template <class T>
class During {
 public:
  explicit During(T& variable) : variable_(variable), before_(variable) {}
  template <class U>
  During(T& variable, U&& value) : variable_(variable), before_(std::exchange(variable, std::forward<U>(value))) {}
  ~During() { variable_ = std::move(before_); }
  During(const During&) = delete;

 private:
  T& variable_;
  T before_;
};

}  // namespace vscript
