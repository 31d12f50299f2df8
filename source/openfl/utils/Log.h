/*
 * Declares the error logger, sparing its callers lime's log header.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::utils {

void logError(const String& text);

}  // namespace openfl::utils
