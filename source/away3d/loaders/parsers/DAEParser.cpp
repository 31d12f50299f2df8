// COLLADA format: XML whose elements refer to each other by id. The target may be missing, so every lookup can fail.
#include "away3d/loaders/parsers/DAEParser.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <memory>
#include <numbers>
#include <span>
#include <stdexcept>
#include <unordered_map>

#include "away3d/loaders/parsers/Element.h"
#include "away3d/loaders/parsers/Input.h"
#include "away3d/loaders/parsers/Polygon.h"

namespace away3d::loaders::parsers {

using animators::Motion;
using core::base::Shape;
using core::base::SkinWeights;
using core::base::Vertex;
using core::math::Affine;
using core::math::Vector;

namespace {

constexpr size_t kMostNodes = 20'000;  // limited, because a small file can instantiate its nodes endlessly

std::vector<float> numbersIn(std::string_view text) {
  std::vector<float> numbers;
  while (true) {
    while (!text.empty() && static_cast<unsigned char>(text[0]) <= ' ') text.remove_prefix(1);
    if (text.empty()) return numbers;
    numbers.push_back(takeNumber(text));
  }
}

// Converts a number to an index. An invalid number becomes an index that is too large for any list.
size_t indexOf(float number) { return number >= 0 && number < 1e9f ? static_cast<size_t>(number) : 1'000'000'000; }

std::vector<std::string_view> wordsIn(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  std::vector<std::string_view> words;
  for (size_t at = text.find_first_not_of(blanks); at != text.npos; at = text.find_first_not_of(blanks, at)) {
    const size_t end = std::min(text.find_first_of(blanks, at), text.size());
    words.push_back(text.substr(at, end - at));
    at = end;
  }
  return words;
}

Affine matrixOf(std::span<const float> numbers) {
  Affine result;
  for (size_t i = 0; i < 12 && numbers.size() >= 16; ++i) result.rows[i / 4][i % 4] = numbers[i];
  return result;
}

Affine fromAxisAngle(const Vector& axis, float degrees) {
  const float half = degrees * std::numbers::pi_v<float> / 360;
  const Vector to = core::math::unit(axis);
  return Affine::fromQuaternion(
      {to[0] * std::sin(half), to[1] * std::sin(half), to[2] * std::sin(half), std::cos(half)});
}

int colorOf(const Element* color) {
  if (!color) return 0xffffff;
  int result = 0;
  std::vector<float> parts = numbersIn(color->text);
  parts.resize(3);
  // Colours of lights may exceed 1, so they are scaled down.
  const float most = std::max(1.f, *std::max_element(parts.begin(), parts.end()));
  for (const float part : parts)
    result = result << 8 | static_cast<int>(std::clamp(part / most, 0.f, 1.f) * 255 + 0.5f);
  return result;
}

// List of numbers, "stride" of them for each vertex, joint or keyframe.
struct Source {
  std::span<const float> numbers;
  size_t stride = 1;
  size_t count() const { return numbers.size() / stride; }
  const float* at(size_t index) const { return index < count() ? &numbers[index * stride] : nullptr; }
};

struct InputElement {
  std::string_view semantic;
  const Element* source;
  size_t offset;
};

class SceneReader {
 public:
  explicit SceneReader(std::string_view file) : root_(Element::parse(file)) { root_.collect(ids_); }
  Model read();

 private:
  const Element* find(std::string_view reference) const {
    const auto found = ids_.find(reference.substr(reference.starts_with('#')));
    return found == ids_.end() ? nullptr : found->second;
  }
  // The numbers in an element's text. Cached, because many elements may refer to the same numbers.
  const std::vector<float>& numbersOf(const Element& element) const;
  Source source(const Element* element) const;
  std::vector<InputElement> inputs(const Element& element) const;

  void readNode(const Element& node, int parent, int depth);
  void readLight(const Element& node, const Affine& place, std::string_view name);
  int materialOf(const Element& instance, std::string_view symbol);
  int readMaterial(const Element& material);
  int readPicture(const Element& profile, std::string_view sampler);
  struct Instance {
    const Element *element, *node;
    int joint;
  };
  void readMesh(const Instance& instance);
  Shape readShape(const Element& primitive, std::vector<size_t>& places);
  void readSkin(const Element& skin, Shape& shape, const std::vector<size_t>& places);

  // Animation of one transform in a node's list, such as a translation. "part" is the id of that transform; "member" is
  // X, Y, Z or ANGLE if only this number is animated, else empty.
  struct Channel {
    std::string_view part, member;
    Source times, values;
  };
  using Channels = std::unordered_map<const Element*, std::vector<Channel>>;
  void readChannels(const Element& animation, Channels& channels);
  void readClip(std::string name, const Channels& channels, double start, double end);
  Affine placeOf(const Element& node, const std::vector<Channel>* channels = nullptr, double time = 0) const;

  Element root_;
  Element::Ids ids_;
  mutable std::unordered_map<const Element*, std::vector<float>> numbers_;
  MemoryBudget budget_;
  Model model_;
  std::shared_ptr<Motion> motion_ = std::make_shared<Motion>();
  std::vector<const Element*> nodes_;  // the <node> element of each joint
  std::vector<Affine> rest_;           // rest transform of each joint within the model
  std::vector<char> moves_;
  std::vector<Instance> meshes_;
  std::unordered_map<std::string_view, int> joints_;
  std::map<const Element*, int> materials_;
};

Model SceneReader::read() {
  // Converts the file's axes (right-handed, with x, y or z up) to the engine's (left-handed, with y up).
  Affine upright{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, -1, 0}}};
  if (const Element* const axis = root_.at({"asset", "up_axis"})) {
    if (axis->text.find("Z_UP") != std::string_view::npos) upright = {{{1, 0, 0, 0}, {0, 0, 1, 0}, {0, 1, 0, 0}}};
    if (axis->text.find("X_UP") != std::string_view::npos) upright = {{{0, -1, 0, 0}, {1, 0, 0, 0}, {0, 0, -1, 0}}};
  }
  motion_->joints.push_back({"", -1, upright});
  nodes_.push_back(nullptr);
  rest_.push_back(upright);
  const Element* const instance = root_.at({"scene", "instance_visual_scene"});
  const Element* scene = instance ? find(instance->attribute("url")) : nullptr;
  if (!scene) scene = root_.at({"library_visual_scenes", "visual_scene"});
  if (!scene) throw std::runtime_error("it has no scene");
  for (const Element& node : scene->children)
    if (node.name == "node") readNode(node, 0, 0);

