#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// The parameters and inputs of a shader by name are an ordinary record; the type exists for its name.
struct ShaderData : Abstract {};

}  // namespace openfl::display
