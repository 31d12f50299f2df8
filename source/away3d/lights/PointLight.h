#pragma once

#include "away3d/lights/LightBase.h"

namespace away3d::lights {

// A lamp: shines to all sides from where it stands.
class PointLight : public LightBase {};

}  // namespace away3d::lights