  Channels all;
  if (const Element* const animations = root_.at({"library_animations"})) readChannels(*animations, all);
  moves_.resize(nodes_.size());
  for (size_t i = 1; i < nodes_.size(); ++i) moves_[i] = all.contains(nodes_[i]) || moves_[motion_->joints[i].parent];
  if (const Element* const clips = root_.at({"library_animation_clips"})) {
    for (const Element& clip : clips->children) {
      Channels own;
      for (const Element& part : clip.children)
        if (const Element* const animation = find(part.attribute("url"))) readChannels(*animation, own);
      const auto time = [&](const char* name) { return numbersIn(clip.attribute(name)); };
      const auto start = time("start"), end = time("end");
      const std::string_view name = clip.attribute(clip.attribute("name").empty() ? "id" : "name");
      readClip(std::string(name), own, start.empty() ? 0 : start[0], end.empty() ? 1e9 : end[0]);
    }
  }
  if (motion_->clips.empty() && !all.empty()) readClip("1", all, 0, 1e9);

  for (const Instance& mesh : meshes_) readMesh(mesh);
  const auto hasBones = [](const Model::Geometry& geometry) {
    return std::any_of(geometry.shapes.begin(), geometry.shapes.end(),
                       [](auto& shape) { return !shape.bones.empty(); });
  };
  if (std::any_of(model_.geometries.begin(), model_.geometries.end(), hasBones)) model_.motion = motion_;
  return std::move(model_);
}

const std::vector<float>& SceneReader::numbersOf(const Element& element) const {
  const auto [known, isNew] = numbers_.try_emplace(&element);
  if (isNew) known->second = numbersIn(element.text);
  return known->second;
}

Source SceneReader::source(const Element* element) const {
  Source result;
  if (element && element->name == "vertices") {  // this element only refers to the source of the positions
    for (const InputElement& input : inputs(*element))
      if (input.semantic == "POSITION" && input.source && input.source->name != "vertices") return source(input.source);
  }
  const Element* const array = element ? element->at({"float_array"}) : nullptr;
  if (!array) return result;
  result.numbers = numbersOf(*array);
  if (const Element* const accessor = element->at({"technique_common", "accessor"})) {
    const auto stride = numbersIn(accessor->attribute("stride"));
    if (!stride.empty() && stride[0] >= 1 && stride[0] <= 64) result.stride = static_cast<size_t>(stride[0]);
  }
  return result;
}

std::vector<InputElement> SceneReader::inputs(const Element& element) const {
  std::vector<InputElement> result;
  for (const Element& child : element.children) {
    if (child.name != "input") continue;
    const auto offset = numbersIn(child.attribute("offset"));
    result.push_back({child.attribute("semantic"), find(child.attribute("source")),
                      offset.empty() ? 0 : static_cast<size_t>(std::clamp(offset[0], 0.f, 64.f))});
  }
  return result;
}

// ---- Nodes

void SceneReader::readNode(const Element& node, int parent, int depth) {
  if (depth > 100 || nodes_.size() >= kMostNodes) throw std::runtime_error("its parts are nested without end");
  const int joint = static_cast<int>(nodes_.size());
  const Affine place = placeOf(node);
  std::string_view name = node.attribute("name");
  if (name.empty()) name = node.attribute("id");
  budget_.use(name.size());
  motion_->joints.push_back({std::string(name), parent, place});
  nodes_.push_back(&node);
  rest_.push_back(rest_[parent] * place);
  for (const char* key : {"sid", "id", "name"}) joints_.emplace(node.attribute(key), joint);
  // In the file, cameras and lights look along their negative z axis; in the engine, along their positive z axis.
  const Affine facing = rest_[joint] * Affine{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, -1, 0}}};
  for (const Element& child : node.children) {
    if (child.name == "node") {
      readNode(child, joint, depth + 1);
    } else if (child.name == "instance_node") {
      if (const Element* const other = find(child.attribute("url"))) readNode(*other, joint, depth + 1);
    } else if (child.name == "instance_geometry" || child.name == "instance_controller") {
      meshes_.push_back({&child, &node, joint});
    } else if (child.name == "instance_light") {
      if (const Element* const light = find(child.attribute("url"))) readLight(*light, facing, name);
    } else if (child.name == "instance_camera") {
      Model::Node& camera = model_.nodes.emplace_back();
      camera.kind = Model::Node::camera;
      camera.name = name;
      camera.place = facing;
    }
  }
}

