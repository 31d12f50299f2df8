// Letter case, one character for one. Whatever compares names without regard to it asks here: two ideas of a letter
// would find a file in one place and miss it in the other.
#pragma once

#include <string>
#include <string_view>

// Of UTF-8. Bytes that are none stay as they are.
std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);
