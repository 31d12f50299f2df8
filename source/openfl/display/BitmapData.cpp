/*
 * Keeps a picture in up to two places: an image in memory, edited as ARGB with straight alpha, and
 * a texture with premultiplied RGBA. The pixel methods get the memory from pixels(), change it and
 * call markDirty(); texture() uploads what has changed when somebody asks for the texture. A
 * direct change without markDirty() would leave the old picture in the texture. draw() paints in
 * memory if it can, otherwise into the texture, and then reads the result back for a readable
 * bitmap. After disposeImage() only the texture is left, and pixels() fetches the memory back on
 * demand.
 */
#include "openfl/display/BitmapData.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "lime/graphics/Image.h"
#include "lime/utils/Log.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/BlendMode.h"
#include "openfl/display/PixelCanvas.h"
#include "openfl/display/ScreenCanvas.h"
#include "openfl/display/Shader.h"
#include "openfl/display3D/textures/TextureBase.h"
#include "openfl/filters/BitmapFilter.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"
#include "openfl/geom/Rectangle.h"
#include "openfl/renderer/Renderer.h"
#include "openfl/utils/ByteArray.h"

namespace openfl::display {

using lime::graphics::Image;
using lime::graphics::ImageBuffer;

namespace {

// Rounds halves away from zero, so 2.5 gives 3, and turns NaN into 0. The limit of 16,777,216 in
// both directions keeps the conversion to int defined and leaves room for sums of several such
// numbers.
int whole(double value) {
  constexpr double most = 1 << 24;
  return value == value ? static_cast<int>(std::clamp(std::round(value), -most, most)) : 0;
}

// Intersection of a rectangle with the bitmap; the whole bitmap if the rectangle is null.
struct Part {
  int left = 0, top = 0, right, bottom;

  Part(const BitmapData& bitmap, const geom::Rectangle* rect) : right(bitmap.width), bottom(bitmap.height) {
    if (!rect) return;
    // The order matters: left and top are clamped while right and bottom still hold the bitmap's
    // size, and then become the lower limits for the other two. A negative width therefore gives
    // an empty part, not a reversed one. In a bitmap 100 wide, x = -10 with width 30 gives the
    // columns from 0 up to, but without, 20.
    left = std::clamp(whole(rect->x), 0, right);
    top = std::clamp(whole(rect->y), 0, bottom);
    right = std::clamp(whole(rect->x + rect->width), left, right);
    bottom = std::clamp(whole(rect->y + rect->height), top, bottom);
  }
  bool isEmpty() const { return left >= right || top >= bottom; }
};

// Area to copy from one bitmap to another, clipped to both.
struct Copy {
  int fromX, fromY, x, y, width, height;

