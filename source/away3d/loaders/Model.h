// What a model's file holds, as plain data: it is read on another thread.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "away3d/animators/Motion.h"
#include "away3d/core/base/Geometry.h"
#include "lime/graphics/Image.h"

namespace away3d::loaders {

struct Model {
  struct Picture {
    std::string name;
    std::string path;  // of a file beside the model, or empty with the content below
    std::string file;
    lime::graphics::Pixels pixels;  // once decoded; none if that failed
  };
  struct Material {
    std::string name;
    int color = 0xffffff;
    float alpha = 1, threshold = 0;
    int picture = -1;
    bool tints = false;  // the colour also counts where there is a picture
    bool blends = false, repeats = true;
  };
  struct Geometry {
    std::string name;
    std::vector<core::base::Shape> shapes;
  };
  struct Node {
    enum Kind { container, mesh, segments, lamp, sun, camera } kind = container;
    std::string name;
    core::math::Affine place;
    int parent = -1;  // an earlier one
    int geometry = -1;
    std::vector<int> materials;
    int color = 0xffffff;  // of a light
  };
  std::vector<Picture> pictures;
  std::vector<Material> materials;
  std::vector<Geometry> geometries;
  std::vector<Node> nodes;
  std::shared_ptr<const animators::Motion> motion;  // null when it stands still
  std::string error;                                // why there is nothing
};

// The model's file under "" and those that belong to it, by their names in lower case.
using Files = std::map<std::string, std::string, std::less<>>;

// What a path ends with, in lower case.
std::string fileName(std::string_view path);

}  // namespace away3d::loaders
