#include "openfl/utils/Log.h"

#include <cstdio>

namespace openfl::utils {

void logError(const String& text) { std::fprintf(stderr, "%s\n", text.c_str()); }

}  // namespace openfl::utils