  Copy(const BitmapData& source, const geom::Rectangle* rect, const geom::Point* point, const BitmapData& target) {
    // Clipping at the source's left or top edge also moves the target position.
    const double startX = rect ? rect->x : 0, startY = rect ? rect->y : 0;
    const Part part(source, rect);
    x = whole(point ? point->x : 0) + part.left - whole(startX);
    y = whole(point ? point->y : 0) + part.top - whole(startY);
    // A position beyond the target's left or top edge also skips source pixels: with x = -4, the
    // copy begins four columns later in the source and at column 0 of the target.
    const int cutX = std::max(-x, 0), cutY = std::max(-y, 0);
    fromX = part.left + cutX;
    fromY = part.top + cutY;
    x += cutX;
    y += cutY;
    // Negative if the areas don't overlap at all, which is why isEmpty() tests for <= 0.
    width = std::min(part.right - fromX, target.width - x);
    height = std::min(part.bottom - fromY, target.height - y);
  }
  bool isEmpty() const { return width <= 0 || height <= 0; }
};

void setColors(RenderTransform& at, const geom::ColorTransform& colors) {
  at.red = colors.redMultiplier;
  at.green = colors.greenMultiplier;
  at.blue = colors.blueMultiplier;
  at.alpha = colors.alphaMultiplier;
  at.redOffset = colors.redOffset;
  at.greenOffset = colors.greenOffset;
  at.blueOffset = colors.blueOffset;
  at.alphaOffset = colors.alphaOffset;
}

// Product of two bytes divided by 255 and rounded, without a division. For 255 and 200, 51000 +
// 128 = 51128; adding 51128 >> 8 = 199 gives 51327, and the last shift leaves 200. Shifting 51000
// alone would give 199 and darken opaque colours.
uint32_t multiplied(uint32_t value, uint32_t by) {
  const uint32_t product = value * by + 128;
  return (product + (product >> 8)) >> 8;
}

// Converts ARGB with straight alpha to the format of textures: RGBA bytes with premultiplied alpha. If the colours are
// premultiplied already, only swaps red and blue, which also converts RGBA back to ARGB. O3 vectorizes the loop, which
// doubles its speed: that matters when large images are loaded.
[[gnu::optimize("O3")]] void toTexture(const uint32_t* from, uint32_t* to, size_t count, bool premultiplied) {
  constexpr uint32_t both = 0xFF00FF;
  for (size_t i = 0; i < count; ++i) {
    // The factor 255 leaves each colour part unchanged, so one loop serves both cases.
    const uint32_t color = from[i], a = premultiplied ? 255 : color >> 24;
    // Multiplies red and blue at once.
    uint32_t redBlue = (color & both) * a + 0x800080;
    // The rounding of multiplied() in two 16-bit lanes. A lane reaches at most 255 * 255 + 128 +
    // 254 = 65407, so nothing carries from blue into red.
    redBlue = (redBlue + (redBlue >> 8 & both)) >> 8 & both;
    // The left shift pushes red out of the 32 bits and lifts blue to bit 16; the right shift
    // brings red down to bit 0. On a little-endian machine the bytes then lie in memory as R, G,
    // B, A.
    to[i] = (color & 0xFF000000) | redBlue << 16 | multiplied(color >> 8 & 255, a) << 8 | redBlue >> 16;
  }
}

void divideByAlpha(uint32_t* pixels, size_t count) {
  for (size_t i = 0; i < count; ++i) {
    const uint32_t color = pixels[i], a = color >> 24;
    // Alpha 0 would divide by zero, and with alpha 255 both formats are equal.
    if (a == 0 || a == 255) continue;
    // Adding a / 2 rounds the quotient: a part of 64 with alpha 128 gives (16320 + 64) / 128 =
    // 128. The limit of 255 matters if a part is greater than its alpha, because the result would
    // otherwise spill into the neighbouring part.
    const auto part = [&](int shift) { return std::min(((color >> shift & 255) * 255 + a / 2) / a, 255u) << shift; };
    pixels[i] = a << 24 | part(16) | part(8) | part(0);
  }
}

// Reads the renderer's current target, so the caller must have pushed the wanted texture. If
// reading fails, nothing is converted. The conversion can work in place because each pixel is read
// before the same index is written.
void readTarget(renderer::Renderer& renderer, uint32_t* pixels, int width, int height) {
  const size_t count = static_cast<size_t>(width) * height;
  if (!renderer.readPixels(0, 0, width, height, reinterpret_cast<uint8_t*>(pixels))) return;
  toTexture(pixels, pixels, count, true);  // swaps red and blue back
  divideByAlpha(pixels, count);
}

Ref<Image> blank(int width, int height) {
  const auto buffer = make<ImageBuffer>(Bytes::alloc(width * height * 4), width, height);
  // If this were true, pixels() would divide the colours by their alpha at the first access.
  buffer->premultiplied = false;
  return make<Image>(buffer);
}

}  // namespace

BitmapData::~BitmapData() = default;

// ---- Creation and disposal

void BitmapData::construct(int width, int height, bool transparent, int fillColor) {
  this->transparent = transparent;
  // A bad size is logged and replaced by 1 x 1, so the caller still gets a bitmap that can be
  // used.
  if (width < 0 || height < 0 || width > Image::kMaxSide || height > Image::kMaxSide) {
    lime::utils::Log::error(
        "A picture can't have "_s + Value(width).toString() + " x "_s + Value(height).toString() + " pixels."_s,
        "openfl.display.BitmapData");
    width = height = 1;
  }
  setSize(width, height);
  // The factories below start from this empty state and then add an image or a texture.
  if (width == 0 || height == 0) return;
  image = blank(width, height);
  __isValid = readable = true;
  markDirty();
  // An opaque bitmap gets alpha 255 whatever the colour says: 0x123456 becomes 0xFF123456.
  const uint32_t color = static_cast<uint32_t>(fillColor) | (transparent ? 0 : 0xFF000000);
  if (color) std::fill_n(image->pixels(), static_cast<size_t>(width) * height, color);
}

// Changes only the recorded sizes and rect. The caller has to supply an image of the same size,
// because memory() refuses one that differs.
void BitmapData::setSize(int newWidth, int newHeight) {
  width_ = __textureWidth = newWidth;
  height_ = __textureHeight = newHeight;
  rect = make<geom::Rectangle>(0, 0, width, height);
}

// Gives null for a missing image or one without pixels, so the loaders below report a failed load
// as null.
Ref<BitmapData> BitmapData::fromImage(const Ref<Image>& image, bool transparent) {
  if (!image || !image->pixels()) return nullptr;
  auto bitmap = make<BitmapData>(0, 0, transparent, 0);
  bitmap->__fromImage(image);
  return bitmap;
}

Ref<BitmapData> BitmapData::fromBytes(const Ref<Bytes>& bytes) { return fromImage(Image::fromBytes(bytes)); }
Ref<BitmapData> BitmapData::fromFile(const String& path) { return fromImage(Image::fromFile(path)); }
Ref<BitmapData> BitmapData::fromBase64(const String& base64, const String& type) {
  return fromImage(Image::fromBase64(base64, type));
}

Ref<BitmapData> BitmapData::fromTexture(const Ref<display3D::textures::TextureBase>& texture) {
  if (!texture || !texture->texture.valid()) return nullptr;
  auto bitmap = make<BitmapData>(0, 0, true, 0);
  bitmap->setSize(texture->texture.width(), texture->texture.height());
  bitmap->__texture = texture;
  // Valid but not readable: the pixels stay in the shared texture until pixels() fetches them.
  bitmap->__isValid = true;
  return bitmap;
}

void BitmapData::__fromImage(const Ref<Image>& source) {
  if (!source || !source->pixels()) return;
  // The image is shared, not copied, so later changes of pixels also show in the caller's image.
  image = source;
  setSize(image->width, image->height);
  // The old texture may have another size; upload() creates a new one.
  __texture = nullptr;
  __isValid = readable = true;
  markDirty();
}

Ref<BitmapData> BitmapData::clone() {
  auto copy = make<BitmapData>(0, 0, transparent, 0);
  // The bitmap's own image must be copied, but one that was just fetched from the texture has no
  // other owner and can be used directly. If there is neither, the clone stays 0 x 0.
  if (const Ref<Image> surface = getSurface())
    copy->__fromImage(surface.get() == image.get() ? surface->clone() : surface);
  return copy;
}

void BitmapData::dispose() {
  image = nullptr;
  __texture = nullptr;
  __isValid = readable = false;
  // With size 0, getPixel32() and setPixel32() return at their bounds checks.
  setSize(0, 0);
}

// ---- Pixels

uint32_t* BitmapData::memory() const {
  // Rows are found by means of the bitmap's width, so an image of another size would be indexed
  // wrongly. Such a bitmap counts as having no memory.
  return image && image->width == width && image->height == height ? image->pixels() : nullptr;
}

uint32_t* BitmapData::pixels() {
  if (!readable && !image && (image = getSurface())) {
    readable = true;
    // The fetched image equals the texture. Clearing the dirty area and taking over the version
    // keeps texture() from uploading it again.
    dirty_ = {};
    uploadedVersion_ = image->version;
  }
  uint32_t* const all = readable ? memory() : nullptr;
  // The pixel methods expect straight alpha, so a premultiplied image is converted in place at the
  // first access. The flag must change with it: otherwise the next call would divide again, and
  // upload() would convert wrongly. The picture itself stays the same, so nothing is marked dirty.
  if (all && image->buffer->premultiplied) {
    divideByAlpha(all, static_cast<size_t>(width) * height);
    image->buffer->premultiplied = false;
  }
  return all;
}

void BitmapData::markDirty(int x, int y, int w, int h) {
  // An empty area restarts at the new corner; otherwise it would always stretch to its old one.
  // Marking one pixel at 10, 20 gives 10, 20, 11, 21, and another at 5, 25 extends this to 5, 20,
  // 11, 26.
  if (dirty_.right <= dirty_.left) dirty_ = {x, y, x, y};
  dirty_.left = std::min(dirty_.left, x);
  dirty_.top = std::min(dirty_.top, y);
  dirty_.right = std::max(dirty_.right, x + w);
  dirty_.bottom = std::max(dirty_.bottom, y + h);
}

// A copy within one bitmap would read pixels it has already overwritten, so the source is cloned
// first. Null stays null, which draw() uses for sources that aren't bitmaps.
Ref<BitmapData> BitmapData::cloneIfSelf(BitmapData* source) {
  return source == this ? clone() : Ref<BitmapData>(source);
}

int BitmapData::getPixel(int x, int y) { return getPixel32(x, y) & 0xFFFFFF; }

int BitmapData::getPixel32(int x, int y) {
  // Outside the bitmap the result is 0, so copyPixels() gets alpha 0 beyond the edge of an alpha
  // bitmap.
  if (x < 0 || y < 0 || x >= width || y >= height) return 0;
  const uint32_t* const all = pixels();
  return all ? static_cast<int>(all[static_cast<size_t>(y) * width + x]) : 0;
}

void BitmapData::setPixel(int x, int y, int color) {
  // Takes the alpha from the existing pixel and ignores any alpha in the given colour.
  setPixel32(x, y, (color & 0xFFFFFF) | (getPixel32(x, y) & 0xFF000000));
}

void BitmapData::setPixel32(int x, int y, int color) {
  if (x < 0 || y < 0 || x >= width || y >= height) return;
  uint32_t* const all = pixels();
  if (!all) return;
  all[static_cast<size_t>(y) * width + x] = static_cast<uint32_t>(color) | (transparent ? 0 : 0xFF000000);
  markDirty(x, y, 1, 1);
}

Ref<utils::ByteArrayData> BitmapData::getPixels(geom::Rectangle* rect) {
  const Part part(*this, rect);
  auto bytes = make<utils::ByteArrayData>((part.right - part.left) * (part.bottom - part.top) * 4);
  for (int y = part.top; y < part.bottom; ++y)
    for (int x = part.left; x < part.right; ++x) bytes->writeInt(getPixel32(x, y));
  // Lets the caller read from the first pixel; writing has moved the position to the end.
  bytes->position = 0;
  return bytes;
}

// Reads from the current position of the bytes, row by row. Pixels outside the bitmap consume no
// data: if 4 of 10 columns lie beyond the right edge, each row takes 6 numbers, just as
// getPixels() writes them for the same rectangle.
void BitmapData::setPixels(geom::Rectangle* rect, utils::ByteArrayData* bytes) {
  const Part part(*this, rect);
  for (int y = part.top; y < part.bottom; ++y)
    for (int x = part.left; x < part.right; ++x) setPixel32(x, y, bytes->readInt());
}

void BitmapData::fillRect(geom::Rectangle* rect, int color) {
  const Part part(*this, rect);
  uint32_t* const all = pixels();
  if (!all || part.isEmpty()) return;
  const uint32_t filling = static_cast<uint32_t>(color) | (transparent ? 0 : 0xFF000000);
  for (int y = part.top; y < part.bottom; ++y)
    std::fill_n(all + static_cast<size_t>(y) * width + part.left, part.right - part.left, filling);
  markDirty(part.left, part.top, part.right - part.left, part.bottom - part.top);
}

void BitmapData::floodFill(int x, int y, int color) {
  uint32_t* const all = pixels();
  if (!all || x < 0 || y < 0 || x >= width || y >= height) return;
  const auto at = [&](int px, int py) -> uint32_t& { return all[static_cast<size_t>(py) * width + px]; };
  const uint32_t old = at(x, y), filling = static_cast<uint32_t>(color) | (transparent ? 0 : 0xFF000000);
  // Filled pixels would still equal the old colour, and the loop below would never end.
  if (old == filling) return;
  // An explicit stack of start points, because recursion over a large area could exhaust the call
  // stack.
  std::vector<std::pair<int, int>> waiting{{x, y}};
  while (!waiting.empty()) {
    const auto [px, py] = waiting.back();
    waiting.pop_back();
    // Another span may have filled this point since it was put on the stack.
    if (at(px, py) != old) continue;
    int left = px, right = px;
    while (left > 0 && at(left - 1, py) == old) --left;
    while (right + 1 < width && at(right + 1, py) == old) ++right;
    for (int i = left; i <= right; ++i) at(i, py) = filling;
    for (const int next : {py - 1, py + 1}) {
      if (next < 0 || next >= height) continue;
      // Adds only the first pixel of each matching run beside the span; when it is taken from the
      // stack, its own search to the left and right finds the rest of the run.
      for (int i = left; i <= right; ++i)
        if (at(i, next) == old && (i == left || at(i - 1, next) != old)) waiting.emplace_back(i, next);
    }
  }
  markDirty();
}

void BitmapData::copyPixels(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint,
                            BitmapData* alphaBitmapData, geom::Point* alphaPoint, bool mergeAlpha) {
  const Ref<BitmapData> held = cloneIfSelf(source);
  const Copy copy(*held, sourceRect, destPoint, *this);
  const uint32_t* const from = held->pixels();
  uint32_t* const to = pixels();
  if (!from || !to || copy.isEmpty()) return;
  const int alphaX = alphaPoint ? whole(alphaPoint->x) : 0, alphaY = alphaPoint ? whole(alphaPoint->y) : 0;
  const int startX = whole(sourceRect ? sourceRect->x : 0), startY = whole(sourceRect ? sourceRect->y : 0);
  // A bitmap without transparency must stay opaque, so copies are always blended over it.
  const bool merge = mergeAlpha || !transparent;
  for (int y = 0; y < copy.height; ++y) {
    const uint32_t* const in = from + static_cast<size_t>(copy.fromY + y) * held->width + copy.fromX;
    uint32_t* const out = to + static_cast<size_t>(copy.y + y) * width + copy.x;
    // Without blending or an alpha bitmap, pixels replace the target including its alpha, so whole
    // rows can be copied.
    if (!merge && !alphaBitmapData) {
      std::copy_n(in, copy.width, out);
      continue;
    }
    for (int x = 0; x < copy.width; ++x) {
      uint32_t color = in[x];
      if (alphaBitmapData) {
        // The alpha point corresponds to the corner of the unclipped source rectangle, so the
        // distance from that corner is added to it. With a rectangle at x = 10 and an alpha point
        // at 3, source column 12 uses alpha column 5.
        const uint32_t alpha = static_cast<uint32_t>(alphaBitmapData->getPixel32(copy.fromX + x - startX + alphaX,
                                                                                 copy.fromY + y - startY + alphaY)) >>
                               24;
        // Scales the source's alpha by the other one: 128 and 128 give 64. The colour parts stay,
        // because alpha is straight.
        color = (color & 0xFFFFFF) | multiplied(color >> 24, alpha) << 24;
      }
      out[x] = merge ? over(color, out[x]) : color;
    }
  }
  markDirty(copy.x, copy.y, copy.width, copy.height);
}

void BitmapData::copyChannel(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint, int sourceChannel,
                             int destChannel) {
  const auto shiftOf = [](int channel) {
    // Each channel is one bit: 1 red, 2 green, 4 blue, 8 alpha. If several are set, the first of
    // alpha, red, green and blue counts. Without any of them the result is -1, and nothing is
    // copied.
    return channel & 8 ? 24 : channel & 1 ? 16 : channel & 2 ? 8 : channel & 4 ? 0 : -1;
  };
  const int fromShift = shiftOf(sourceChannel), toShift = shiftOf(destChannel);
  const Ref<BitmapData> held = cloneIfSelf(source);
  const Copy copy(*held, sourceRect, destPoint, *this);
  const uint32_t* const from = held->pixels();
  uint32_t* const to = pixels();
  // The alpha of an opaque bitmap must stay 255, so it is refused as a destination.
  if (!from || !to || copy.isEmpty() || fromShift < 0 || toShift < 0 || (toShift == 24 && !transparent)) return;
  for (int y = 0; y < copy.height; ++y) {
    const uint32_t* const in = from + static_cast<size_t>(copy.fromY + y) * held->width + copy.fromX;
    uint32_t* const out = to + static_cast<size_t>(copy.y + y) * width + copy.x;
    // Replaces one byte and keeps the other three: red of 0xFF804020 copied to blue puts 0x80 into
    // the lowest byte.
    for (int x = 0; x < copy.width; ++x) out[x] = (out[x] & ~(255u << toShift)) | (in[x] >> fromShift & 255) << toShift;
  }
  markDirty(copy.x, copy.y, copy.width, copy.height);
}

void BitmapData::colorTransform(geom::Rectangle* rect, geom::ColorTransform* colors) {
  const Part part(*this, rect);
  uint32_t* const all = pixels();
  if (!all || !colors || part.isEmpty()) return;
  RenderTransform at;
  setColors(at, *colors);
  const ColorTable table(at);
  // Sets alpha back to 255 after the transform, because a multiplier or offset for alpha could
  // otherwise make an opaque bitmap translucent.
  const uint32_t opaque = transparent ? 0 : 0xFF000000;
  for (int y = part.top; y < part.bottom; ++y) {
    for (int x = part.left; x < part.right; ++x) {
      uint32_t& color = all[static_cast<size_t>(y) * width + x];
      color = table(color) | opaque;
    }
  }
  markDirty(part.left, part.top, part.right - part.left, part.bottom - part.top);
}

// The source is this bitmap, so copyPixels() works from a clone and overlapping areas stay intact.
// The strip that is uncovered keeps its old pixels: scroll(5, 0) leaves columns 0 to 4 as they
// were.
void BitmapData::scroll(int x, int y) { copyPixels(this, nullptr, make<geom::Point>(x, y)); }

int BitmapData::threshold(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint,
                          const String& operation, int threshold, int color, int mask, bool copySource) {
  const Ref<BitmapData> held = cloneIfSelf(source);
  const Copy copy(*held, sourceRect, destPoint, *this);
  const uint32_t* const from = held->pixels();
  uint32_t* const to = pixels();
  if (!from || !to || copy.isEmpty()) return 0;
  // Both sides are masked and compared as unsigned numbers; as signed ones, colours with alpha 128
  // or more would be negative and count as small.
  const uint32_t bits = static_cast<uint32_t>(mask), limit = static_cast<uint32_t>(threshold) & bits;
  const uint32_t opaque = transparent ? 0 : 0xFF000000;
  // Splits the operation into three answers, for a value below, above or equal to the limit. An
  // unknown operation leaves all three false, so no pixel matches.
  const bool less = operation == "<" || operation == "<=" || operation == "!=";
  const bool more = operation == ">" || operation == ">=" || operation == "!=";
  const bool equal = operation == "<=" || operation == ">=" || operation == "==";
  int count = 0;
  for (int y = 0; y < copy.height; ++y) {
    const uint32_t* const in = from + static_cast<size_t>(copy.fromY + y) * held->width + copy.fromX;
    uint32_t* const out = to + static_cast<size_t>(copy.y + y) * width + copy.x;
    for (int x = 0; x < copy.width; ++x) {
      const uint32_t value = in[x] & bits;
      // With mask 0xFF000000, threshold 0x80000000 and "<", the pixel 0x40FFFFFF is compared as
      // 0x40000000 and gets the new colour. Pixels that fail the test stay unchanged unless
      // copySource is set.
      if (value < limit ? less : value > limit ? more : equal) {
        out[x] = static_cast<uint32_t>(color) | opaque;
        ++count;
      } else if (copySource) {
        out[x] = in[x] | opaque;
      }
    }
  }
  markDirty(copy.x, copy.y, copy.width, copy.height);
  return count;
}

void BitmapData::merge(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint, int red, int green,
                       int blue, int alpha) {
  const Ref<BitmapData> held = cloneIfSelf(source);
  const Copy copy(*held, sourceRect, destPoint, *this);
  const std::pair<int, int> shares[] = {{24, alpha}, {16, red}, {8, green}, {0, blue}};
  for (int y = 0; y < copy.height; ++y) {
    for (int x = 0; x < copy.width; ++x) {
      const int from = held->getPixel32(copy.fromX + x, copy.fromY + y);
      const int to = getPixel32(copy.x + x, copy.y + y);
      uint32_t mixed = 0;
      for (const auto& [shift, given] : shares) {
        const int share = std::clamp(given, 0, 256);
        // A share of 256 takes the source alone, and 0 keeps the target. For 200 over 100 with
        // share 64, (12800 + 19200) >> 8 = 125.
        const int part = (from >> shift & 255) * share + (to >> shift & 255) * (256 - share);
        mixed |= static_cast<uint32_t>(part >> 8) << shift;
      }
      // Also marks the pixel dirty and keeps an opaque bitmap opaque.
      setPixel32(copy.x + x, copy.y + y, static_cast<int>(mixed));
    }
  }
}

bool BitmapData::hitTest(geom::Point* firstPoint, int firstAlphaThreshold, const Value& secondObject,
                         geom::Point* secondBitmapDataPoint, int secondAlphaThreshold) {
  const auto solid = [](BitmapData& picture, int x, int y, int threshold) {
    // Shifting an unsigned number keeps alpha between 0 and 255; a signed shift would make 128 and
    // more negative.
    return static_cast<int>(static_cast<uint32_t>(picture.getPixel32(x, y)) >> 24) >= threshold;
  };
  auto other = secondObject.to<Ref<BitmapData>>();
  // Only the data of a Bitmap counts: its place in the display list is ignored, and
  // secondBitmapDataPoint gives the position.
  if (const auto shown = secondObject.to<Ref<Bitmap>>()) other = shown->bitmapData;
  auto area = secondObject.to<Ref<geom::Rectangle>>();
  // A point is tested as an area of one pixel.
  if (const auto point = secondObject.to<Ref<geom::Point>>()) area = make<geom::Rectangle>(point->x, point->y, 1, 1);
  if (other) {
    geom::Point* const at = secondBitmapDataPoint;
    area = make<geom::Rectangle>(at ? at->x : 0, at ? at->y : 0, other->width, other->height);
  }
  // Reached by objects of other types and by a Bitmap without data.
  if (!area) return false;
  // Moves the area into this bitmap's coordinates: with the first point at 10, an area at 25
  // begins at column 15. The loops then visit just the overlap and stop at the first pixel that is
  // solid in both.
  const int left = whole(area->x - firstPoint->x), top = whole(area->y - firstPoint->y);
  const int right = std::min(left + whole(area->width), width_);
  const int bottom = std::min(top + whole(area->height), height_);
  for (int y = std::max(top, 0); y < bottom; ++y)
    for (int x = std::max(left, 0); x < right; ++x)
      if (solid(*this, x, y, firstAlphaThreshold) && (!other || solid(*other, x - left, y - top, secondAlphaThreshold)))
        return true;
  return false;
}

Ref<geom::Rectangle> BitmapData::getColorBoundsRect(int mask, int color, bool findColor) {
  int left = width, top = height, right = 0, bottom = 0;
  if (const uint32_t* pixel = pixels()) {
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x, ++pixel) {
        // Only the pixel is masked, so a colour with bits outside the mask can't match. With mask
        // 0xFF000000, colour 0 and findColor false, the result encloses the pixels that aren't
        // fully transparent.
        if (((*pixel & static_cast<uint32_t>(mask)) == static_cast<uint32_t>(color)) != findColor) continue;
        left = std::min(left, x);
        right = std::max(right, x + 1);
        top = std::min(top, y);
        // Rows are visited from top to bottom, so the last one found is the lowest.
        bottom = y + 1;
      }
    }
  }
  // Any pixel found makes right at least 1, so 0 means that there was none.
  if (right == 0) return make<geom::Rectangle>();
  return make<geom::Rectangle>(left, top, right - left, bottom - top);
}