void SceneReader::readLight(const Element& light, const Affine& place, std::string_view name) {
  const Element* const lamp = light.at({"technique_common", "point"});
  const Element* const sun = light.at({"technique_common", "directional"});
  if (!lamp && !sun) return;
  Model::Node& node = model_.nodes.emplace_back();
  node.kind = sun ? Model::Node::sun : Model::Node::lamp;
  node.name = name;
  node.place = place;
  node.color = colorOf((sun ? sun : lamp)->at({"color"}));
  if (!sun) return;
  const Vector to = core::math::unit(place.direction({0, 0, 1}));
  node.place = {{{1, 0, 0, to[0]}, {0, 1, 0, to[1]}, {0, 0, 1, to[2]}}};
}

// Combines the transforms that a node lists. Animated values are taken from their channel, at the given time.
Affine SceneReader::placeOf(const Element& node, const std::vector<Channel>* channels, double time) const {
  static const std::vector<Channel> kNone;
  Affine place;
  for (const Element& step : node.children) {
    const bool isMatrix = step.name == "matrix", isTurn = step.name == "rotate", isScale = step.name == "scale";
    if (!isMatrix && !isTurn && !isScale && step.name != "translate") continue;
    const std::vector<float>& given = numbersOf(step);
    const size_t count = isMatrix ? 16 : isTurn ? 4 : 3;
    std::array<float, 16> numbers{};
    std::copy_n(given.begin(), std::min(given.size(), count), numbers.begin());
    for (const Channel& channel : channels ? *channels : kNone) {
      if (channel.part != step.attribute("sid")) continue;
      const auto& times = channel.times.numbers;
      const auto next = static_cast<size_t>(std::upper_bound(times.begin(), times.end(), time) - times.begin());
      const size_t before = next == 0 ? 0 : next - 1, after = std::min(next, times.size() - 1);
      const float *const from = channel.values.at(before), *const to = channel.values.at(after);
      if (!from || !to) continue;
      const float gap = times[after] - times[before],
                  share = gap > 0 ? (static_cast<float>(time) - times[before]) / gap : 0;
      size_t first = 0;
      constexpr std::string_view members[] = {"X", "Y", "Z", "ANGLE"};
      if (!channel.member.empty()) {
        first = static_cast<size_t>(std::find(members, std::end(members), channel.member) - members);
        if (first == std::size(members)) continue;
      }
      for (size_t i = 0; i < channel.values.stride && first + i < count; ++i)
        numbers[first + i] = from[i] + (to[i] - from[i]) * share;
    }
    const Vector three{numbers[0], numbers[1], numbers[2]};
    if (isMatrix)
      place = place * matrixOf(numbers);
    else if (isTurn)
      place = place * fromAxisAngle(three, numbers[3]);
    else if (isScale)
      place = place * Affine::fromAngles({}, {}, three);
    else
      place = place * Affine::fromAngles(three, {}, {1, 1, 1});
  }
  return place;
}

