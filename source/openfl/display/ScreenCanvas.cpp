#include "openfl/display/ScreenCanvas.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "openfl/display/BitmapData.h"
#include "openfl/display/DisplayObject.h"
#include "openfl/display/DrawList.h"
#include "openfl/display/FingerprintCanvas.h"
#include "openfl/display/Shader.h"
#include "openfl/filters/BitmapFilter.h"

namespace openfl::display {

renderer::Matrix matrixOf(const RenderTransform& at) {
  return {static_cast<float>(at.a), static_cast<float>(at.b),  static_cast<float>(at.c),
          static_cast<float>(at.d), static_cast<float>(at.tx), static_cast<float>(at.ty)};
}

renderer::ColorTransform colorsOf(const RenderTransform& at) {
  return {{static_cast<float>(at.red), static_cast<float>(at.green), static_cast<float>(at.blue),
           static_cast<float>(at.alpha)},
          {static_cast<float>(at.redOffset), static_cast<float>(at.greenOffset), static_cast<float>(at.blueOffset),
           static_cast<float>(at.alphaOffset)}};
}

namespace {

renderer::Paint paintOf(const RenderTransform& at, const renderer::Texture* texture, bool smooth) {
  return {.texture = texture,
          .program = at.shader ? at.shader->prepareProgram() : nullptr,
          .blend = static_cast<renderer::BlendMode>(at.blend),
          .smooth = smooth};
}

// ---- Texture pool

// Entry of the texture pool. Objects with masks or filters are drawn to textures of the pool, because they need the
// same texture sizes in every frame. A finished picture stays cached in its texture for as long as it is drawn in every
// frame.
struct Layer {
  renderer::Texture texture;
  bool used = true;
  std::string shows;  // fingerprint of the cached picture; empty if none is cached
  int shown = 0;      // frame in which the cached picture was last drawn
};
using Layers = std::vector<std::unique_ptr<Layer>>;
constexpr size_t kIdleLayers = 12;

Layers& layers() {
  static Layers& all = *new Layers();  // never destroyed (static destruction order): display objects may outlive it
  return all;
}

// Cleared texture from the pool. The destructor returns it to the pool. Converts to false if the GPU can't create a
// texture of this size.
class PooledTexture {
 public:
  PooledTexture(renderer::Renderer& renderer, int width, int height) {
    Layers& all = layers();
    const auto found = std::find_if(all.begin(), all.end(), [&](const auto& one) {
      return !one->used && one->texture.width() == width && one->texture.height() == height &&
             (one->shows.empty() || renderer.frames() - one->shown > 1);
    });
    if (found != all.end()) {
      layer_ = putLast(found);
      layer_->used = true;
      layer_->shows.clear();
    } else {
      auto made = std::make_unique<Layer>();
      if (!made->texture.create(width, height)) return;
      layer_ = made.get();
      all.push_back(std::move(made));
    }
    renderer.pushTarget(layer_->texture);
    renderer.clear({0, 0, 0, 0});
    renderer.popTarget();
  }
  PooledTexture(PooledTexture&& other) noexcept : layer_(std::exchange(other.layer_, nullptr)) {}
  PooledTexture& operator=(PooledTexture&& other) noexcept {
    std::swap(layer_, other.layer_);
    return *this;
  }
  ~PooledTexture() {
    if (!layer_) return;
    layer_->used = false;
    Layers& all = layers();
    const auto idle = [](const auto& one) { return !one->used; };
    if (std::count_if(all.begin(), all.end(), idle) > static_cast<ptrdiff_t>(kIdleLayers))
      all.erase(std::find_if(all.begin(), all.end(), idle));
  }
  explicit operator bool() const { return layer_; }
  renderer::Texture& operator*() const { return layer_->texture; }
  renderer::Texture* operator->() const { return &layer_->texture; }

  // Caches the finished picture, so that kept() finds it in the next frames by its fingerprint.
  void keep(const std::string& description, int frame) {
    layer_->shows = description;
    layer_->shown = frame;
  }
  static const renderer::Texture* kept(const std::string& description, int frame) {
    Layers& all = layers();
    const auto found = std::find_if(all.begin(), all.end(), [&](const auto& one) {
      return !one->used && !one->shows.empty() && one->shows == description;
    });
    if (found == all.end()) return nullptr;
    Layer* const layer = putLast(found);
    layer->shown = frame;
    return &layer->texture;
  }

