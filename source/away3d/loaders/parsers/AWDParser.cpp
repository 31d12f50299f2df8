// AWD format, version 2: a header, then blocks that refer to each other by id.
#include "away3d/loaders/parsers/AWDParser.h"

#include <algorithm>
#include <unordered_map>

#include "away3d/loaders/parsers/Input.h"
#include "runtime/Packing.h"

namespace away3d::loaders::parsers {

using core::base::Shape;
using core::base::Vertex;

namespace {

class BlockReader {
 public:
  Model read(std::string_view file);

 private:
  enum Block { geometry = 1, container = 22, mesh = 23, material = 81, texture = 82 };
  void readBlock(int type, uint32_t id, Input data);
  Model::Geometry readGeometry(Input& data);
  Shape readShape(Input& data);
  Model::Node readNode(Input& data);
  Model::Material readMaterial(Input& data);
  Model::Picture readTexture(Input& data);
  int find(Block kind, uint32_t id) const {
    const auto found = indexById_.find(uint64_t{kind} << 32 | id);
    return found == indexById_.end() ? -1 : found->second;
  }

  Model model_;
  std::unordered_map<uint64_t, int> indexById_;  // indices into the lists of model_, by kind and id of the block
  bool wideMatrices_ = false, wideGeometry_ = false, wideProperties_ = false;
};

Model BlockReader::read(std::string_view file) {
  Input header(file);
  if (file.size() < 12 || header.take(3) != "AWD") throw std::runtime_error("it is no AWD file");
  const int major = header.number<uint8_t>(), minor = header.number<uint8_t>();
  if (major != 2) throw std::runtime_error("only version 2 of the format can be read");
  const int flags = header.number<uint16_t>(), compression = header.number<uint8_t>();
  header.number<uint32_t>();  // skips the length, which isn't set in files that were written as a stream
  if (minor >= 1) {
    wideMatrices_ = flags & 2;
    wideGeometry_ = flags & 4;
    wideProperties_ = flags & 8;
  }
  if (compression > 1)
    throw std::runtime_error("it is packed in a way that can't be read: save it with zlib or unpacked");
  std::vector<uint8_t> unpacked;
  std::string_view content = header.rest();
  if (compression == 1) {
    unpacked = packing::unpack(content, 512 << 20, true);
    content = {reinterpret_cast<const char*>(unpacked.data()), unpacked.size()};
  }
  Input blocks(content);
  while (!blocks.empty()) {
    const auto id = blocks.number<uint32_t>();
    blocks.number<uint8_t>();  // skips the namespace
    const int type = blocks.number<uint8_t>();
    blocks.number<uint8_t>();
    readBlock(type, id, blocks.part());
  }
  return std::move(model_);
}

void BlockReader::readBlock(int type, uint32_t id, Input data) {
  const auto add = [&](Block kind, auto& list, auto content) {
    indexById_[uint64_t{kind} << 32 | id] = static_cast<int>(list.size());
    list.push_back(std::move(content));
  };
  switch (type) {
    case geometry: return add(geometry, model_.geometries, readGeometry(data));
    case container: return add(container, model_.nodes, readNode(data));
    case mesh: {
      Model::Node node = readNode(data);
      node.kind = Model::Node::mesh;
      node.geometry = find(geometry, data.number<uint32_t>());
      for (int i = data.number<uint16_t>(); i > 0; --i)
        node.materials.push_back(find(material, data.number<uint32_t>()));
      return add(container, model_.nodes, std::move(node));
    }
    case material: return add(material, model_.materials, readMaterial(data));
    case texture: return add(texture, model_.pictures, readTexture(data));
    default: return;
  }
}

Model::Geometry BlockReader::readGeometry(Input& data) {
  Model::Geometry result{.name = data.text(), .shapes = {}};
  const int parts = data.number<uint16_t>();
  data.part();  // skips the properties
  for (int i = 0; i < parts; ++i) result.shapes.push_back(readShape(data));
  return result;
}

Shape BlockReader::readShape(Input& data) {
  enum Stream { places = 1, indices = 2, coordinates = 3, normals = 4 };
  const auto length = data.number<uint32_t>();
  if (length > data.rest().size()) throw std::runtime_error("it ends too early");
  const size_t behind = data.rest().size() - length;
  data.part();  // skips the properties. Some exporters don't count them in "length", so "behind" is only approximate

  Shape shape;
  const size_t size = wideGeometry_ ? sizeof(double) : sizeof(float);
  std::string_view all[5];
  while (data.rest().size() > behind) {
    const int kind = data.number<uint8_t>();
    data.number<uint8_t>();
    const std::string_view content = data.part().rest();
    if (kind >= places && kind <= normals) all[kind] = content;
  }
  data.part();  // skips the attributes
  shape.vertices.resize(all[places].size() / (3 * size));
  const auto read = [&](Stream kind, int count, auto set) {
    Input numbers(all[kind]);
    for (size_t i = 0; i < shape.vertices.size() && numbers.rest().size() >= count * size; ++i)
      for (int j = 0; j < count; ++j) set(shape.vertices[i], j, numbers.real(wideGeometry_));
  };
  read(places, 3, [](Vertex& vertex, int i, float value) { vertex.position[i] = value; });
  read(coordinates, 2, [](Vertex& vertex, int i, float value) { (i == 0 ? vertex.u : vertex.v) = value; });
  read(normals, 3, [&](Vertex& vertex, int i, float value) { vertex.normal[i] = value; });
  for (Input corners(all[indices]); corners.rest().size() >= 6;) {
    const uint32_t triangle[] = {corners.number<uint16_t>(), corners.number<uint16_t>(), corners.number<uint16_t>()};
    if (std::all_of(triangle, triangle + 3, [&](uint32_t corner) { return corner < shape.vertices.size(); }))
      shape.indices.insert(shape.indices.end(), triangle, triangle + 3);
  }
  shape.complete(all[normals].size() >= all[places].size());
  return shape;
}

Model::Node BlockReader::readNode(Input& data) {
  Model::Node node;
  node.parent = find(container, data.number<uint32_t>());
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 3; ++row) node.place.rows[row][column] = data.real(wideMatrices_);
  node.name = data.text();
  return node;
}

Model::Material BlockReader::readMaterial(Input& data) {
  enum Property { color = 1, picture = 2, alpha = 10, blending = 11, threshold = 12, repeat = 13 };
  Model::Material result;
  result.name = data.text();
  data.number<uint8_t>();  // skips the type (colour or texture), because the properties contain the same information
  data.number<uint8_t>();
  result.repeats = false;
  result.tints = true;
  for (Input properties = data.part(); !properties.empty();) {
    const int key = properties.number<uint16_t>();
    Input value = properties.part();
    switch (key) {
      case color: result.color = static_cast<int>(value.number<uint32_t>() & 0xffffff); break;
      case picture: result.picture = find(texture, value.number<uint32_t>()); break;
      case alpha: result.alpha = value.real(wideProperties_); break;
      case blending: result.blends = value.number<uint8_t>(); break;
      case threshold: result.threshold = value.real(wideProperties_); break;
      case repeat: result.repeats = value.number<uint8_t>(); break;
      default: break;
    }
  }
  return result;
}

Model::Picture BlockReader::readTexture(Input& data) {
  Model::Picture picture;
  picture.name = data.text();
  const bool isInside = data.number<uint8_t>() == 1;
  (isInside ? picture.file : picture.path) = data.part().rest();
  return picture;
}

}  // namespace

ParserBase::Read AWDParser::reader() const {
  return [](const Files& files) { return BlockReader().read(files.find("")->second); };
}

}  // namespace away3d::loaders::parsers