// ---- Texture

renderer::Texture* BitmapData::texture() {
  // The version reveals changes of the image that didn't go through markDirty().
  const bool waits = readable && image && (dirty_.right > dirty_.left || uploadedVersion_ != image->version);
  if (waits) upload();
  return __texture && __texture->texture.valid() ? &__texture->texture : nullptr;
}

void BitmapData::upload() {
  const uint32_t* const from = memory();
  // Returns before the dirty area is cleared, so the changes are still uploaded once a renderer
  // exists.
  if (!from || !renderer::Renderer::current()) return;
  if (!__texture) __texture = make<display3D::textures::TextureBase>();
  renderer::Texture& texture = __texture->texture;
  // markDirty() doesn't clip what it is given, so the area is limited to the bitmap here.
  Area area{std::max(dirty_.left, 0), std::max(dirty_.top, 0), std::min(dirty_.right, width_),
            std::min(dirty_.bottom, height_)};
  dirty_ = {};
  // A new texture has no content yet, and a changed version doesn't tell which pixels differ, so
  // everything is uploaded.
  if (!texture.valid() || uploadedVersion_ != image->version) area = {0, 0, width, height};
  uploadedVersion_ = image->version;
  // The dirty area and version are already settled, so a failure is logged once and not at every
  // request. The next change of the pixels tries again.
  if (!texture.valid() && !texture.create(width, height)) {
    return lime::utils::Log::error("The graphics card has no room for a picture of "_s + Value(width).toString() +
                                       " x "_s + Value(height).toString() + " pixels."_s,
                                   "openfl.display.BitmapData");
  }
  // Converts and uploads a band of rows at a time, because a converted copy of a large bitmap would double its memory.
  // The buffer may be static: only the thread with the graphics context gets here.
  static std::vector<uint32_t> band;
  const int across = area.right - area.left;
  if (across <= 0) return;
  // About 65536 pixels per band: 65 rows at a width of 1000, and at least one row if the area is
  // wider than a band.
  const int rows = std::max(65536 / across, 1);
  for (int y = area.top; y < area.bottom; y += rows) {
    const int count = std::min(rows, area.bottom - y);
    // Only grows, so later uploads can reuse the memory.
    band.resize(std::max(band.size(), static_cast<size_t>(across) * count));
    for (int row = 0; row < count; ++row)
      toTexture(from + static_cast<size_t>(y + row) * width + area.left, &band[static_cast<size_t>(row) * across],
                across, image->buffer->premultiplied);
    texture.update(area.left, y, across, count, reinterpret_cast<const uint8_t*>(band.data()));
  }
}

