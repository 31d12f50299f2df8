/*
 * Turns the bytes of a model file into scene objects, in two background jobs with a callback after
 * each. loadData() chooses a parser, gathers the files and has them parsed; loadPictures() then
 * finds the image files and has them decoded; finish() creates the objects and dispatches the
 * events. A shared Session carries the model, context and token from step to step. The token's
 * stopped flag is checked again before each further step, because a load can be stopped while a
 * job is running.
 */
#include "away3d/library/Asset3DLibraryBundle.h"

#include "away3d/cameras/Camera3D.h"
#include "away3d/entities/SegmentSet.h"
#include "away3d/events/Asset3DEvent.h"
#include "away3d/lights/DirectionalLight.h"
#include "away3d/lights/PointLight.h"
#include "away3d/loaders/parsers/AWDParser.h"
#include "away3d/loaders/parsers/OBJParser.h"
#include "away3d/textures/BitmapTexture.h"
#include "lime/app/MainThread.h"
#include "lime/utils/Log.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Bytes.h"

namespace away3d::library {

using assets::IAsset;
using containers::ObjectContainer3D;
using loaders::Model;
using loaders::misc::AssetLoaderContext;
using loaders::misc::AssetLoaderToken;
using loaders::parsers::ParserBase;
using materials::MaterialBase;

constexpr const char* kName = "away3d.library.Asset3DLibraryBundle";

// State of one load. The callbacks share ownership, so it outlives the loadData() call that
// creates it.
struct Asset3DLibraryBundle::Session {
  Ref<AssetLoaderToken> token;
  Ref<AssetLoaderContext> context;
  Model model;
  String name() const { return context->dependencyBaseUrl ? "The model "_s + context->dependencyBaseUrl : "A model"_s; }
};

Ref<Asset3DLibraryBundle> Asset3DLibraryBundle::getInstance(const String& key) {
  if (!instances.exists(key)) instances.set(key, make<Asset3DLibraryBundle>());
  return instances.get(key);
}

Ref<AssetLoaderToken> Asset3DLibraryBundle::loadData(const Ref<Bytes>& data, const Ref<AssetLoaderContext>& given,
                                                     const String&, const Ref<ParserBase>& chosen) {
  if (!data) throwNullReference();
  Ref<ParserBase> parser = chosen;
  // OBJ is plain text without a signature, so it is the fallback for everything that doesn't start
  // with "AWD".
  if (!parser && data->view().starts_with("AWD")) parser = make<loaders::parsers::AWDParser>();
  if (!parser) parser = make<loaders::parsers::OBJParser>();
  // Checked before the token enters loading_, so a throw leaves no entry behind.
  if (!parser->reader()) throwError("This parser reads no models");
  const Ref<AssetLoaderContext> context = given ? given : make<AssetLoaderContext>();
  auto session = std::make_shared<Session>(Session{make<AssetLoaderToken>(), context, {}});
  loading_.push(session->token);

  // Copies the bytes, because the worker thread must not touch the Bytes object.
  loaders::Files files{{"", std::string(data->view())}};
  const String& path = context->dependencyBaseUrl;
  const std::vector<std::string> needed = parser->relatedFiles(path ? path.view() : "", data->view());
  for (const std::string& name : needed) {
    // The last name is only a fallback, skipped once another file has been found. With names a, b
    // and c, finding a still leads to a search for b, but not for c. A single name is always
    // searched for, as files then holds just the model. Comparing addresses works because name
    // refers to the element itself.
    if (files.size() > 1 && &name == &needed.back()) break;
    if (const Ref<Bytes> file = context->find(name)) files.emplace(loaders::fileName(name), file->view());
  }
  // A missing fallback alone gives no warning; there must have been another name too.
  if (needed.size() > 1 && files.size() == 1)
    lime::utils::Log::warn(session->name() + " lacks its materials " + String(needed[0]), kName);
  // Captures no Ref, since the job runs without the global lock.
  auto job = [files = std::move(files), read = parser->reader()] {
    Model model;
    // A failure travels as text in the model, and loadPictures() logs it.
    try {
      model = read(files);
      if (model.nodes.empty()) model.error = "there is nothing in it";
    } catch (const std::exception& error) {
      model.error = error.what();
    }
    return model;
  };
  // The captured Ref keeps the bundle alive until the callback has run.
  lime::app::inBackground(std::move(job), [held = Ref(this), session](Model model) {
    session->model = std::move(model);
    if (!session->token->stopped) held->loadPictures(session);
  });
  return session->token;
}

void Asset3DLibraryBundle::stopAllLoadingSessions() {
  // Running jobs aren't interrupted; their callbacks see the flag and drop the result.
  for (int i = 0; i < loading_.length(); ++i) loading_[i]->stopped = true;
  loading_.resize(0);
}

void Asset3DLibraryBundle::loadPictures(const std::shared_ptr<Session>& session) {
  if (!session->model.error.empty()) {
    lime::utils::Log::error(session->name() + " can't be read: " + String(session->model.error), kName);
    loading_.remove(session->token);
    return;
  }
  auto& pictures = session->model.pictures;
  for (auto& picture : pictures) {
    if (picture.path.empty()) continue;
    // A missing file leaves the picture in the list without content, because materials refer to
    // pictures by index.
    if (const Ref<Bytes> file = session->context->find(picture.path))
      picture.file = file->view();
    else
      lime::utils::Log::error(session->name() + " lacks its picture " + String(picture.path), kName);
  }
  // Takes the pictures out of the session; the callback puts them back before finish() needs them.
  auto job = [pictures = std::move(pictures)]() mutable {
    std::vector<std::string> errors(pictures.size());
    for (size_t i = 0; i < pictures.size(); ++i) {
      if (pictures[i].file.empty()) continue;
      if (auto pixels = lime::graphics::decodeImage(pictures[i].file, errors[i]))
        pictures[i].pixels = std::move(*pixels);
      // Frees the encoded image, which is of no use after decoding.
      pictures[i].file.clear();
    }
    return std::pair{std::move(pictures), std::move(errors)};
  };
  lime::app::inBackground(std::move(job), [held = Ref(this), session](auto decoded) {
    auto& [pictures, errors] = decoded;
    for (size_t i = 0; i < errors.size(); ++i)
      if (!errors[i].empty())
        lime::utils::Log::error(
            session->name() + " has a damaged picture: " + String(pictures[i].name + ": " + errors[i]), kName);
    session->model.pictures = std::move(pictures);
    if (!session->token->stopped) held->finish(*session);
  });
}

// Creates a model's objects, and dispatches an event for each object. If an object uses other objects, their events
// come first.
void Asset3DLibraryBundle::finish(Session& session) {
  Model& model = session.model;
  const auto announce = [&](const Ref<IAsset>& asset, const std::string& name) {
    // The name is set and the asset stored before the event, so listeners can use both. A listener
    // may stop the load, so the flag is checked for each asset; the remaining objects are then
    // still created, but silently.
    asset->name = name;
    assets.push(asset);
    if (!session.token->stopped)
      session.token->dispatchEvent(make<events::Asset3DEvent>(events::Asset3DEvent::ASSET_COMPLETE, asset));
  };
  auto textures = Array<Ref<textures::BitmapTexture>>::make();
  for (auto& picture : model.pictures) {
    Ref<textures::BitmapTexture> texture;
    if (picture.pixels.width > 0) {
      // The current picture isn't in textures yet, so the length equals its index. This has to
      // happen before the pixels are moved away below.
      for (auto& material : model.materials)
        if (material.picture == textures.length()) material.blends |= picture.pixels.transparent;
      texture = make<textures::BitmapTexture>(
          openfl::display::BitmapData::fromImage(lime::graphics::imageOf(std::move(picture.pixels))));
      announce(texture, picture.name);
    }
    // Adds null for a failed picture, to keep the indices aligned: if picture 0 fails, a material
    // with picture 1 still gets textures[1].
    textures.push(texture);
  }
  auto materials = Array<Ref<MaterialBase>>::make();
  for (const auto& from : model.materials) {
    const Ref<MaterialBase> material = make<MaterialBase>();
    if (from.picture >= 0) material->texture = textures[from.picture];
    // White leaves the texture's colours unchanged. If the picture failed, texture is null and the
    // material shows its own colour.
    material->color = material->texture && !from.tints ? 0xffffff : from.color;
    material->alpha = from.alpha;
    material->repeat = from.repeats;
    material->alphaBlending = from.blends;
    material->alphaThreshold = from.threshold;
    announce(material, from.name);
    materials.push(material);
  }
  auto geometries = Array<Ref<core::base::Geometry>>::make();
  for (auto& from : model.geometries) {
    const Ref<core::base::Geometry> geometry = make<core::base::Geometry>();
    geometry->shapes = std::move(from.shapes);
    announce(geometry, from.name);
    geometries.push(geometry);
  }
  Ref<animators::AnimatorBase> animator;
  // There is one motion for the model, so all its meshes share this animator.
  if (model.motion) {
    animator = make<animators::AnimatorBase>();
    animator->setMotion(model.motion);
    announce(animator, "");
  }

  using Node = Model::Node;
  auto nodes = Array<Ref<ObjectContainer3D>>::make();
  for (const Node& from : model.nodes) {
    Ref<ObjectContainer3D> node;
    switch (from.kind) {
      case Node::container: node = make<ObjectContainer3D>(); break;
      case Node::camera: node = make<cameras::Camera3D>(); break;
      case Node::lamp: node = make<lights::PointLight>(); break;
      case Node::sun: {
        // A sun's place holds its direction in the position part, which is why setPlace() is
        // skipped for it below.
        const auto to = from.place.position();
        node = make<lights::DirectionalLight>(to[0], to[1], to[2]);
        break;
      }
      case Node::mesh:
      case Node::segments: {
        const Ref<entities::Mesh> mesh =
            from.kind == Node::mesh ? make<entities::Mesh>() : make<entities::SegmentSet>();
        if (from.geometry >= 0) mesh->geometry = geometries[from.geometry];
        auto own = Array<Ref<MaterialBase>>::make();
        // An invalid index becomes null instead of being left out, so later materials stay with
        // their submeshes: with two materials, the indices 0, 7, 1 give material 0, null, material
        // 1.
        for (const int index : from.materials)
          own.push(index >= 0 && index < materials.length() ? materials[index] : Ref<MaterialBase>());
        mesh->setMaterials(own);
        mesh->animator = animator;
        node = mesh;
      }
    }
    if (auto* light = dynamic_cast<lights::LightBase*>(node.get())) light->color = from.color;
    if (from.kind != Node::sun) node->setPlace(from.place);
    nodes.push(node);
    // The parent must come earlier in the list, or it wouldn't exist yet. Nodes without a parent
    // stay unattached.
    if (from.parent >= 0) nodes[from.parent]->addChild(node);
  }
  // Waits until the whole tree is built, so a listener that gets a node finds its parent and
  // children in place.
  for (int i = 0; i < nodes.length(); ++i) announce(nodes[i], model.nodes[i].name);
  // Done before the last event, so a listener that stops all sessions no longer affects this one.
  // After an earlier stop, the list has already been emptied.
  loading_.remove(session.token);
  if (!session.token->stopped) session.token->dispatchEvent(make<openfl::events::Event>("resourceComplete"_s));
}

}  // namespace away3d::library
