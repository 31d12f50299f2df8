/*
 * Turns model files into objects in a view's scene. addModel() finds the bytes, materials, texture
 * and parser, then hands over to load(), which starts the bundle's load and listens for finished
 * assets. For each asset, load() first puts a parentless object into the scene, then addModel()'s
 * function applies the texture and records the mesh, and the caller's callback runs last.
 * dispose() needs the key that was used for loading.
 */
#include "flx3d/ModelLoading.h"

#include "away3d/events/Asset3DEvent.h"
#include "away3d/loaders/parsers/AWDParser.h"
#include "away3d/loaders/parsers/DAEParser.h"
#include "away3d/loaders/parsers/MD2Parser.h"
#include "away3d/loaders/parsers/MD5MeshParser.h"
#include "away3d/loaders/parsers/OBJParser.h"
#include "away3d/materials/TextureMaterial.h"
#include "flx3d/Flx3DUtil.h"
#include "lime/utils/Log.h"
#include "openfl/display/BitmapData.h"
#include "openfl/utils/Assets.h"
#include "runtime/Path.h"
#include "runtime/Trace.h"

namespace flx3d {

using away3d::containers::ObjectContainer3D;
using away3d::containers::View3D;
using away3d::entities::Mesh;
using away3d::events::Asset3DEvent;
using away3d::library::Asset3DLibraryBundle;
using away3d::loaders::misc::AssetLoaderContext;
using away3d::loaders::parsers::ParserBase;
using away3d::materials::TextureMaterial;
using openfl::utils::Assets;
namespace parsers = away3d::loaders::parsers;

namespace {

// The case of the extension doesn't matter: "DAE" and "dae" choose the same parser. A missing or
// unknown extension falls back to OBJ.
Ref<ParserBase> parserFor(const String& extension) {
  const String kind = extension ? extension.toLowerCase() : ""_s;
  if (kind == "awd"_s) return make<parsers::AWDParser>();
  if (kind == "dae"_s) return make<parsers::DAEParser>();
  if (kind == "md2"_s) return make<parsers::MD2Parser>();
  if (kind == "md5"_s) return make<parsers::MD5MeshParser>();
  return make<parsers::OBJParser>();
}

}  // namespace

void ModelLoading::requireSlot(const String& name) {
  if (Flx3DUtil::is3DAvailable()) return;
  throwValue("["_s + name + "] 3D is not available on this platform. Stages in use: "_s +
             Value(Flx3DUtil::getUsed3D()).toString() + ", Max stages allowed: "_s +
             Value(Flx3DUtil::getTotal3D()).toString() + "."_s);
}

ModelLoading::Token ModelLoading::addModel(const Ref<View3D>& view, const String& key, Loaders loaders, Meshes meshes,
                                           const String& assetPath, const Function& callback, const String& texturePath,
                                           bool smoothTexture) {
  // A null path skips the lookup and ends in the same error as a path without an asset.
  const Ref<Bytes> bytes = assetPath && Assets::exists(assetPath) ? Assets::getBytes(assetPath) : nullptr;
  if (!bytes) throwValue("Model at "_s + assetPath + " was not found."_s);
  const auto context = make<AssetLoaderContext>();
  context->dependencyBaseUrl = assetPath;
  const String base = Path::withoutExtension(assetPath);
  trace(base);
  const String materials = base + ".mtl"_s;
  // An OBJ file refers to its material file by name, so the data is mapped without the directory:
  // "models/lamp.obj" gives "models/lamp.mtl", which is mapped as "lamp.mtl". A model without such
  // a file loads anyway.
  if (Assets::exists(materials)) context->mapUrlToData(Path::withoutDirectory(materials), Assets::getBytes(materials));

  Ref<TextureMaterial> material;
  // A missing picture is logged but doesn't stop the load. The material then stays null, and the
  // meshes keep the materials from the model.
  if (texturePath) {
    if (!Assets::exists(texturePath))
      lime::utils::Log::error("The model "_s + assetPath + " keeps its own looks: there is no picture "_s + texturePath,
                              "flx3d");
    else if (const auto bitmap = Assets::getBitmapData(texturePath, true, false))
      material = make<TextureMaterial>(make<away3d::textures::BitmapTexture>(bitmap), smoothTexture);
  }
  return load(view, key, loaders, bytes, context, parserFor(Path::extension(assetPath)),
              Function([meshes, material, callback](const Ref<Asset3DEvent>& event) mutable {
                // Materials, textures and other assets raise this event too, so the type is tested
                // before the cast to Mesh.
                if (event->asset && event->asset->assetType == "mesh"_s) {
                  const Ref<Mesh> mesh = event->asset.as<Mesh>();
                  if (material) mesh->material = material;
                  meshes.push(mesh);
                }
                // Runs after the material is set, so the caller can still replace it.
                if (callback) callback(event);
              }));
}

ModelLoading::Token ModelLoading::load(const Ref<View3D>& view, const String& key, Loaders loaders,
                                       const Ref<Bytes>& data, const Ref<AssetLoaderContext>& context,
                                       const Ref<ParserBase>& parser, const Function& callback) {
  // Loads with the same key share this bundle, which lets dispose() stop them together.
  const Ref<Asset3DLibraryBundle> bundle = Asset3DLibraryBundle::getInstance(key);
  const Token token = bundle->loadData(data, context, nullptr, parser);
  loaders.set(bundle, token);
  token->addEventListener(Asset3DEvent::ASSET_COMPLETE, Function([view, callback](const Ref<Asset3DEvent>& event) {
                            const auto object = event->asset.as<ObjectContainer3D>();
                            // An object that already has a parent belongs to a larger model.
                            // Adding it to the scene would tear it out of that hierarchy. The
                            // scene is tested because an event may arrive when the view no longer
                            // has one.
                            if (object && !object->parent && view->scene) view->scene->addChild(object);
                            if (callback) callback(event);
                          }));
  token->addEventListener("resourceComplete"_s, Function([](const Value&) { trace("Loader Finished..."_s); }));
  return token;
}

void ModelLoading::dispose(const Meshes& meshes, const String& key) {
  for (int i = 0; meshes && i < meshes.length(); ++i)
    if (const Ref<Mesh> mesh = meshes[i]) mesh->dispose();
  Asset3DLibraryBundle::getInstance(key)->stopAllLoadingSessions();
  // Comes after the loads are stopped, because the bundle is looked up by this key. Removing the
  // entry keeps the table from growing with each destroyed view or camera.
  Asset3DLibraryBundle::instances.remove(key);
}

}  // namespace flx3d
