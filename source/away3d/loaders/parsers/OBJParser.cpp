// OBJ format: lines of text with vertex positions and faces. A second text file (.mtl) contains the materials.
#include "away3d/loaders/parsers/OBJParser.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <stdexcept>
#include <unordered_map>

#include "away3d/loaders/parsers/Input.h"
#include "away3d/loaders/parsers/Polygon.h"

namespace away3d::loaders::parsers {

using core::base::Shape;
using core::base::Vertex;
using core::math::Vector;

namespace {

constexpr std::string_view kBlanks = " \t\r";

// Removes the next word from a line and returns it; empty at the end of the line.
std::string_view word(std::string_view& line) {
  line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
  const std::string_view result = line.substr(0, line.find_first_of(kBlanks));
  line.remove_prefix(result.size());
  return result;
}

float number(std::string_view& line) { return numberOf(word(line)); }

// The rest of a line, for names that contain spaces.
std::string rest(std::string_view line) {
  line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
  return std::string(line.substr(0, line.find_last_not_of(kBlanks) + 1));
}

template <class Read>
void eachLine(std::string_view file, Read read) {
  while (!file.empty()) {
    const size_t end = std::min(file.find('\n'), file.size());
    std::string_view line = file.substr(0, end);
    file.remove_prefix(std::min(end + 1, file.size()));
    if (const std::string_view kind = word(line); !kind.empty() && kind[0] != '#') read(kind, line);
  }
}

class LineReader {
 public:
  Model read(const Files& files);

 private:
  void readMaterials(std::string_view file);
  void readFace(std::string_view line, bool isLine);
  uint32_t corner(std::string_view text);
  Shape& shape(bool lines);

