#pragma once

#include <cstdint>
#include <span>

#include "away3d/core/base/Geometry.h"

namespace away3d::loaders::parsers {

// Fills a polygon of the shape's corners with triangles, and adds them to the shape. It may have notches, and holes
// that a seam ties to its edge.
void addPolygon(core::base::Shape& shape, std::span<const uint32_t> corners);

}  // namespace away3d::loaders::parsers
