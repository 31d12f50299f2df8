// COLLADA and OBJ are read by the library assimp. Here its scenes become ours.
#include <assimp/config.h>
#include <assimp/postprocess.h>
#include <assimp/scene.h>

#include <algorithm>
#include <assimp/IOStream.hpp>
#include <assimp/IOSystem.hpp>
#include <assimp/Importer.hpp>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <unordered_map>

#include "away3d/loaders/parsers/DAEParser.h"
#include "away3d/loaders/parsers/OBJParser.h"

namespace away3d::loaders::parsers {

using animators::Motion;
using core::base::Corner;
using core::base::Hold;
using core::base::Shape;
using core::math::Affine;
using core::math::Vector;

namespace {

// --- Files in memory -------------------------------------------------------------------------------------

class Stream : public Assimp::IOStream {
 public:
  // Keeps only a view of the content, so the string must outlive the stream.
  explicit Stream(std::string_view content) : content_(content) {}
  size_t Read(void* to, size_t size, size_t count) override {
    // Some callers may ask for items of size 0, which would divide by zero below.
    if (size == 0) return 0;
    // Only whole items are read: with 10 bytes left and a size of 4, at most 2 items are copied
    // and at_ moves by 8. Dividing what is left, rather than multiplying the request, also keeps a
    // huge count from overflowing.
    count = std::min(count, (content_.size() - at_) / size);
    std::memcpy(to, content_.data() + at_, count * size);
    at_ += count * size;
    return count;
  }
  // The files are read-only, so this reports that nothing was written.
  size_t Write(const void*, size_t, size_t) override { return 0; }
  aiReturn Seek(size_t offset, aiOrigin origin) override {
    const size_t from = origin == aiOrigin_SET ? 0 : origin == aiOrigin_CUR ? at_ : content_.size();
    // Since at_ never exceeds the size, the subtraction can't wrap around. The offset is unsigned,
    // so from the end only 0 succeeds. A failed seek leaves the position as it was.
    if (offset > content_.size() - from) return aiReturn_FAILURE;
    at_ = from + offset;
    return aiReturn_SUCCESS;
  }
  size_t Tell() const override { return at_; }
  size_t FileSize() const override { return content_.size(); }
  void Flush() override {}

 private:
  std::string_view content_;
  size_t at_ = 0;
};

// Gives assimp the files in memory as if they were on a disk. It holds a reference to them, so
// they must stay alive and unchanged until the import is over.
class FileSystem : public Assimp::IOSystem {
 public:
  explicit FileSystem(const Files& files, std::string model) : files_(files), model_(std::move(model)) {}
  bool Exists(const char* path) const override { return find(path); }
  char getOsSeparator() const override { return '/'; }
  Assimp::IOStream* Open(const char* path, const char*) override {
    const std::string* const file = find(path);
    // The caller owns the stream and gives it back through Close(), which deletes it. Null tells
    // assimp that there is no such file.
    return file ? new Stream(*file) : nullptr;
  }
  void Close(Assimp::IOStream* stream) override { delete stream; }

 private:
  const std::string* find(const char* path) const {
    const std::string name = fileName(path);
    if (name == model_) return &files_.find("")->second;
    if (const auto found = files_.find(name); found != files_.end()) return &found->second;
    // The model was renamed, and what belongs to it with it.
    const size_t dot = name.rfind('.');
    // Falls back to the first file with the same extension: a request for "old.mtl" finds
    // "new.mtl". A name without a dot finds nothing here.
    for (const auto& [other, file] : files_)
      if (dot != name.npos && other.ends_with(std::string_view(name).substr(dot))) return &file;
    return nullptr;
  }
  const Files& files_;
  std::string model_;
};

// --- From its types to ours --------------------------------------------------------------------------------

Vector vector(const aiVector3D& from) { return {from.x, from.y, from.z}; }
// The translation is in the fourth column. The fourth row is dropped, as it is 0, 0, 0, 1 for an
// affine matrix.
Affine affine(const aiMatrix4x4& m) {
  return {{{m.a1, m.a2, m.a3, m.a4}, {m.b1, m.b2, m.b3, m.b4}, {m.c1, m.c2, m.c3, m.c4}}};
}
// Lights may be brighter than white.
int color(const aiColor3D& from) {
  // Divides by the largest part if that is above 1, which keeps the hue: 2, 1, 0 becomes 1, 0.5, 0
  // and then 0xff8000. Colors within 0..1 are divided by 1 and stay as they are.
  const float most = std::max({from.r, from.g, from.b, 1.f});
  const auto part = [&](float value) { return static_cast<int>(std::clamp(value / most, 0.f, 1.f) * 255 + 0.5f); };
  return part(from.r) << 16 | part(from.g) << 8 | part(from.b);
}

// Converts one scene to a Model. The index of a joint is shared by nodes_, rest_, moves_ and the
// joints of motion_, so these lists must keep the same order. The scene must outlive this object.
class Reading {
 public:
  explicit Reading(const aiScene& scene) : scene_(scene) {}
  Model read();