Ref<display3D::textures::TextureBase> BitmapData::getTexture(const Ref<display3D::Context3D>&) {
  return texture() ? __texture : nullptr;
}

void BitmapData::disposeImage() {
  if (!texture()) return;  // without a texture, the image is the only copy of the pixels
  image = nullptr;
  // Tells pixels() to fetch the picture from the texture when it is needed again.
  readable = false;
}

// Returns the bitmap's own image, or a new one read from the texture. The new one isn't stored
// here; pixels() does that. Null if there is no texture or no renderer.
Ref<Image> BitmapData::getSurface() {
  if (image) return image;
  renderer::Texture* const source = texture();
  auto* const renderer = renderer::Renderer::current();
  if (!source || !renderer) return nullptr;
  const Ref<Image> fetched = blank(width, height);
  renderer->pushTarget(*source);
  readTarget(*renderer, fetched->pixels(), width, height);
  renderer->popTarget();
  return fetched;
}

// ---- Drawing

void BitmapData::render(Canvas& canvas, const RenderTransform& at) {
  canvas.drawBitmap(at, this, 0, 0, width, height, false);
}

void BitmapData::draw(IBitmapDrawable* source, geom::Matrix* matrix, geom::ColorTransform* colors, Null<int> blendMode,
                      geom::Rectangle* clipRect, bool smoothing) {
  if (!source) throwNullReference();
  RenderTransform at;
  if (matrix) at = {matrix->a, matrix->b, matrix->c, matrix->d, matrix->tx, matrix->ty};
  if (colors) setColors(at, *colors);
  at.blend = blendMode.value_or(BlendMode::NORMAL);
  // Null for sources that aren't bitmaps; these draw themselves through render().
  auto* picture = dynamic_cast<BitmapData*>(source);
  const Ref<BitmapData> held = cloneIfSelf(picture);
  const auto drawOn = [&](Canvas& canvas) {
    // The clip gets an empty transform instead of "at", so the matrix moves the source but not the
    // clip.
    if (clipRect) canvas.pushClip({}, clipRect->x, clipRect->y, clipRect->width, clipRect->height);
    if (held)
      canvas.drawBitmap(at, held, 0, 0, held->width, held->height, smoothing);
    else
      source->render(canvas, at);
    if (clipRect) canvas.popClip();
  };
  // Drawing in memory needs pixels on both sides; a source that exists only as a texture takes the
  // other path.
  if (readable && !source->needsGpu()) {
    PixelCanvas canvas(*this);
    return drawOn(canvas);
  }
  // This call also uploads waiting changes, so the source is drawn over the current picture.
  renderer::Texture* const target = texture();
  auto* const renderer = renderer::Renderer::current();
  if (!target || !renderer) return;
  renderer->pushTarget(*target);
  ScreenCanvas canvas(*renderer);
  drawOn(canvas);
  // Must come before popTarget(), because it reads the current target. Memory and texture then
  // agree, so nothing is marked dirty.
  if (uint32_t* const all = readable ? pixels() : nullptr) readTarget(*renderer, all, width, height);
  renderer->popTarget();
}

