#pragma once

#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::containers {

// All that a view shows. Without a light in it everything is seen in its own colours.
class Scene3D : public ObjectContainer3D {};

}  // namespace away3d::containers
