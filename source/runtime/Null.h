// A number or Bool that may be null, as many fields and results of scripts are.
#pragma once

#include <optional>

template <class T>
using Null = std::optional<T>;
