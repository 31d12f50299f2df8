/*
 * Links a 3D scene with the 2D display list. render() without arguments lets the renderer draw the
 * scene into picture_, and render(canvas, at) shows that picture, so the view keeps its last image
 * until the next call. A slot is reserved when the view first gets a stage, and hasSlot_ records
 * that it must be given back once, by dispose() or finalize().
 */
#include "away3d/containers/View3D.h"

#include <algorithm>
#include <vector>

#include "away3d/core/managers/Stage3DManager.h"
#include "away3d/entities/Mesh.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/DisplayObjectContainer.h"
#include "openfl/display3D/textures/TextureBase.h"

namespace away3d::containers {

using core::managers::Stage3DManager;
using openfl::display::BitmapData;

namespace {

constexpr double kMaxSide = 8192;

// Cuts off fractions (99.9 becomes 99). NaN fails the comparison and gives 1; limiting before the
// cast keeps huge values within int.
int side(double value) { return value >= 1 ? static_cast<int>(std::min(value, kMaxSide)) : 1; }

// Collects each animator once. The meshes of a model share one animator, which must not advance several times in a
// frame.
void collect(const ObjectContainer3D& object, std::vector<animators::AnimatorBase*>& found) {
  // Ignores "visible", so animations of hidden objects keep running.
  for (const Ref<ObjectContainer3D> child : object.children()) {
    auto* const mesh = dynamic_cast<entities::Mesh*>(child.get());
    if (mesh && mesh->animator && std::find(found.begin(), found.end(), mesh->animator.get()) == found.end())
      found.push_back(mesh->animator.get());
    collect(*child, found);
  }
}

}  // namespace

void View3D::construct() {
  scene = make<Scene3D>();
  camera = make<cameras::Camera3D>();
  renderer = make<core::render::RendererBase>();
}

View3D::~View3D() { View3D::finalize(); }

void View3D::finalize() noexcept {
  // Clearing the flag in the same step returns the slot once, even if dispose() and the destructor
  // both follow.
  if (std::exchange(hasSlot_, false)) --Stage3DManager::numProxySlotsUsed;
  DisplayObject::finalize();
}

void View3D::setStage(openfl::display::Stage* stage) {
  if (stage && !hasSlot_) {
    hasSlot_ = Stage3DManager::reserveSlot(stage);
    if (!hasSlot_) {
      // Leaves the display list before throwing, so that no view without a slot stays in it.
      if (const Ref<openfl::display::DisplayObjectContainer> above = parent_) above->removeChild(this);
      throwError("There are too many 3D views at a time");
    }
  }
  DisplayObject::setStage(stage);
}

void View3D::dispose() {
  if (std::exchange(hasSlot_, false)) --Stage3DManager::numProxySlotsUsed;
  while (scene && scene->numChildren > 0) scene->removeChild(scene->getChildAt(0));
  // From now on, render() returns at once, unless a script assigns another renderer.
  renderer = nullptr;
  picture_ = nullptr;
}

double View3D::set_width(double value) { return width_ = side(value); }
double View3D::set_height(double value) { return height_ = side(value); }

void View3D::advance(double seconds) {
  // Static to reuse its memory; the pointers of the previous call must be cleared first.
  static std::vector<animators::AnimatorBase*> all;
  all.clear();
  if (scene) collect(*scene, all);
  for (auto* animator : all) animator->advance(seconds);
}

void View3D::render() {
  if (!renderer || !scene || !camera) return;
  if (visible && (!picture_ || picture_->width < width_ || picture_->height < height_)) {
    // Rounds the texture's size up: otherwise, a zoom that enlarges the view would need a new texture in every frame.
    const auto room = [](int size) { return (size + 255) / 256 * 256; };
    const auto texture = make<openfl::display3D::textures::TextureBase>();
    texture->texture.create(room(width_), room(height_));
    picture_ = BitmapData::fromTexture(texture);
  }
  // A hidden view still calls the renderer, with null as the picture, because a queued snapshot
  // may be waiting.
  renderer->render(*this, visible ? picture_ : nullptr);
}

void View3D::render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) {
  // Shows the top left part of the picture, whose size is rounded up.
  if (picture_) canvas.drawBitmap(at, picture_, 0, 0, width_, height_, false);
}

void View3D::measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) {
  box.add(at, 0, 0, width_, height_);
}

}  // namespace away3d::containers
