// MD5 format, for skeletal animation: one text file with the vertices and the joints that move them, another with the
// animation of the joints. The counts in the files are ignored: lists are read up to their closing brace.
#include "away3d/loaders/parsers/MD5MeshParser.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <unordered_map>

#include "away3d/loaders/parsers/Input.h"

namespace away3d::loaders::parsers {

using animators::Motion;
using core::base::Shape;
using core::base::Vertex;
using core::math::Affine;
using core::math::Vector;

namespace {

// Tokenizer: splits the text into words. Skips whitespace, parentheses and comments.
class Words {
 public:
  // Skipping here and after each word keeps an invariant: "rest_" is empty or starts with a word,
  // a quote or a brace. empty() and continueOrClose() rely on it.
  explicit Words(std::string_view rest) : rest_(rest) { skip(); }
  bool empty() const { return rest_.empty(); }
  std::string_view next() {
    if (rest_.empty()) throw std::runtime_error("it ends too early");
    const bool quoted = rest_[0] == '"';
    if (quoted) rest_.remove_prefix(1);
    const size_t end = std::min(rest_.find_first_of(quoted ? "\"" : " \t\r\n(){}"), rest_.size());
    // An unquoted word has at least one character, so a brace becomes a word of its own and the
    // tokenizer always advances. A quoted word may be empty.
    const std::string_view word = rest_.substr(0, std::max<size_t>(end, !quoted));
    rest_.remove_prefix(std::min(std::max<size_t>(end, !quoted) + quoted, rest_.size()));
    skip();
    return word;
  }
  // Returns false at the end of a section, and skips the "}".
  bool continueOrClose() {
    // Also true at the end of the file. The caller's next read then throws, so a section without a
    // closing brace can't loop forever.
    if (!rest_.starts_with('}')) return true;
    next();
    return false;
  }
  float number() { return numberOf(next()); }
  // Clamped first, because converting a float that doesn't fit into an int is undefined.
  int whole() { return static_cast<int>(std::clamp(number(), -1e9f, 1e9f)); }
  Vector vector() {
    const float x = number(), y = number();
    return {x, y, number()};
  }

