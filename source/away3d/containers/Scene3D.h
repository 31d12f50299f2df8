#pragma once

#include "away3d/containers/ObjectContainer3D.h"

namespace away3d::containers {

// Root of the scene graph that a view shows. Without a light, objects are drawn unlit, in their plain colours.
class Scene3D : public ObjectContainer3D {};

}  // namespace away3d::containers
