// Where in a text something stands, for error messages: " at line 3 col 12". Both count from 1, and
// columns count characters as scripts do.
#pragma once

#include "runtime/String.h"

String textPlace(std::string_view text, size_t byte);
