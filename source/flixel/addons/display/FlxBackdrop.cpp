#include "flixel/addons/display/FlxBackdrop.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel::addons::display {

void FlxBackdrop::construct(const Value& graphic, int repeatAxes, double spacingX, double spacingY) {
  FlxSprite::construct(0, 0, graphic);
  this->repeatAxes = repeatAxes;
  spacing = FlxPoint::get(spacingX, spacingY);
}

void FlxBackdrop::destroy() {
  spacing = nullptr;
  FlxSprite::destroy();
}

bool FlxBackdrop::isOnScreen(FlxCamera* camera) { return repeatAxes != FlxAxes::NONE || FlxSprite::isOnScreen(camera); }

FlxBackdrop::Copies FlxBackdrop::copiesOf(bool repeated, double start, double length, double step, double viewStart,
                                          double viewLength) {
  if (!repeated || !(step > 0)) return {0, 0, 1};
  double before = std::ceil((viewStart - start - length) / step);
  double after = std::floor((viewStart + viewLength - start) / step);
  Copies copies{before * step, step, 0};
  copies.count = static_cast<int>(std::clamp(after - before + 1, 0.0, 1e6));
  return copies;
}

void FlxBackdrop::Copies::keepMiddle(double most) {
  const int kept = std::min(count, std::max(static_cast<int>(most), 1));
  first += (count - kept) / 2 * step;
  count = kept;
}

// Draws all copies in one call, in which the GPU repeats the texture. Returns false, without drawing, if the copies
// need separate calls: with gaps, rotation or clipping, or if the frame is only a part of the texture.
bool FlxBackdrop::drawTogether(FlxCamera* camera, const Copies& across, const Copies& down) {
  const FlxFrame* shown = frame.value.get();
  if (clipRect || !shown || !shown->parent || shown->type != graphics::frames::FlxFrameType::REGULAR) return false;
  const double wide = shown->parent->width, high = shown->parent->height;
  if (shown->frame->width != wide || shown->frame->height != high || frameWidth != wide || frameHeight != high)
    return false;
  Ref<FlxMatrix> matrix = _matrix;
  computeTransform(matrix, camera);
  FlxMatrix& m = *matrix;
  const auto fits = [](const Copies& copies, double size) {
    return copies.count == 1 || std::fabs(copies.step - std::fabs(size)) < 1e-6 * copies.step;
  };
  if (m.b != 0 || m.c != 0 || !fits(across, m.a * wide) || !fits(down, m.d * high)) return false;
  // A flipped texture is repeated in the opposite direction: start at the last copy.
  m.tx += across.first + (m.a < 0 ? (across.count - 1) * across.step : 0);
  m.ty += down.first + (m.d < 0 ? (down.count - 1) * down.step : 0);
  camera->drawRepeated(shown->parent, m, 0, 0, across.count * wide, down.count * high,
                       colorTransform.isShared() ? nullptr : colorTransform.get(), blend, antialiasing,
                       shaderEnabled ? shader.value.get() : nullptr);
  return true;
}

void FlxBackdrop::drawComplex(FlxCamera* camera) {
  Ref<FlxRect> bounds = getScreenBounds(nullptr, camera);
  const double stepX = (frameWidth + spacing->x) * std::fabs(scale->x);
  const double stepY = (frameHeight + spacing->y) * std::fabs(scale->y);
  // Each copy's offset is computed as a multiple of the step. If the steps were added up, their rounding errors would
  // add up, too.
  Copies across =
      copiesOf(repeatAxes & FlxAxes::X, bounds->x, bounds->width, stepX, camera->viewMarginX, camera->viewWidth);
  Copies down =
      copiesOf(repeatAxes & FlxAxes::Y, bounds->y, bounds->height, stepY, camera->viewMarginY, camera->viewHeight);
  bounds->put();
  // Limits the number of draw calls: with a zoom or scale close to 0, there would be millions of copies. Many copies
  // are drawn in one call if possible; otherwise, only the copies in the middle are drawn.
  constexpr double few = 100, most = 10000;
  const double all = static_cast<double>(across.count) * down.count;
  if (all > few && drawTogether(camera, across, down)) return;
  if (all > most) {
    across.keepMiddle(std::max(most / down.count, std::sqrt(most)));
    down.keepMiddle(most / across.count);
  }
  const double startX = x, startY = y;
  for (int row = 0; row < down.count; ++row)
    for (int column = 0; column < across.count; ++column) {
      x.value = startX + across.first + column * stepX;
      y.value = startY + down.first + row * stepY;
      FlxSprite::drawComplex(camera);
    }
  x.value = startX;
  y.value = startY;
}

}  // namespace flixel::addons::display
