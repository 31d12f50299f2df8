// MD2 format: a texture, triangles, and the positions of all vertices for each pose.
#include "away3d/loaders/parsers/MD2Parser.h"

#include <algorithm>
#include <memory>

#include "away3d/loaders/parsers/Input.h"

namespace away3d::loaders::parsers {

using animators::Motion;
using core::base::Shape;
using core::base::Vertex;
using core::math::Vector;

namespace {

constexpr double kRate = 10;  // keyframes (poses) per second

struct Header {
  int32_t magic, version, skinWidth, skinHeight, frameSize, skins, places, coordinates, triangles, commands, frames,
      skinsAt, coordinatesAt, trianglesAt, framesAt, commandsAt, end;
};
struct Triangle {
  uint16_t places[3], coordinates[3];
};

// Returns "count" items of "size" bytes each. Throws if the file is too short.
Input list(std::string_view file, int32_t at, int32_t count, size_t size) {
  if (at < 0 || count < 0) throw std::runtime_error("its header is damaged");
  Input input(file);
  input.take(static_cast<size_t>(at));
  return Input(input.take(static_cast<size_t>(count) * size));
}

// Returns the name of the clip that a pose belongs to: the pose's name without the number at its end. For example, run1
// and run2 belong to the clip "run".
std::string clipName(std::string_view text) {
  std::string name(text.substr(0, text.find('\0')));
  while (!name.empty() && name.back() >= '0' && name.back() <= '9') name.pop_back();
  return name;
}

Model readMD2(const Files& files) {
  const std::string& file = files.find("")->second;
  const auto header = Input(file).number<Header>();
  if (header.magic != 0x32504449 || header.version != 8) throw std::runtime_error("it is no MD2 file");
  std::vector<Triangle> triangles;
  for (Input input = list(file, header.trianglesAt, header.triangles, sizeof(Triangle)); !input.empty();) {
    const auto triangle = input.number<Triangle>();
    if (std::all_of(triangle.places, triangle.places + 3, [&](int place) { return place < header.places; }))
      triangles.push_back(triangle);
  }
  std::vector<std::array<int16_t, 2>> coordinates;
  for (Input input = list(file, header.coordinatesAt, header.coordinates, 4); !input.empty();)
    coordinates.push_back(input.number<std::array<int16_t, 2>>());

  Shape shape;
  shape.poses = std::max(header.frames, 1);
  MemoryBudget().use(triangles.size() * 3 * static_cast<size_t>(shape.poses) * sizeof(Vertex));
  auto motion = std::make_shared<Motion>();
  const size_t frameSize = 40 + size_t{4} * static_cast<size_t>(std::max(header.places, 0));
  Input frames = list(file, header.framesAt, shape.poses, frameSize);
  for (int pose = 0; pose < shape.poses; ++pose) {
    Input frame(frames.take(frameSize));
    const auto scale = frame.number<Vector>(), from = frame.number<Vector>();
    const std::string name = clipName(frame.take(16));
    if (motion->clips.empty() || motion->clips.back().name != name)
      motion->clips.push_back({.name = name, .tracks = {}, .firstPose = pose});
    motion->clips.back().seconds = ++motion->clips.back().poses / kRate;

    // Temporary submesh in which triangles share vertices, so that complete() computes smooth normals. In the file, x
    // points forward, y to the figure's left and z up; in the engine, the figure faces the viewer.
    Shape all;
    while (!frame.empty()) {
      const auto packed = frame.number<std::array<uint8_t, 4>>();
      const auto part = [&](int i) { return packed[i] * scale[i] + from[i]; };
      all.vertices.push_back({.position = {part(1), part(2), -part(0)}});
    }
    for (const auto& triangle : triangles) all.indices.insert(all.indices.end(), triangle.places, triangle.places + 3);
    all.complete(false);
    if (pose == 0) shape.middle = all.middle;
    for (const auto& triangle : triangles)
      for (int i = 0; i < 3; ++i) {
        Vertex vertex = all.vertices[triangle.places[i]];
        if (triangle.coordinates[i] < coordinates.size()) {
          const auto [u, v] = coordinates[triangle.coordinates[i]];
          vertex.u = static_cast<float>(u) / static_cast<float>(std::max(header.skinWidth, 1));
          vertex.v = static_cast<float>(v) / static_cast<float>(std::max(header.skinHeight, 1));
        }
        shape.vertices.push_back(vertex);
      }
  }
  for (uint32_t i = 0; i < triangles.size() * 3; ++i) shape.indices.push_back(i);

  Model model;
  Model::Material& material = model.materials.emplace_back();
  if (header.skins > 0) {
    const std::string_view path = list(file, header.skinsAt, 1, 64).rest();
    Model::Picture picture;
    picture.name = picture.path = path.substr(0, path.find('\0'));
    // Most files refer to an image in an obsolete format. Such an image is ignored: the code that loads the model sets
    // the texture afterwards.
    const std::string name = fileName(picture.path);
    if (name.ends_with(".png") || name.ends_with(".jpg")) {
      material.picture = 0;
      model.pictures.push_back(std::move(picture));
    }
  }
  model.geometries.emplace_back().shapes.push_back(std::move(shape));
  Model::Node& node = model.nodes.emplace_back();
  node.kind = Model::Node::mesh;
  node.geometry = 0;
  node.materials = {0};
  if (header.frames > 1) model.motion = motion;
  return model;
}

}  // namespace

ParserBase::Read MD2Parser::reader() const { return readMD2; }

}  // namespace away3d::loaders::parsers