  Model model_;
  std::unordered_map<std::string, int> materials_;  // indices into model_.materials, by name
  std::vector<Vector> places_, normals_;
  std::vector<std::array<float, 2>> coordinates_;
  size_t passed_[3] = {};  // number of positions, texture coordinates and normals above the current line
  std::string name_, material_;
  bool isNew_ = true;  // the next face starts a new submesh, because the object or material has changed
  bool smooth_ = false;
  int face_ = 0;
  std::map<std::array<int, 4>, uint32_t> known_;  // vertices of the current submesh, by the indices in the file
};

Model LineReader::read(const Files& files) {
  for (const auto& [name, file] : files)
    if (name.ends_with(".mtl")) readMaterials(file);
  // Reads all positions, texture coordinates and normals first, because a face may refer to later lines.
  const std::string_view file = files.find("")->second;
  eachLine(file, [&](std::string_view kind, std::string_view line) {
    if (kind == "v" || kind == "vn") {
      // z is negated: in the file it points towards the viewer, in the engine away from the viewer.
      const float x = number(line), y = number(line);
      (kind == "v" ? places_ : normals_).push_back({x, y, -number(line)});
    } else if (kind == "vt") {
      const float u = number(line);
      coordinates_.push_back({u, 1 - (rest(line).empty() ? 0 : number(line))});
    }
  });
  eachLine(file, [&](std::string_view kind, std::string_view line) {
    constexpr std::string_view parts[] = {"v", "vt", "vn"};
    if (const auto part = std::find(parts, std::end(parts), kind) - parts; part < 3) {
      ++passed_[part];
    } else if (kind == "f" || kind == "l") {
      readFace(line, kind == "l");
    } else if (kind == "o" || kind == "g") {
      name_ = rest(line);
      isNew_ = true;
    } else if (kind == "usemtl") {
      material_ = rest(line);
      isNew_ = true;
    } else if (kind == "s") {
      const std::string group = rest(line);
      smooth_ = group != "off" && group != "0";
    }
  });
  for (Model::Geometry& geometry : model_.geometries)
    for (Shape& shape : geometry.shapes) shape.complete(!normals_.empty());
  return std::move(model_);
}

void LineReader::readMaterials(std::string_view file) {
  bool hasAlpha = false;
  eachLine(file, [&](std::string_view kind, std::string_view line) {
    if (kind == "newmtl") {
      hasAlpha = false;
      const std::string& name = model_.materials.emplace_back().name = rest(line);
      materials_.emplace(name, static_cast<int>(model_.materials.size()) - 1);
    }
    if (model_.materials.empty()) return;
    Model::Material& material = model_.materials.back();
    if (kind == "Kd") {
      material.color = 0;
      for (int i = 0; i < 3; ++i)
        material.color = material.color << 8 | static_cast<int>(std::clamp(number(line), 0.f, 1.f) * 255 + 0.5f);
    } else if (kind == "d") {
      material.alpha = std::clamp(number(line), 0.f, 1.f);
      hasAlpha = true;
    } else if (kind == "Tr" && !hasAlpha) {
      // Transparency, the opposite of "d" (opacity). But 1 counts as opaque: some programs write it for opaque
      // materials, and a completely transparent material makes no sense.
      const float clear = std::clamp(number(line), 0.f, 1.f);
      material.alpha = clear < 1 ? 1 - clear : 1;
    } else if (kind == "map_Kd") {
      // Skips options and their values, which come before the path.
      std::string path = rest(line);
      while (path.starts_with('-')) {
        std::string_view left = path;
        word(left);
        for (std::string_view next = left; !next.empty(); left = next) {
          const std::string_view value = word(next);
          if (value != "on" && value != "off" && value.find_first_not_of("0123456789.-") != value.npos) break;
        }
        path = rest(left);
      }
      material.picture = static_cast<int>(model_.pictures.size());
      for (size_t i = 0; i < model_.pictures.size(); ++i)
        if (model_.pictures[i].path == path) material.picture = static_cast<int>(i);
      if (material.picture < static_cast<int>(model_.pictures.size())) return;
      Model::Picture& picture = model_.pictures.emplace_back();
      picture.name = picture.path = path;
    }
  });
}

// Returns the submesh for the current object and material. A mesh has one submesh for each material.
Shape& LineReader::shape(bool lines) {
  if (!isNew_ && model_.geometries.back().shapes.back().lines == lines) return model_.geometries.back().shapes.back();
  isNew_ = false;
  known_.clear();
  const auto kind = lines ? Model::Node::segments : Model::Node::mesh;
  if (model_.nodes.empty() || model_.nodes.back().name != name_ || model_.nodes.back().kind != kind) {
    Model::Node& node = model_.nodes.emplace_back();
    node.kind = kind;
    node.name = name_;
    node.geometry = static_cast<int>(model_.geometries.size());
    model_.geometries.emplace_back().name = name_;
  }
  const auto material = materials_.find(material_);
  model_.nodes.back().materials.push_back(material == materials_.end() ? -1 : material->second);
  Shape& shape = model_.geometries.back().shapes.emplace_back();
  shape.lines = lines;
  return shape;
}

// Returns the index of a face's vertex. "text" contains the indices of its position, texture coordinates and normal,
// separated by slashes; the last two may be missing. Indices in the file start at 1; negative ones count back from the
// current line.
uint32_t LineReader::corner(std::string_view text) {
  const size_t sizes[] = {places_.size(), coordinates_.size(), normals_.size()};
  std::array<int, 4> parts{-1, -1, -1, smooth_ || !normals_.empty() ? 0 : face_};
  const char *at = text.data(), *const end = at + text.size();
  for (int i = 0; i < 3 && at < end; ++i, ++at) {
    int value = 0;
    const auto [next, error] = std::from_chars(at, end, value);
    at = next;
    if (error != std::errc()) continue;
    const int64_t index = value < 0 ? static_cast<int64_t>(passed_[i]) + value : int64_t{value} - 1;
    if (index < 0 || index >= static_cast<int64_t>(sizes[i]))
      throw std::runtime_error("a face names corners that aren't there");
    parts[i] = static_cast<int>(index);
  }
  if (parts[0] < 0) throw std::runtime_error("a face has no corners");
  auto& vertices = model_.geometries.back().shapes.back().vertices;
  const auto [known, isNew] = known_.emplace(parts, static_cast<uint32_t>(vertices.size()));
  if (isNew) {
    Vertex& made = vertices.emplace_back();
    made.position = places_[parts[0]];
    if (parts[1] >= 0) made.u = coordinates_[parts[1]][0], made.v = coordinates_[parts[1]][1];
    if (parts[2] >= 0) made.normal = normals_[parts[2]];
  }
  return known->second;
}

void LineReader::readFace(std::string_view line, bool isLine) {
  Shape& to = shape(isLine);
  ++face_;
  std::vector<uint32_t> corners;
  for (std::string_view text = word(line); !text.empty(); text = word(line)) corners.push_back(corner(text));
  if (!isLine) return addPolygon(to, corners);
  for (size_t i = 1; i < corners.size(); ++i) to.indices.insert(to.indices.end(), {corners[i - 1], corners[i]});
}

}  // namespace

ParserBase::Read OBJParser::reader() const {
  return [](const Files& files) { return LineReader().read(files); };
}

std::vector<std::string> OBJParser::relatedFiles(std::string_view path, std::string_view file) const {
  std::vector<std::string> names;
  eachLine(file, [&](std::string_view kind, std::string_view line) {
    if (kind == "mtllib" && names.size() < 10) names.push_back(rest(line));
  });
  const std::string name = fileName(path);
  names.push_back(name.substr(0, name.rfind('.')) + ".mtl");
  return names;
}

}  // namespace away3d::loaders::parsers
