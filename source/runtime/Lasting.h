// Outlives every static object: for what their destructors still need.
#pragma once

template <class T>
union Lasting {
  constexpr Lasting() : value() {}
  ~Lasting() {}
  T value;
};
