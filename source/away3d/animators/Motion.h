// Animation data of a model, as read from its file.
#pragma once

#include <string>
#include <vector>

#include "away3d/core/math/Affine.h"

namespace away3d::animators {

struct Motion {
  struct Joint {
    std::string name;
    int parent = -1;  // index of an earlier joint; -1 for a root
    core::math::Affine rest;
  };
  template <size_t N>
  struct Key {
    double time;
    std::array<float, N> value;
  };
  // Keyframes of one joint. They replace the joint's rest transform.
  struct Track {
    int joint;
    std::vector<Key<3>> places, scales;
    std::vector<Key<4>> turns;  // rotations as quaternions: x, y, z, w
  };
  struct Clip {
    std::string name;
    double seconds = 0;
    std::vector<Track> tracks;
    int firstPose = 0, poses = 0;  // for vertex animation: first pose and number of poses
  };
  std::vector<Joint> joints;
  std::vector<Clip> clips;
};

}  // namespace away3d::animators
