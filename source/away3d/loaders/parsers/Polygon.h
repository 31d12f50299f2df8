#pragma once

#include <cstdint>
#include <span>

#include "away3d/core/base/Geometry.h"

namespace away3d::loaders::parsers {

// Triangulates a polygon of the submesh's vertices and adds the triangles to the submesh. The polygon may be concave,
// and may have holes that are connected to its outline by a seam.
void addPolygon(core::base::Shape& shape, std::span<const uint32_t> corners);

}  // namespace away3d::loaders::parsers
