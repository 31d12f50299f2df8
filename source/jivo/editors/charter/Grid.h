// The chart editor's grid, in its own pixels: steps go down, lanes stand side by side, four to a strum line.
#pragma once

namespace jivo::editors::charter {

inline constexpr double kSquare = 40;  // of a step and a lane
inline constexpr double kLineWidth = 4 * kSquare;
inline constexpr double kEventMiddle = 17;  // an event's box lies on the upper edge of its step

}  // namespace jivo::editors::charter
