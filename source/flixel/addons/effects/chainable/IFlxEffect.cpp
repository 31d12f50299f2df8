/*
 * Effects that change a bitmap pixel by pixel, or only its position. Those that need room around
 * the picture return a larger bitmap and set offset to minus the margin, so that the picture
 * itself stays where it was. Glitch and wave share moveRows() and differ only in the function that
 * gives the shift of a row. Rainbow recolours the bitmap it is given, and shake works through
 * offset alone. Time passes in update(), while apply() uses the state left by it.
 */
#include "flixel/addons/effects/chainable/IFlxEffect.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxAxes.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"

namespace flixel::addons::effects::chainable {

using util::FlxColor;

namespace {

// Returns an empty bitmap for the picture with margins: "across" pixels on the left and right, "down" pixels above and
// below. Returns null if the bitmap would be too large.
Ref<BitmapData> makeEnlarged(const Ref<BitmapData>& picture, int across, int down) {
  const int wide = picture->width + 2 * across, high = picture->height + 2 * down;
  auto larger = make<BitmapData>(wide, high, true, 0);
  return larger->width == wide && larger->height == high ? larger : nullptr;
}

// Largest shift in pixels. "strength" may be negative, and is limited to 1000.
int reach(int strength) { return std::abs(std::clamp(strength, -1000, 1000)); }

// Copies a bitmap, shifting each row (or column) by shift(row, rows). The copy has "room" more pixels at both ends, so
// that nothing is cut off.
template <class Shift>
Ref<BitmapData> moveRows(const Ref<BitmapData>& from, bool across, int room, Shift shift) {
  const int wide = from->width, high = from->height;
  Ref<BitmapData> to = across ? makeEnlarged(from, room, 0) : makeEnlarged(from, 0, room);
  const uint32_t* source = from->pixels();
  uint32_t* target = to ? to->pixels() : nullptr;
  // Without access to the pixels, or if the larger bitmap can't be made, the picture is passed on
  // unchanged.
  if (!source || !target) return from;
  const int rows = across ? high : wide, length = across ? wide : high;
  // "step" leads to the next pixel of a row, "next" to the next row. For columns the two change
  // places, so the same loop serves both directions.
  const int step = across ? 1 : wide, next = across ? wide : 1;
  const int stepTo = across ? 1 : to->width, nextTo = across ? to->width : 1;
  for (int row = 0; row < rows; ++row) {
    const uint32_t* pixel = source + row * next;
    // The clamp keeps each row inside the margins: with a room of 5, a shift of -5 starts at pixel
    // 0 and one of 5 at pixel 10.
    uint32_t* out = target + row * nextTo + (room + std::clamp<int>(shift(row, rows), -room, room)) * stepTo;
    for (int i = 0; i < length; ++i) out[i * stepTo] = pixel[i * step];
  }
  to->markDirty();
  return to;
}

}  // namespace

void FlxGlitchEffect::construct(int newStrength, int newSize, double newDelay, int newDirection) {
  strength = newStrength;
  size = newSize;
  delay = newDelay;
  direction = newDirection;
}

void FlxGlitchEffect::update(double elapsed) {
  timer_ += elapsed;
  if (timer_ < delay) return;
  timer_ = 0;
  // apply() draws new random jumps when it finds none. Until the next clearing it reuses them, so
  // the picture holds still for the delay.
  jumps_.clear();
}

Ref<BitmapData> FlxGlitchEffect::apply(const Ref<BitmapData>& bitmapData) {
  const int room = reach(strength), together = std::max(size, 1);
  const bool across = direction == FlxGlitchDirection::HORIZONTAL;
  offset->set(across ? -room : 0, across ? 0 : -room);
  return moveRows(bitmapData, across, room, [&](int row, int) {
    // Neighbouring rows jump together: with a size of 4, rows 0 to 3 form group 0 and rows 4 to 7
    // group 1. The list grows here because the number of rows is known only now.
    const auto group = static_cast<size_t>(row / together);
    while (jumps_.size() <= group) jumps_.push_back(FlxG::random->int_(-room, room));
    return jumps_[group];
  });
}

void FlxWaveEffect::construct(int newMode, int newStrength, double newCenter, double newSpeed, int newWavelength,
                              int newDirection, double newInterlace) {
  mode = newMode;
  strength = newStrength;
  // A negative centre stands for the middle.
  center = newCenter < 0 ? 0.5 : newCenter;
  speed = newSpeed;
  wavelength = newWavelength;
  direction = newDirection;
  interlaceOffset = newInterlace;
}

Ref<BitmapData> FlxWaveEffect::apply(const Ref<BitmapData>& bitmapData) {
  const int room = reach(strength);
  const bool across = direction == FlxWaveDirection::HORIZONTAL;
  offset->set(across ? -room : 0, across ? 0 : -room);
  return moveRows(bitmapData, across, room, [&](int row, int rows) {
    // The row at which the wave comes to rest in the modes START and END. With 100 rows and a
    // centre of 0.5 it is row 50: START gives row 25 half the strength, END does so for row 75.
    // The conditions below avoid a division by zero when that row lies at an edge.
    const double still = rows * center;
    double share = 1;
    if (mode == FlxWaveMode::START) share = still > 0 ? std::max(1 - row / still, 0.0) : 0;
    if (mode == FlxWaveMode::END) share = rows > still ? std::max((row - still) / (rows - still), 0.0) : 0;
    // Moves odd rows along the wave by a part of a full turn: with 0.5 they swing against the even
    // ones.
    const double turn = row % 2 ? interlaceOffset * 2 * std::numbers::pi : 0;
    // The angle grows by 1 / wavelength per row, so a wavelength of 10 makes one full wave about
    // 63 rows long.
    return static_cast<int>(
        std::lround(strength * share * std::sin(row * 0.1 * 10 / std::max(wavelength, 1) + time_ + turn)));
  });
}

void FlxOutlineEffect::construct(int newMode, int newColor, int newThickness, int newThreshold, double newQuality) {
  mode = newMode;
  color = newColor;
  thickness = newThickness;
  threshold = newThreshold;
  quality = newQuality;
}

// Draws shifted copies of the bitmap's shape in the outline colour, and the bitmap itself on top.
Ref<BitmapData> FlxOutlineEffect::apply(const Ref<BitmapData>& bitmapData) {
  const int room = std::clamp(thickness, 0, 64), wide = bitmapData->width, high = bitmapData->height;
  offset->set(-room, -room);
  Ref<BitmapData> to = makeEnlarged(bitmapData, room, room);
  const uint32_t* source = bitmapData->pixels();
  uint32_t* target = to ? to->pixels() : nullptr;
  if (!source || !target || room == 0) return bitmapData;
  // Number of distances at which copies are drawn. A thickness of 8 with a quality of 0.5 gives 4
  // steps, at 2, 4, 6 and 8 pixels.
  const int steps =
      mode == FlxOutlineMode::PIXEL_BY_PIXEL ? room : std::clamp(static_cast<int>(room * quality), 1, room);
  auto eachPixel = [&](int dx, int dy, int skippedAlpha, auto set) {
    for (int y = 0; y < high; ++y)
      for (int x = 0; x < wide; ++x)
        if (static_cast<int>(source[y * wide + x] >> 24) > skippedAlpha)
          set(target[(y + room + dy) * to->width + x + room + dx], source[y * wide + x]);
  };
  for (int step = 1; step <= steps; ++step) {
    // "steps" never exceeds "room", so d is at least 1. With 0, the loops below would never end,
    // as they advance by d. They visit -d, 0 and d, which makes eight directions, or the four
    // straight ones with FAST.
    const int d = room * step / steps;
    for (int dy = -d; dy <= d; dy += d)
      for (int dx = -d; dx <= d; dx += d)
        if ((dx || dy) && (mode != FlxOutlineMode::FAST || !dx || !dy))
          eachPixel(dx, dy, threshold, [this](uint32_t& to, uint32_t) { to = static_cast<uint32_t>(color); });
  }
  // Drawn last, so that the picture covers the outline. Half-transparent pixels are mixed with the
  // outline colour below them, and fully transparent ones are skipped, which leaves the outline
  // visible there.
  eachPixel(0, 0, 0, [](uint32_t& to, uint32_t from) {
    to = from >> 24 == 255 || !(to >> 24)
             ? from
             : FlxColor::interpolate(to | 0xff000000, from | 0xff000000, (from >> 24) / 255.0);
  });
  to->markDirty();
  return to;
}

void FlxRainbowEffect::construct(double newAlpha, double newBrightness, double newSpeed, int startHue) {
  alpha = newAlpha;
  brightness = newBrightness;
  speed = newSpeed;
  hue = startHue;
}

// A speed of 1 turns the hue by 60 degrees per second, whatever the frame rate.
void FlxRainbowEffect::update(double elapsed) { hue = std::fmod(hue + speed * elapsed * 60, 360); }

Ref<BitmapData> FlxRainbowEffect::apply(const Ref<BitmapData>& bitmapData) {
  const auto color = static_cast<uint32_t>(FlxColor::fromHSB(hue, 1, brightness));
  uint32_t* pixel = bitmapData->pixels();
  if (!pixel) return bitmapData;
  // The mixture affects alpha too, so the pixel's own alpha is put back to keep the shape. Fully
  // transparent pixels are left alone.
  for (int i = bitmapData->width * bitmapData->height; i > 0; --i, ++pixel)
    if (*pixel >> 24)
      *pixel = (*pixel & 0xff000000) |
               (static_cast<uint32_t>(FlxColor::interpolate(static_cast<int>(*pixel), static_cast<int>(color), alpha)) &
                0xffffff);
  bitmapData->markDirty();
  return bitmapData;
}

void FlxShakeEffect::construct(double newIntensity, double newDuration, const Function& newOnComplete, int newAxes) {
  intensity = newIntensity;
  duration = newDuration;
  onComplete = newOnComplete;
  axes = newAxes;
  // The shake waits for start(), since inactive effects are neither updated nor applied.
  active = false;
}

void FlxShakeEffect::start() {
  // Calling it during a shake starts the full duration again.
  left_ = duration;
  active = true;
}

void FlxShakeEffect::stop() {
  active = false;
  // Otherwise the last random shift would remain. Stopping early doesn't call onComplete.
  offset->set();
}

void FlxShakeEffect::update(double elapsed) {
  auto aside = [this](int axis) { return axes & axis ? FlxG::random->float_(-intensity, intensity) : 0; };
  offset->set(aside(util::FlxAxes::X), aside(util::FlxAxes::Y));
  left_ -= elapsed;
  if (left_ > 0) return;
  // Comes before the callback, so that onComplete may call start() for another shake without it
  // being stopped at once.
  stop();
  if (onComplete) onComplete();
}

}  // namespace flixel::addons::effects::chainable