 private:
  // The returned reference is valid only until the next call, which may move the nodes in memory.
  Model::Node& add(decltype(Model::Node::kind) kind, const aiString& name) {
    Model::Node& node = model_.nodes.emplace_back();
    node.kind = kind;
    node.name = name.C_Str();
    return node;
  }
  void readMaterials();
  int pictureOf(const std::string& path);
  void readJoints();
  void readClips();
  void readNode(const aiNode& node, int joint);
  Shape readShape(const aiMesh& mesh, int joint);
  void readBones(const aiMesh& mesh, Shape& shape);

  const aiScene& scene_;
  Model model_;
  std::shared_ptr<Motion> motion_ = std::make_shared<Motion>();
  std::vector<const aiNode*> nodes_;  // one for each joint
  std::unordered_map<std::string, int> joints_;
  std::vector<Affine> rest_;  // of each joint within the model
  // For each joint, whether a clip moves it or a joint above it.
  std::vector<char> moves_;
  std::vector<int> materials_;
};

// The order matters: readClips() looks up the joints by name, and readNode() needs the rest
// places, the clips and moves_ to decide whether a mesh stands still. Call this once, because it
// moves the model out.
Model Reading::read() {
  readMaterials();
  readJoints();
  readClips();
  for (size_t i = 0; i < nodes_.size(); ++i) readNode(*nodes_[i], static_cast<int>(i));
  // Lights and cameras have no place of their own in the node tree; they belong to the node of the
  // same name.
  const auto place = [&](const aiString& name) {
    const auto joint = joints_.find(name.C_Str());
    return joint == joints_.end() ? Affine() : rest_[joint->second];
  };
  for (unsigned i = 0; i < scene_.mNumLights; ++i) {
    const aiLight& light = *scene_.mLights[i];
    const bool isSun = light.mType == aiLightSource_DIRECTIONAL;
    if (!isSun && light.mType != aiLightSource_POINT) continue;
    Affine at = place(light.mName);
    const Vector from = at.point(vector(light.mPosition)), to = core::math::unit(at.direction(vector(light.mDirection)));
    for (int row = 0; row < 3; ++row) at.rows[row][3] = from[row];
    // A sun has no position that matters, so its translation holds the unit direction of its light
    // instead.
    if (isSun) at = Affine{{{1, 0, 0, to[0]}, {0, 1, 0, to[1]}, {0, 0, 1, to[2]}}};
    Model::Node& node = add(isSun ? Model::Node::sun : Model::Node::lamp, light.mName);
    node.place = at;
    node.color = color(light.mColorDiffuse);
  }
  for (unsigned i = 0; i < scene_.mNumCameras; ++i) {
    const aiString& name = scene_.mCameras[i]->mName;
    add(Model::Node::camera, name).place = place(name);
  }
  // Without clips the model gets no joints either. This fits readShape(), which then attaches no
  // shape to a bone.
  if (!motion_->clips.empty()) model_.motion = motion_;
  return std::move(model_);
}

void Reading::readMaterials() {
  // Each material is added, even if it lacks a name or color, so that the material indices of the
  // meshes stay valid.
  for (unsigned i = 0; i < scene_.mNumMaterials; ++i) {
    const aiMaterial& from = *scene_.mMaterials[i];
    Model::Material to;
    aiString text;
    if (from.Get(AI_MATKEY_NAME, text) == aiReturn_SUCCESS) to.name = text.C_Str();
    if (from.GetTexture(aiTextureType_DIFFUSE, 0, &text) == aiReturn_SUCCESS && fileName(text.C_Str()).find('.') != std::string::npos)  // some write other names there
      to.picture = pictureOf(text.C_Str());
    // Get() leaves the value alone if the property is missing, so such a material becomes the gray
    // 0xcccccc.
    aiColor3D diffuse(0.8f, 0.8f, 0.8f);
    from.Get(AI_MATKEY_COLOR_DIFFUSE, diffuse);
    // A picture is shown in its own colors: the diffuse color isn't multiplied onto it.
    if (to.picture < 0) to.color = color(diffuse);
    float opacity = 1;
    from.Get(AI_MATKEY_OPACITY, opacity);
    if (opacity > 0) to.alpha = std::min(opacity, 1.f);  // some exporters write 0 for solid things
    model_.materials.push_back(to);
  }
}

// Returns the index of the picture, adding it at first use, so that materials with the same path
// share one picture.
int Reading::pictureOf(const std::string& path) {
  auto& all = model_.pictures;
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i].name == path) return static_cast<int>(i);
  Model::Picture& picture = all.emplace_back();
  picture.name = path;
  // In assimp, a height of 0 marks an embedded picture that is still a compressed file, and the
  // width is then its size in bytes. The bytes are copied, because the scene is freed after
  // reading. For other pictures only the path is kept.
  if (const aiTexture* const inside = scene_.GetEmbeddedTexture(path.c_str()); inside && inside->mHeight == 0)
    picture.file.assign(reinterpret_cast<const char*>(inside->pcData), inside->mWidth);
  else
    picture.path = path;
  return static_cast<int>(all.size()) - 1;
}

