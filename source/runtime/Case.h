// Letter case, one character for one: the length of a text never changes.
#pragma once

#include <cstdint>

uint32_t lowerCase(uint32_t code) noexcept;
uint32_t upperCase(uint32_t code) noexcept;
