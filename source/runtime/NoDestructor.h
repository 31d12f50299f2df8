// Outlives every static object: for what their destructors still need.
#pragma once

template <class T>
union NoDestructor {
  constexpr NoDestructor() : value() {}
  ~NoDestructor() {}
  T value;
};
