// How a model moves: what its file says, shared by all that show it.
#pragma once

#include <string>
#include <vector>

#include "away3d/core/math/Affine.h"

namespace away3d::animators {

struct Motion {
  struct Joint {
    std::string name;
    int parent = -1;  // always an earlier one
    core::math::Affine rest;
  };
  template <size_t N>
  struct Key {
    double time;
    std::array<float, N> value;
  };
  // Of one joint, in the place of its rest.
  struct Track {
    int joint;
    std::vector<Key<3>> places, scales;
    std::vector<Key<4>> turns;  // quaternions: x, y, z, w
  };
  struct Clip {
    std::string name;
    double seconds = 0;
    std::vector<Track> tracks;
    int firstPose = 0, poses = 0;  // or whole poses, one after the other
  };
  std::vector<Joint> joints;
  std::vector<Clip> clips;
};

}  // namespace away3d::animators
