// A position in a text, for error messages: " at line 3 col 12". Both numbers count from 1, and columns are UTF-16
// units, as in scripts.
#pragma once

#include "runtime/String.h"

String textPlace(std::string_view text, size_t byte);
