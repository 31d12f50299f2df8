/*
 * Forwards error texts to lime's log under the name "openfl".
 */
#include "openfl/utils/Log.h"

#include "lime/utils/Log.h"

namespace openfl::utils {

void logError(const String& text) { lime::utils::Log::error(text, "openfl"); }

}  // namespace openfl::utils
