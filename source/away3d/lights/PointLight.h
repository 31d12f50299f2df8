#pragma once

#include "away3d/lights/LightBase.h"

namespace away3d::lights {

// A lamp: shines in all directions from its position.
class PointLight : public LightBase {};

}  // namespace away3d::lights