void BitmapData::applyFilter(BitmapData* source, geom::Rectangle* sourceRect, geom::Point* destPoint,
                             filters::BitmapFilter* filter) {
  const Part part(*source, sourceRect);
  renderer::Texture* const from = source->texture();
  auto* const renderer = renderer::Renderer::current();
  if (!from || !renderer || !filter || part.isEmpty()) return;
  const auto margin = filter->margin();
  const renderer::Rect inner{static_cast<float>(part.left), static_cast<float>(part.top),
                             static_cast<float>(part.right - part.left), static_cast<float>(part.bottom - part.top)};
  // The margins leave room for effects that reach beyond the picture: a part 100 wide with margins
  // of 8 gets a texture 116 wide.
  const int across = part.right - part.left + margin.left + margin.right;
  const int down = part.bottom - part.top + margin.top + margin.bottom;
  // Each step draws into a new texture, because a texture can't be read while it is the target.
  const auto next = [&](const renderer::Paint& paint, const renderer::Matrix& at, const renderer::Rect& area) {
    auto made = make<display3D::textures::TextureBase>();
    made->texture.create(across, down);
    renderer->pushTarget(made->texture);
    renderer->drawQuad(paint, at, area);
    renderer->popTarget();
    return made;
  };
  // Copies the part, moved inwards by the margins, so that all passes work on textures of one
  // size.
  auto picture =
      next({.texture = from}, {1, 0, 0, 1, static_cast<float>(margin.left), static_cast<float>(margin.top)}, inner);
  const auto original = picture;
  // Each pass reads the result of the one before; if prepare() gives no shader, it is drawn
  // without a program.
  for (int pass = 0; pass < filter->passes(); ++pass) {
    Shader* const shader = filter->prepare(pass);
    if (shader) shader->setArea(margin.left, margin.top, inner.width, inner.height);
    picture =
        next({.texture = &picture->texture, .program = shader ? shader->prepareProgram() : nullptr, .smooth = true}, {},
             {0, 0, static_cast<float>(across), static_cast<float>(down)});
  }
  // Skipped if there were no passes, as both names then mean the same texture. Where unite()
  // succeeds, the joined picture is in the original's texture.
  if (picture != original &&
      filters::BitmapFilter::unite(*renderer, filter->join(), original->texture, picture->texture))
    picture = original;
  const Ref<BitmapData> result = fromTexture(picture);
  if (!result) return;
  const double x = destPoint ? destPoint->x : 0, y = destPoint ? destPoint->y : 0;
  // Moving the point back by the margins puts the inner part at destPoint: with 50 and a margin of
  // 8, the copy starts at 42.
  copyPixels(result->clone(), nullptr, make<geom::Point>(x - margin.left, y - margin.top));
}

}  // namespace openfl::display
