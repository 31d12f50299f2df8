// Content of a model file. Plain data without any Object, because files are parsed on a worker thread, without the
// global lock that Objects need.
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
    std::string path;  // path of an image file next to the model; empty for an embedded image, which is in "file"
    std::string file;
    lime::graphics::Pixels pixels;  // the decoded image; empty before decoding, or if it failed
  };
  struct Material {
    std::string name;
    int color = 0xffffff;
    float alpha = 1, threshold = 0;
    int picture = -1;
    bool tints = false;  // true: the colour tints the texture; false: a texture replaces the colour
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
    int parent = -1;  // index of an earlier node; -1 for none
    int geometry = -1;
    std::vector<int> materials;
    int color = 0xffffff;  // used only by lights
  };
  std::vector<Picture> pictures;
  std::vector<Material> materials;
  std::vector<Geometry> geometries;
  std::vector<Node> nodes;
  std::shared_ptr<const animators::Motion> motion;  // null if the model has no animation
  std::string error;                                // why the file can't be read; empty if it can
};

// Contents of the model's file (under "") and of the files that belong to it, by file name in lower case.
using Files = std::map<std::string, std::string, std::less<>>;

// Last part of a path, in lower case.
std::string fileName(std::string_view path);

}  // namespace away3d::loaders
