// Conversion between upper and lower case, character by character. Every case-insensitive comparison must use these
// functions: with different rules, a file would be found in one place and missed in another.
#pragma once

#include <string>
#include <string_view>

// The text is UTF-8. Invalid bytes stay as they are.
std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);