 private:
  static Layer* putLast(Layers::iterator used) {
    std::rotate(used, used + 1, layers().end());
    return layers().back().get();
  }
  Layer* layer_ = nullptr;
};

}  // namespace

void ScreenCanvas::dropLayers() {
  std::erase_if(layers(), [](const auto& one) { return !one->used; });
}

// ---- Bitmaps, triangles and clipping

void ScreenCanvas::drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width,
                              double height, bool smooth) {
  const renderer::Texture* texture = bitmap->texture();
  if (!texture) return;
  renderer_.drawQuad(
      paintOf(at, texture, smooth), matrixOf(at),
      {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)},
      colorsOf(at));
}

void ScreenCanvas::drawTriangles(const RenderTransform& at, std::span<const Vertex> corners,
                                 std::span<const int> indices, uint32_t color, BitmapData* bitmap, bool smooth,
                                 bool repeat) {
  const renderer::Texture* texture = bitmap ? bitmap->texture() : nullptr;
  if (bitmap && !texture) return;
  points_.clear();
  coordinates_.clear();
  for (const Vertex& corner : corners) {
    points_.insert(points_.end(), {corner.x, corner.y});
    coordinates_.insert(coordinates_.end(), {corner.u, corner.v});
  }
  renderer::ColorTransform colors = colorsOf(at);
  colors.multiplier.r *= static_cast<float>(color >> 16 & 255) / 255;
  colors.multiplier.g *= static_cast<float>(color >> 8 & 255) / 255;
  colors.multiplier.b *= static_cast<float>(color & 255) / 255;
  colors.multiplier.a *= static_cast<float>(color >> 24) / 255;
  renderer::Paint paint = paintOf(at, texture, smooth);
  paint.repeat = repeat;
  renderer_.drawTriangles(paint, matrixOf(at), {points_, coordinates_, indices, {}}, colors);
}

void ScreenCanvas::drawList(const RenderTransform& at, DrawList& list) { list.render(renderer_, at); }

void ScreenCanvas::pushClip(const RenderTransform& at, double x, double y, double width, double height) {
  Box box;
  box.add(at, x, y, width, height);
  renderer_.pushScissor({static_cast<float>(box.left), static_cast<float>(box.top), static_cast<float>(box.width()),
                         static_cast<float>(box.height())});
}

void ScreenCanvas::popClip() { renderer_.popScissor(); }

// ---- Masks and filters

namespace {

renderer::Rect wholeOf(const renderer::Texture& picture) {
  return {0, 0, static_cast<float>(picture.width()), static_cast<float>(picture.height())};
}

// Erases the parts of the picture that the object's mask doesn't cover. The mask has its own position on the stage,
// which is converted to the picture's coordinates. False if the GPU can't create another texture.
bool applyMask(renderer::Renderer& renderer, ScreenCanvas& canvas, PooledTexture& picture, DisplayObject& object,
               const RenderTransform& inside) {
  const Ref<DisplayObject> mask = object.mask;
  const RenderTransform own = object.transformOnStage().inverse(), on = mask->transformOnStage();
  RenderTransform there = inside.at(own.a, own.b, own.c, own.d, own.tx, own.ty);
  there = there.at(on.a, on.b, on.c, on.d, on.tx, on.ty);
  PooledTexture shape(renderer, picture->width(), picture->height());
  if (!shape) return false;
  renderer.pushTarget(*shape);
  mask->onlyOnce([&] { return mask->renderSafely(canvas, there), true; });
  renderer.popTarget();
  renderer.pushTarget(*picture);
  renderer.drawQuad({.texture = &*shape, .blend = renderer::BlendMode::alpha}, {}, wholeOf(*shape));
  renderer.popTarget();
  return true;
}

// Applies the filters in order. "area" is the object's position and size in the picture, without the margins that
// filters need. False if the GPU can't create another texture.
bool applyFilters(renderer::Renderer& renderer, PooledTexture& picture,
                  const Array<Ref<filters::BitmapFilter>>& filters, const renderer::Rect& area) {
  using Join = filters::BitmapFilter::Join;
  for (const Ref<filters::BitmapFilter>& filter : filters) {
    const Join join = filter ? filter->join() : Join::None;
    std::optional<PooledTexture> original;
    for (int pass = 0; filter && pass < filter->passes(); ++pass) {
      Shader* shader = filter->prepare(pass);
      if (shader) shader->setArea(area.x, area.y, area.width, area.height);
      renderer::Program* program = shader ? shader->prepareProgram() : nullptr;
      PooledTexture next(renderer, picture->width(), picture->height());
      if (!next) return false;
      renderer.pushTarget(*next);
      renderer.drawQuad({.texture = &*picture, .program = program, .smooth = true}, {}, wholeOf(*picture));
      renderer.popTarget();
      if (pass == 0 && join != Join::None) original.emplace(std::move(picture));
      picture = std::move(next);
    }
    if (original && filters::BitmapFilter::unite(renderer, join, **original, *picture)) std::swap(*original, picture);
  }
  return true;
}

}  // namespace

