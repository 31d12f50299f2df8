// Static object that is never destroyed, because destructors of other static objects still need it.
#pragma once

template <class T>
union NoDestructor {
  constexpr NoDestructor() : value() {}
  ~NoDestructor() {}
  T value;
};
