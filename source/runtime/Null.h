// A number or Bool that may be null, like many fields and results of scripts.
#pragma once

#include <optional>
#include <type_traits>

template <class T>
using Null = std::optional<T>;

template <class T>
constexpr bool kIsNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;
template <class T>
constexpr bool kIsNumber<Null<T>> = kIsNumber<T>;