// Every node is a joint: bones are nodes, and whatever hangs on one moves with it.
void Reading::readJoints() {
  nodes_.push_back(scene_.mRootNode);
  std::vector<int> parents{-1};
  // Walks the tree level by level while the list grows. Each parent thus comes before its
  // children, so its rest place is known here, and readClips() can pass movement down in one go.
  for (size_t i = 0; i < nodes_.size(); ++i) {
    const aiNode& node = *nodes_[i];
    const int index = static_cast<int>(i), parent = parents[i];
    const Affine place = affine(node.mTransformation);
    motion_->joints.push_back({node.mName.C_Str(), parent, place});
    rest_.push_back(parent < 0 ? place : rest_[parent] * place);
    // If several nodes have the same name, emplace() keeps the first, and clips, bones and lights
    // refer to that one.
    joints_.emplace(node.mName.C_Str(), index);
    nodes_.insert(nodes_.end(), node.mChildren, node.mChildren + node.mNumChildren);
    parents.insert(parents.end(), node.mNumChildren, index);
  }
}

void Reading::readClips() {
  moves_.resize(nodes_.size());
  for (unsigned i = 0; i < scene_.mNumAnimations; ++i) {
    const aiAnimation& from = *scene_.mAnimations[i];
    // Times are in ticks. If the file gives no rate, 25 per second are assumed, so a clip of 50
    // ticks lasts 2 seconds.
    const double rate = from.mTicksPerSecond > 0 ? from.mTicksPerSecond : 25;
    Motion::Clip clip;
    // Clips without a name are called by their number, starting at "1".
    clip.name = from.mName.length > 0 ? from.mName.C_Str() : std::to_string(i + 1);
    clip.seconds = from.mDuration / rate;
    for (unsigned j = 0; j < from.mNumChannels; ++j) {
      const aiNodeAnim& channel = *from.mChannels[j];
      const auto joint = joints_.find(channel.mNodeName.C_Str());
      // A channel for an unknown node can't move anything and is left out.
      if (joint == joints_.end()) continue;
      Motion::Track track{.joint = joint->second, .places = {}, .scales = {}, .turns = {}};
      for (unsigned k = 0; k < channel.mNumPositionKeys; ++k)
        track.places.push_back({channel.mPositionKeys[k].mTime / rate, vector(channel.mPositionKeys[k].mValue)});
      for (unsigned k = 0; k < channel.mNumScalingKeys; ++k)
        track.scales.push_back({channel.mScalingKeys[k].mTime / rate, vector(channel.mScalingKeys[k].mValue)});
      for (unsigned k = 0; k < channel.mNumRotationKeys; ++k) {
        const aiQuaternion& q = channel.mRotationKeys[k].mValue;
        track.turns.push_back({channel.mRotationKeys[k].mTime / rate, {q.x, q.y, q.z, q.w}});
      }
      moves_[track.joint] = true;
      clip.tracks.push_back(std::move(track));
    }
    motion_->clips.push_back(std::move(clip));
  }
  // What hangs on a moving joint moves as well. One pass is enough, because parents have lower
  // indices than their children.
  for (size_t i = 0; i < moves_.size(); ++i)
    if (const int parent = motion_->joints[i].parent; parent >= 0 && moves_[parent]) moves_[i] = true;
}