// ---- Animation

void SceneReader::readChannels(const Element& animation, Channels& channels) {
  for (const Element& child : animation.children) {
    if (child.name == "animation") readChannels(child, channels);
    if (child.name != "channel") continue;
    // The target has the form "node/part.member".
    const std::string_view target = child.attribute("target");
    const size_t slash = target.find('/'), dot = std::min(target.find_first_of(".(", slash), target.size());
    const Element* const node = slash == target.npos ? nullptr : find(target.substr(0, slash));
    const Element* const sampler = find(child.attribute("source"));
    if (!node || !sampler) continue;
    Channel channel{target.substr(slash + 1, dot - slash - 1), target.substr(std::min(dot + 1, target.size())), {}, {}};
    for (const InputElement& input : inputs(*sampler)) {
      if (input.semantic == "INPUT") channel.times = source(input.source);
      if (input.semantic == "OUTPUT") channel.values = source(input.source);
    }
    const auto& times = channel.times.numbers;
    // The memory is counted for each clip, because several clips may use the same channel, and each clip has its own
    // copy.
    budget_.use(sizeof channel + times.size());
    if (!times.empty() && times.size() == channel.values.count() && std::is_sorted(times.begin(), times.end()))
      channels[node].push_back(std::move(channel));
  }
}

void SceneReader::readClip(std::string name, const Channels& channels, double start, double end) {
  // Seconds between keys. Short, because interpolation takes the shorter arc: a rotation by more than 180 degrees
  // between two keys would run backwards.
  constexpr double kStep = 0.1;
  constexpr int kMostKeys = 20'000;
  Motion::Clip clip;
  clip.name = std::move(name);
  double last = start;
  for (const auto& [node, parts] : channels)
    for (const Channel& part : parts)
      if (!part.times.numbers.empty()) last = std::max<double>(last, part.times.numbers.back());
  end = std::min(end, last);
  for (size_t joint = 1; joint < nodes_.size(); ++joint) {
    const auto found = channels.find(nodes_[joint]);
    if (found == channels.end()) continue;
    std::vector<double> times{start, end};
    for (const Channel& part : found->second) {
      budget_.use(part.times.numbers.size() * sizeof times[0]);
      for (const float time : part.times.numbers)
        if (time > start && time < end) times.push_back(time);
    }
    for (int i = 0; i < kMostKeys && start + i * kStep < end; ++i) times.push_back(start + i * kStep);
    std::sort(times.begin(), times.end());
    times.erase(std::unique(times.begin(), times.end()), times.end());
    const size_t steps = nodes_[joint]->children.size() * found->second.size();
    budget_.use(times.size() * (sizeof(Motion::Key<3>) * 2 + sizeof(Motion::Key<4>) + steps));
    Motion::Track track{.joint = static_cast<int>(joint), .places = {}, .scales = {}, .turns = {}};
    for (const double time : times) {
      const Affine place = placeOf(*nodes_[joint], &found->second, time);
      Vector scale;
      track.turns.push_back({time - start, place.quaternion(scale)});
      track.scales.push_back({time - start, scale});
      track.places.push_back({time - start, place.position()});
    }
    clip.tracks.push_back(std::move(track));
  }
  clip.seconds = end - start;
  if (!clip.tracks.empty()) motion_->clips.push_back(std::move(clip));
}