 private:
  void skip() {
    while (!rest_.empty()) {
      if (rest_.starts_with("//"))
        rest_.remove_prefix(std::min(rest_.find('\n'), rest_.size()));
      else if (std::string_view(" \t\r\n()").find(rest_[0]) != std::string_view::npos)
        rest_.remove_prefix(1);
      else
        return;
    }
  }
  std::string_view rest_;
};

// Files contain only x, y and z of a unit quaternion; w follows from them.
std::array<float, 4> quaternion(const Vector& q) {
  // For (0.6, 0, 0), w is -0.8. The maximum keeps rounding errors from causing the root of a
  // negative number.
  return {q[0], q[1], q[2], -std::sqrt(std::max(1 - core::math::dot(q, q), 0.f))};
}

struct Joint {
  std::string name;
  int parent;
  Affine place;  // rest transform within the model
};

// Converts the file's axes to the engine's: z points up in the file, y in the engine.
constexpr Affine kUpright{{{1, 0, 0, 0}, {0, 0, 1, 0}, {0, 1, 0, 0}}};

// Reads one mesh, whose opening brace the caller has already skipped. Unknown words, such as the
// counts, match no branch and are passed over one at a time.
Shape readMesh(Words& words, const std::vector<Joint>& joints, std::string& picture, MemoryBudget& budget) {
  struct Weight {
    int joint;
    float share;
    Vector place;
  };
  struct Span {
    int first, count;
  };
  Shape shape;
  // Parallel to the vertices: the range of weights for each one. It's resolved only after the
  // whole section has been read, because the weights may come later.
  std::vector<Span> spans;
  std::vector<Weight> weights;
  while (words.continueOrClose()) {
    const std::string_view word = words.next();
    if (word == "shader") {
      picture = words.next();
    } else if (word == "vert") {
      words.next();
      Vertex& vertex = shape.vertices.emplace_back();
      vertex.u = words.number();
      vertex.v = words.number();
      const int first = words.whole();
      spans.push_back({first, words.whole()});
    } else if (word == "tri") {
      words.next();
      // A negative index becomes a huge unsigned one, which the check below rejects.
      for (int i = 0; i < 3; ++i) shape.indices.push_back(static_cast<uint32_t>(words.whole()));
    } else if (word == "weight") {
      words.next();
      const int joint = words.whole();
      const float share = words.number();
      weights.push_back({joint, share, words.vector()});
    }
  }
  const auto outside = [](int index, size_t size) { return index < 0 || static_cast<size_t>(index) >= size; };
  if (std::any_of(shape.indices.begin(), shape.indices.end(), [&](uint32_t i) { return i >= shape.vertices.size(); }) ||
      std::any_of(weights.begin(), weights.end(), [&](auto& weight) { return outside(weight.joint, joints.size()); }))
    throw std::runtime_error("it names corners or joints that aren't there");

  for (size_t i = 0; i < shape.vertices.size(); ++i) {
    const auto [first, count] = spans[i];
    if (count <= 0) continue;
    // "first" is checked before the subtraction, which therefore can't wrap around. With 10
    // weights and "first" at 8, a count of 2 passes and 3 throws.
    if (outside(first, weights.size()) || static_cast<size_t>(count) > weights.size() - first)
      throw std::runtime_error("it names weights that aren't there");
    // The memory is counted for each vertex, because each vertex copies its weights, even if other vertices use the
    // same weights.
    budget.use(static_cast<size_t>(count) * sizeof(Weight));
    // A copy, because sorting the shared list would change the ranges of other vertices.
    std::vector<Weight> own(weights.begin() + first, weights.begin() + first + count);
    for (const Weight& weight : own) {
      // The rest position is the weighted sum over all weights, including those that are dropped
      // below for the animation.
      const Vector at = joints[weight.joint].place.point(weight.place);
      for (int j = 0; j < 3; ++j) shape.vertices[i].position[j] += at[j] * weight.share;
    }
    // Only the four largest weights are used.
    std::sort(own.begin(), own.end(), [](auto& a, auto& b) { return a.share > b.share; });
    own.resize(std::min<size_t>(own.size(), 4));
    // The remaining shares are scaled so that they add up to 1 again, stored as 65535. For
    // example, of five shares of 0.2, four remain with a sum of 0.8, and each becomes 16384.
    // Without a positive share, nothing is written, which avoids a division by zero.
    float all = 0;
    for (const Weight& weight : own) all += std::max(weight.share, 0.f);
    shape.skinWeights.resize(shape.vertices.size());
    for (size_t j = 0; j < own.size() && all > 0; ++j) {
      shape.skinWeights[i].bones[j] = static_cast<uint16_t>(own[j].joint);
      shape.skinWeights[i].weights[j] = static_cast<uint16_t>(std::max(own[j].share, 0.f) / all * 65535 + 0.5f);
    }
  }
  return shape;
}

// Reads the animation. Its joints are those of the model, in the same order, after an additional root joint that turns
// the model upright.
std::shared_ptr<const Motion> readMotion(std::string_view file, const std::vector<Joint>& joints,
                                         MemoryBudget& budget) {
  // How a frame changes one joint: "flags" tells which of the six components it replaces, and
  // "first" is the position of the first replacement among the frame's numbers.
  struct Part {
    int joint, flags, first;
    Vector place{}, turn{};
  };
  std::vector<Part> parts;
  auto motion = std::make_shared<Motion>();
  motion->joints.push_back({"", -1, kUpright});
  std::unordered_map<std::string_view, int> known;
  for (const Joint& joint : joints) {
    known.emplace(joint.name, static_cast<int>(motion->joints.size()));
    // Adding 1 makes room for the root joint: parent -1 becomes 0, the root. The model's joints
    // are placed within the model, but the motion needs them relative to their parents, hence the
    // inverse.
    motion->joints.push_back({joint.name, joint.parent + 1,
                              joint.parent < 0 ? joint.place : joints[joint.parent].place.inverse() * joint.place});
  }
  Motion::Clip& clip = motion->clips.emplace_back();
  clip.name = "1";
  double rate = 24;
  int frames = 0;
  for (Words words(file); !words.empty();) {
    const std::string_view word = words.next();
    if (word == "frameRate") {
      // The lower limit prevents a division by zero when times are computed.
      rate = std::max(words.number(), 0.001f);
    } else if (word == "hierarchy") {
      words.next();
      while (words.continueOrClose()) {
        const std::string_view name = words.next();
        // The parent in this file is skipped; the hierarchy of the model counts.
        words.next();
        const auto joint = known.find(name);
        if (joint == known.end()) throw std::runtime_error("its movement is that of another model");
        const int flags = words.whole();
        // "parts" and the clip's tracks grow together, so one index serves both in the frames
        // below.
        parts.push_back({joint->second, flags, words.whole()});
        clip.tracks.push_back({.joint = parts.back().joint, .places = {}, .scales = {}, .turns = {}});
      }
    } else if (word == "baseframe") {
      words.next();
      for (size_t i = 0; words.continueOrClose(); ++i) {
        const Vector place = words.vector(), turn = words.vector();
        // Checked only after reading, so that the words of surplus entries are consumed too.
        if (i >= parts.size()) continue;
        parts[i].place = place;
        parts[i].turn = turn;
      }
    } else if (word == "frame") {
      words.next();
      words.next();
      std::vector<float> numbers;
      while (words.continueOrClose()) numbers.push_back(words.number());
      // Even an empty frame adds two keys for each part, so a short file could otherwise fill the
      // memory.
      budget.use(parts.size() * (sizeof(Motion::Key<3>) + sizeof(Motion::Key<4>)));
      for (size_t i = 0; i < parts.size(); ++i) {
        // Each frame starts from the base pose, not from the previous frame. Bits 0 to 2 replace
        // x, y and z of the place, bits 3 to 5 those of the turn. With flags 5 and "first" 7,
        // number 7 becomes the place's x and number 8 its z. If the numbers run out, the base
        // values remain.
        Vector now[] = {parts[i].place, parts[i].turn};
        size_t at = static_cast<size_t>(std::max(parts[i].first, 0));
        for (int bit = 0; bit < 6; ++bit)
          if (parts[i].flags >> bit & 1 && at < numbers.size()) now[bit / 3][bit % 3] = numbers[at++];
        clip.tracks[i].places.push_back({frames / rate, now[0]});
        clip.tracks[i].turns.push_back({frames / rate, quaternion(now[1])});
      }
      ++frames;
    }
  }
  if (frames == 0) return nullptr;
  // One interval longer than the time of the last key: 48 frames at a rate of 24 take 2 seconds,
  // with the last key at 47/24.
  clip.seconds = frames / rate;
  return motion;
}

// Reads the model under the empty name, then the animation if there is one. The joints must come
// before the meshes in the file, because readMesh() places the vertices with them.
Model readMD5(const Files& files) {
  std::vector<Joint> joints;
  MemoryBudget budget;
  Model model;
  Model::Geometry& geometry = model.geometries.emplace_back();
  Model::Node node;
  node.kind = Model::Node::mesh;
  node.geometry = 0;
  for (Words words(files.find("")->second); !words.empty();) {
    const std::string_view word = words.next();
    if (word == "joints") {
      words.next();
      while (words.continueOrClose()) {
        std::string name(words.next());
        const int parent = words.whole();
        // A parent must come before its children. This rules out cycles and lets readMotion() look
        // up each parent by index.
        if (parent >= static_cast<int>(joints.size())) throw std::runtime_error("its joints are in disorder");
        const Vector place = words.vector();
        joints.push_back(
            {std::move(name), std::max(parent, -1), Affine::fromQuaternion(quaternion(words.vector()), place)});
      }
    } else if (word == "mesh") {
      words.next();
      std::string picture;
      geometry.shapes.push_back(readMesh(words, joints, picture, budget));
      Model::Material& material = model.materials.emplace_back();
      material.name = picture;
      // Each mesh adds one shape and one material, so their indices are the same.
      node.materials.push_back(static_cast<int>(node.materials.size()));
      if (fileName(picture).find('.') == std::string::npos) continue;  // no extension: often a material, not a file
      material.picture = static_cast<int>(model.pictures.size());
      Model::Picture& file = model.pictures.emplace_back();
      file.name = file.path = picture;
    }
  }
  if (geometry.shapes.empty()) throw std::runtime_error("there is nothing in it");
  model.nodes.push_back(std::move(node));
  const auto movement =
      std::find_if(files.begin(), files.end(), [](auto& file) { return file.first.ends_with(".md5anim"); });
  if (movement != files.end()) model.motion = readMotion(movement->second, joints, budget);
  for (Shape& shape : geometry.shapes) {
    if (model.motion) {
      // Counted for each submesh, because each gets its own list of all joints.
      budget.use(joints.size() * sizeof(Shape::Bone));
      for (size_t i = 0; i < joints.size(); ++i)
        shape.bones.push_back({static_cast<int>(i) + 1, joints[i].place.inverse()});
      // Needed if no vertex had weights, because readMesh() then leaves the list empty.
      shape.skinWeights.resize(shape.vertices.size());
    } else {
      // Without a motion there is no root joint to turn the model upright, so the vertices are
      // converted here. Doing both would swap y and z twice and undo the conversion.
      shape.skinWeights.clear();
      for (Vertex& vertex : shape.vertices) vertex.position = kUpright.point(vertex.position);
    }
    // Comes after the conversion, because the normals depend on the final positions.
    shape.complete(false);
  }
  return model;
}

}  // namespace

ParserBase::Read MD5MeshParser::reader() const { return readMD5; }

// For ogre.md5mesh, this is ogre.md5anim. A name without a dot just gets the extension appended.
std::vector<std::string> MD5MeshParser::relatedFiles(std::string_view path, std::string_view) const {
  const std::string name = fileName(path);
  return {name.substr(0, name.rfind('.')) + ".md5anim"};
}

}  // namespace away3d::loaders::parsers