void Reading::readNode(const aiNode& node, int joint) {
  // Triangles and lines become separate nodes, so one node of the scene gives none, one or two of
  // ours.
  for (const bool lines : {false, true}) {
    Model::Geometry geometry{.name = node.mName.C_Str(), .shapes = {}};
    std::vector<int> materials;
    for (unsigned i = 0; i < node.mNumMeshes; ++i) {
      const aiMesh& mesh = *scene_.mMeshes[node.mMeshes[i]];
      // Comparing for equality works because aiProcess_SortByPType has split meshes of mixed
      // types.
      if ((mesh.mPrimitiveTypes == aiPrimitiveType_LINE) != lines) continue;
      Shape shape = readShape(mesh, joint);
      // Skipped before both lists grow, because shapes and materials must correspond by index.
      if (shape.indices.empty()) continue;
      geometry.shapes.push_back(std::move(shape));
      materials.push_back(static_cast<int>(mesh.mMaterialIndex));
    }
    if (geometry.shapes.empty()) continue;
    Model::Node& to = add(lines ? Model::Node::segments : Model::Node::mesh, node.mName);
    to.geometry = static_cast<int>(model_.geometries.size());
    to.materials = std::move(materials);
    model_.geometries.push_back(std::move(geometry));
  }
}

// What stands still is put where it belongs, so that scripts find every part at 0, 0, 0 and turn the model as one.
Shape Reading::readShape(const aiMesh& mesh, int joint) {
  Shape shape;
  shape.lines = mesh.mPrimitiveTypes == aiPrimitiveType_LINE;
  const size_t sides = shape.lines ? 2 : 3;
  shape.corners.resize(mesh.mNumVertices);
  // A mesh is left in its own space only if there are clips and it has bones or its joint moves.
  // Otherwise its vertices are moved to their rest place within the model.
  const bool hasMotion = !motion_->clips.empty(), stands = !(hasMotion && (mesh.HasBones() || moves_[joint]));
  const Affine& place = rest_[joint];
  for (unsigned i = 0; i < mesh.mNumVertices; ++i) {
    Corner& corner = shape.corners[i];
    corner.place = vector(mesh.mVertices[i]);
    if (mesh.HasNormals()) corner.normal = vector(mesh.mNormals[i]);
    if (stands) {
      corner.place = place.point(corner.place);
      corner.normal = place.normal(corner.normal);
    }
    if (!mesh.HasTextureCoords(0)) continue;
    corner.u = mesh.mTextureCoords[0][i].x;
    corner.v = mesh.mTextureCoords[0][i].y;
  }
  for (unsigned i = 0; i < mesh.mNumFaces; ++i) {
    const aiFace& face = mesh.mFaces[i];
    // Drops degenerate faces, such as a triangle that has collapsed to a line, since the index
    // list has a fixed number of corners per face.
    if (face.mNumIndices != sides) continue;
    // One index out of range drops the whole face, so that later reads of the corners stay within
    // the list.
    if (std::all_of(face.mIndices, face.mIndices + sides, [&](unsigned at) { return at < mesh.mNumVertices; }))
      shape.indices.insert(shape.indices.end(), face.mIndices, face.mIndices + sides);
  }
  if (!stands) {
    if (mesh.HasBones()) {
      readBones(mesh, shape);
    } else {
      // A rigid part that moves is treated like a skinned one: its joint is its only bone, and
      // each corner follows bone 0 with the full weight 65535.
      shape.bones.push_back({joint, {}});
      shape.holds.assign(shape.corners.size(), {{}, {65535}});
    }
  }
  shape.complete(mesh.HasNormals());
  return shape;
}