// ---- Meshes

void SceneReader::readMesh(const Instance& instance) {
  const Element* geometry = find(instance.element->attribute("url"));
  const Element* const skin = geometry ? geometry->at({"skin"}) : nullptr;
  if (skin) geometry = find(skin->attribute("source"));
  const Element* const mesh = geometry ? geometry->at({"mesh"}) : nullptr;
  if (!mesh) return;
  const Affine& place = rest_[instance.joint];
  for (const bool lines : {false, true}) {
    Model::Geometry to{.name = motion_->joints[instance.joint].name, .shapes = {}};
    budget_.use(to.name.size());
    std::vector<int> materials;
    for (const Element& primitive : mesh->children) {
      // One of lines, linestrips, triangles, tristrips, trifans, polylist and polygons.
      const std::string_view kind = primitive.name;
      if (kind.starts_with("line") != lines) continue;
      if (!lines && !kind.starts_with("tri") && !kind.starts_with("poly")) continue;
      std::vector<size_t> places;
      Shape shape = readShape(primitive, places);
      if (shape.indices.empty()) continue;
      const auto& vertices = shape.vertices;
      const bool hasNormals =
          std::any_of(vertices.begin(), vertices.end(), [](auto& one) { return one.normal != Vector(); });
      if (skin) {
        readSkin(*skin, shape, places);
      } else if (moves_[instance.joint]) {
        shape.bones.push_back({instance.joint, {}});
        shape.skinWeights.assign(vertices.size(), {{}, {65535}});
      } else {
        // Moves the vertices instead of the mesh: scripts expect all meshes of a model at 0, 0, 0, to rotate them
        // together.
        for (Vertex& vertex : shape.vertices) {
          vertex.position = place.point(vertex.position);
          vertex.normal = place.normal(vertex.normal);
        }
      }
      shape.complete(hasNormals);
      to.shapes.push_back(std::move(shape));
      materials.push_back(materialOf(*instance.element, primitive.attribute("material")));
    }
    if (to.shapes.empty()) continue;
    Model::Node& node = model_.nodes.emplace_back();
    node.kind = lines ? Model::Node::segments : Model::Node::mesh;
    node.name = to.name;
    node.geometry = static_cast<int>(model_.geometries.size());
    node.materials = std::move(materials);
    model_.geometries.push_back(std::move(to));
  }
}

// Adds lines or triangles between the given vertices. "counts" has the number of vertices of each polygon.
static void join(Shape& shape, std::string_view kind, std::span<const uint32_t> corners,
                 std::span<const float> counts) {
  const auto add = [&](size_t a, size_t b) { shape.indices.insert(shape.indices.end(), {corners[a], corners[b]}); };
  if (kind == "linestrips") {
    for (size_t i = 1; i < corners.size(); ++i) add(i - 1, i);
    return;
  }
  if (kind == "tristrips" || kind == "trifans") {
    for (size_t i = 2; i < corners.size(); ++i) {
      const bool isStrip = kind == "tristrips";  // every second triangle of a strip has the opposite winding order
      add(isStrip ? i - 2 + i % 2 : 0, isStrip ? i - 1 - i % 2 : i - 1);
      shape.indices.push_back(corners[i]);
    }
    return;
  }
  const size_t sides = shape.lines ? 2 : kind == "polygons" ? corners.size() : 3;
  for (size_t first = 0, polygon = 0; first < corners.size(); ++polygon) {
    const bool isCounted = !shape.lines && polygon < counts.size();
    const size_t count = std::max<size_t>(isCounted ? indexOf(counts[polygon]) : sides, 1);
    if (count > corners.size() - first) break;
    if (shape.lines)
      add(first, first + 1);
    else
      addPolygon(shape, corners.subspan(first, count));
    first += count;
  }
}

