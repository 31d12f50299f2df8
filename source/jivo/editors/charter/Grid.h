// Sizes on the chart editor's grid, in pixels without zoom: a row for each step, a column for each lane, four lanes per
// strum line.
#pragma once

namespace jivo::editors::charter {

inline constexpr double kSquare = 40;  // height of a step and width of a lane
inline constexpr double kLineWidth = 4 * kSquare;
inline constexpr double kEventHalfHeight = 17;  // half the height of an event's box, centred on its step's upper edge

}  // namespace jivo::editors::charter
