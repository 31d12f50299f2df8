#pragma once

#include "runtime/runtime.h"

namespace openfl::display {

// Type of Shader::data for scripts. It is an ordinary Record of ShaderParameter and ShaderInput objects.
struct ShaderData : Abstract {};

}  // namespace openfl::display