// Reads the vertices and indices of a mesh part. "places" receives the index that each vertex's position has in the
// file, because skins refer to these indices.
Shape SceneReader::readShape(const Element& primitive, std::vector<size_t>& places) {
  Shape shape;
  shape.lines = primitive.name.starts_with("line");
  Source sources[3];
  size_t offsets[3] = {}, stride = 1;
  for (const InputElement& input : inputs(primitive)) {
    stride = std::max(stride, input.offset + 1);
    constexpr std::string_view semantics[] = {"VERTEX", "NORMAL", "TEXCOORD"};
    const auto kind = std::find(semantics, std::end(semantics), input.semantic) - semantics;
    if (kind == 3 || !sources[kind].numbers.empty()) continue;  // only the first input of each kind is used
    sources[kind] = source(input.source);
    offsets[kind] = input.offset;
  }
  std::span<const float> counts;
  if (const Element* const list = primitive.at({"vcount"})) counts = numbersOf(*list);

  std::map<std::array<size_t, 3>, uint32_t> known;
  for (const Element& child : primitive.children) {
    if (child.name != "p") continue;
    const std::vector<float>& numbers = numbersOf(child);
    budget_.use(numbers.size() / stride * sizeof(Vertex));
    std::vector<uint32_t> corners;
    for (size_t i = 0; i + stride <= numbers.size(); i += stride) {
      std::array<size_t, 3> parts;
      for (int kind = 0; kind < 3; ++kind) parts[kind] = indexOf(numbers[i + offsets[kind]]);
      const auto [corner, isNew] = known.emplace(parts, static_cast<uint32_t>(shape.vertices.size()));
      corners.push_back(corner->second);
      if (!isNew) continue;
      const auto read = [&](int kind, float* to, size_t count) {
        const float* const from = sources[kind].at(parts[kind]);
        if (from) std::copy_n(from, std::min(count, sources[kind].stride), to);
        return from != nullptr;
      };
      Vertex& made = shape.vertices.emplace_back();
      if (!read(0, made.position.data(), 3)) throw std::runtime_error("it names corners that aren't there");
      read(1, made.normal.data(), 3);
      float coordinates[2] = {0, 1};
      read(2, coordinates, 2);
      made.u = coordinates[0];
      made.v = 1 - coordinates[1];  // in the file, v = 0 is the bottom of the image
      places.push_back(parts[0]);
    }
    join(shape, primitive.name, corners, counts);
  }
  return shape;
}

void SceneReader::readSkin(const Element& skin, Shape& shape, const std::vector<size_t>& places) {
  const Element* const bind = skin.at({"bind_shape_matrix"});
  const Affine form = bind ? matrixOf(numbersOf(*bind)) : Affine();
  const Element *const joints = skin.at({"joints"}), *const list = skin.at({"vertex_weights"});
  if (!joints || !list) throw std::runtime_error("a skin has no joints");
  std::vector<std::string_view> names;
  Source back, weights;
  for (const InputElement& input : inputs(*joints)) {
    if (input.semantic == "INV_BIND_MATRIX") back = source(input.source);
    if (input.semantic != "JOINT" || !input.source) continue;
    for (const char* kind : {"Name_array", "IDREF_array"})
      if (const Element* const array = input.source->at({kind})) names = wordsIn(array->text);
  }
  budget_.use(names.size() * sizeof(Shape::Bone));
  for (size_t i = 0; i < std::min<size_t>(names.size(), 65535); ++i) {
    const auto joint = joints_.find(names[i]);
    const float* const matrix = back.stride == 16 ? back.at(i) : nullptr;
    shape.bones.push_back(
        {joint == joints_.end() ? 0 : joint->second, (matrix ? matrixOf({matrix, 16}) : Affine()) * form});
  }
  size_t offsets[2] = {}, stride = 1;
  for (const InputElement& input : inputs(*list)) {
    stride = std::max(stride, input.offset + 1);
    if (input.semantic == "JOINT") offsets[0] = input.offset;
    if (input.semantic != "WEIGHT") continue;
    offsets[1] = input.offset;
    weights = source(input.source);
  }
  const Element *const counts = list->at({"vcount"}), *const values = list->at({"v"});
  if (!counts || !values) throw std::runtime_error("a skin has no weights");
  const std::vector<float>& numbers = numbersOf(*values);
  budget_.use(numbers.size() / stride * sizeof(SkinWeights));
  std::vector<SkinWeights> skinWeights;
  size_t at = 0;
  for (const float count : numbersOf(*counts)) {
    std::vector<std::pair<float, uint16_t>> own;
    for (int i = 0; i < count && at + stride <= numbers.size(); ++i, at += stride) {
      const float joint = numbers[at + offsets[0]];
      const float* const weight = weights.at(indexOf(numbers[at + offsets[1]]));
      if (weight && *weight > 0 && joint >= 0 && joint < static_cast<float>(shape.bones.size()))
        own.emplace_back(*weight, static_cast<uint16_t>(joint));
    }
    std::sort(own.rbegin(), own.rend());
    own.resize(std::min<size_t>(own.size(), 4));
    float all = 0;
    for (const auto& one : own) all += one.first;
    SkinWeights& hold = skinWeights.emplace_back();
    for (size_t i = 0; i < own.size(); ++i) {
      hold.bones[i] = own[i].second;
      hold.weights[i] = static_cast<uint16_t>(own[i].first / all * 65535 + 0.5f);
    }
  }
  for (const size_t place : places)
    shape.skinWeights.push_back(place < skinWeights.size() ? skinWeights[place] : SkinWeights());
}