void Reading::readBones(const aiMesh& mesh, Shape& shape) {
  shape.holds.resize(shape.corners.size());
  std::vector<int> counts(shape.corners.size());
  // Bone indices are stored in 16 bits, which limits their number.
  for (unsigned i = 0; i < std::min(mesh.mNumBones, 65535u); ++i) {
    const aiBone& bone = *mesh.mBones[i];
    const auto joint = joints_.find(bone.mName.C_Str());
    // A bone is added even if its joint is unknown, using the root, joint 0. Leaving it out would
    // shift the indices of the bones after it.
    shape.bones.push_back({joint == joints_.end() ? 0 : joint->second, affine(bone.mOffsetMatrix)});
    for (unsigned j = 0; j < bone.mNumWeights; ++j) {
      const auto [corner, weight] = bone.mWeights[j];
      // A corner has room for 4 bones; further weights are ignored, as are weights for corners
      // that don't exist.
      if (corner >= counts.size() || counts[corner] == 4) continue;
      const int at = counts[corner]++;
      shape.holds[corner].bones[at] = static_cast<uint16_t>(i);
      // Weights 0..1 are stored as 0..65535, rounded: 0.5 becomes 32768.
      shape.holds[corner].weights[at] = static_cast<uint16_t>(std::clamp(weight, 0.f, 1.f) * 65535 + 0.5f);
    }
  }
}

// The code above relies on these steps: faces are triangles, each mesh has one primitive type, and
// a vertex has at most 4 weights by default. Normals are generated only for meshes that have none.
constexpr unsigned kSteps = aiProcess_Triangulate | aiProcess_JoinIdenticalVertices | aiProcess_GenSmoothNormals |
                            aiProcess_SortByPType | aiProcess_LimitBoneWeights | aiProcess_ConvertToLeftHanded;

Model read(const Files& files, const char* name) {
  Assimp::Importer importer;
  // The importer takes ownership of the file system and deletes it.
  importer.SetIOHandler(new FileSystem(files, name));
  // Makes the sorting by type discard points, which we don't draw.
  importer.SetPropertyInteger(AI_CONFIG_PP_SBP_REMOVE, aiPrimitiveType_POINT);
  // Edges sharper than 60 degrees stay hard when normals are generated.
  importer.SetPropertyFloat(AI_CONFIG_PP_GSN_MAX_SMOOTHING_ANGLE, 60);
  const aiScene* const scene = importer.ReadFile(name, kSteps);
  if (!scene || !scene->mRootNode) throw std::runtime_error(importer.GetErrorString());
  // The importer owns the scene, so everything must be copied into the model before this returns.
  return Reading(*scene).read();
}

}  // namespace

ParserBase::Read DAEParser::reader() const {
  // The lambda captures nothing, so it converts to the plain function that Read asks for. The
  // extension in the name helps assimp choose the format.
  return [](const Files& files) { return read(files, "model.dae"); };
}
ParserBase::Read OBJParser::reader() const {
  return [](const Files& files) { return read(files, "model.obj"); };
}

// Collects the material libraries that the file names, at most 10. The rest of the line counts as
// one name, so "mtllib my house.mtl" gives "my house.mtl".
std::vector<std::string> OBJParser::needs(std::string_view, std::string_view file) const {
  constexpr std::string_view word = "mtllib ";
  std::vector<std::string> names;
  for (size_t at = file.find(word); at != file.npos && names.size() < 10; at = file.find(word, at)) {
    at += word.size();
    // If the last line has no line break, the length is huge and substr() cuts it at the end of
    // the file.
    const std::string_view name = file.substr(at, file.find_first_of("\r\n", at) - at);
    if (!name.empty()) names.emplace_back(name);
  }
  return names;
}

}  // namespace away3d::loaders::parsers