bool ScreenCanvas::drawAsOne(DisplayObject& object, const RenderTransform& at) {
  Box box;
  if (const auto& rect = object.scrollRect)
    box.add(at, rect->x, rect->y, rect->width, rect->height);
  else
    object.measure(box, at);
  if (box.isEmpty()) return true;
  filters::BitmapFilter::Margin margin;
  if (object.filters) {
    for (const Ref<filters::BitmapFilter>& filter : object.filters) {
      if (!filter) continue;
      const auto more = filter->margin();
      margin.left += more.left;
      margin.top += more.top;
      margin.right += more.right;
      margin.bottom += more.bottom;
    }
  }
  // Shaders may use parts of the object that are outside the target, so the texture includes these parts, too. On each
  // side, their size is limited to the width or height of the target.
  const double targetWidth = renderer_.targetWidth(), targetHeight = renderer_.targetHeight();
  const double left = std::floor(std::max(box.left, -targetWidth)) - margin.left;
  const double top = std::floor(std::max(box.top, -targetHeight)) - margin.top;
  const double right = std::ceil(std::min(box.right, targetWidth * 2)) + margin.right;
  const double bottom = std::ceil(std::min(box.bottom, targetHeight * 2)) + margin.bottom;
  if (!(left < std::min(right, targetWidth) && top < std::min(bottom, targetHeight) && right > 0 && bottom > 0))
    return true;
  const int width = static_cast<int>(right - left), height = static_cast<int>(bottom - top);

  RenderTransform inside;  // the object's transform within the picture, without its colours
  inside.a = at.a;
  inside.b = at.b;
  inside.c = at.c;
  inside.d = at.d;
  inside.tx = at.tx - left;
  inside.ty = at.ty - top;

  const renderer::Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
  const auto show = [&](const renderer::Texture& picture) {
    renderer_.drawQuad(paintOf(at, &picture, false), {1, 0, 0, 1, static_cast<float>(left), static_cast<float>(top)},
                       all, colorsOf(at));
    return true;
  };
  FingerprintCanvas description;
  if (object.filters && !object.mask) {
    description.add(all);
    for (const Ref<filters::BitmapFilter>& filter : object.filters)
      if (filter) description.addFilter(*filter, box.left - left, box.top - top, box.width(), box.height());
    object.renderSafely(description, inside);
    if (const auto* const kept = PooledTexture::kept(description.text(), renderer_.frames())) return show(*kept);
  }

  PooledTexture picture(renderer_, width, height);
  if (!picture) return false;
  renderer_.pushTarget(*picture);
  object.renderSafely(*this, inside);
  renderer_.popTarget();

  if (object.mask && !applyMask(renderer_, *this, picture, object, inside)) return false;
  const renderer::Rect area{static_cast<float>(box.left - left), static_cast<float>(box.top - top),
                            static_cast<float>(box.width()), static_cast<float>(box.height())};
  if (object.filters && !applyFilters(renderer_, picture, object.filters, area)) return false;
  picture.keep(description.text(), renderer_.frames());
  return show(*picture);
}

}  // namespace openfl::display