// ---- Materials

int SceneReader::materialOf(const Element& instance, std::string_view symbol) {
  const Element* const bound = instance.at({"bind_material", "technique_common"});
  const Element* material = find(symbol);
  if (bound)
    for (const Element& one : bound->children)
      if (one.attribute("symbol") == symbol) material = find(one.attribute("target"));
  if (!material) return -1;
  const auto [known, isNew] = materials_.emplace(material, 0);
  if (isNew) known->second = readMaterial(*material);
  return known->second;
}

int SceneReader::readMaterial(const Element& material) {
  Model::Material result;
  result.name = material.attribute(material.attribute("name").empty() ? "id" : "name");
  const Element* const instance = material.at({"instance_effect"});
  const Element* const effect = instance ? find(instance->attribute("url")) : nullptr;
  const Element* const profile = effect ? effect->at({"profile_COMMON"}) : nullptr;
  const Element* const technique = profile ? profile->at({"technique"}) : nullptr;
  for (const char* kind : {"phong", "lambert", "blinn", "constant"}) {
    const Element* const look = technique ? technique->at({kind}) : nullptr;
    if (!look) continue;
    if (const Element* const texture = look->at({"diffuse", "texture"}))
      result.picture = readPicture(*profile, texture->attribute("texture"));
    else if (const Element* const color = look->at({"diffuse", "color"}))
      result.color = colorOf(color);
    // 0 and 1 both count as opaque, because exporters disagree on which of them means opaque.
    if (const Element* const clear = look->at({"transparency", "float"})) {
      const std::vector<float> alpha = numbersIn(clear->text);
      if (!alpha.empty() && alpha[0] > 0 && alpha[0] < 1) result.alpha = alpha[0];
    }
  }
  model_.materials.push_back(std::move(result));
  return static_cast<int>(model_.materials.size()) - 1;
}

// Finds the image of a texture: the texture refers to a sampler, the sampler to a surface, the surface to the image.
// Some files skip a step.
int SceneReader::readPicture(const Element& profile, std::string_view name) {
  for (int step = 0; step < 3; ++step)
    for (const Element& parameter : profile.children) {
      if (parameter.attribute("sid") != name) continue;
      const Element* next = nullptr;
      for (const auto& path : {std::pair{"sampler2D", "source"}, {"surface", "init_from"}})
        if (!next) next = parameter.at({path.first, path.second});
      if (next)
        name = next->text;
      else if (const Element* const image = parameter.at({"sampler2D", "instance_image"}))
        name = image->attribute("url");
    }
  const Element* const image = find(name);
  const Element* file = image ? image->at({"init_from"}) : nullptr;
  if (file && file->at({"ref"})) file = file->at({"ref"});
  if (!file) return -1;
  std::string path;
  for (size_t i = 0; i < file->text.size(); ++i) {
    if (file->text.substr(i, 3) == "%20")
      path += ' ', i += 2;
    else
      path += file->text[i];
  }
  auto& all = model_.pictures;
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i].path == path) return static_cast<int>(i);
  all.emplace_back().name = path;
  all.back().path = path;
  return static_cast<int>(all.size()) - 1;
}

}  // namespace

ParserBase::Read DAEParser::reader() const {
  return [](const Files& files) { return SceneReader(files.find("")->second).read(); };
}

}  // namespace away3d::loaders::parsers
