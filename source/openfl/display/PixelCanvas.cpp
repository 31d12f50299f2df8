/*
 * Draws bitmaps and triangles in software, directly into the ARGB pixels of the target. A draw
 * first limits its transformed bounds to the innermost clip rectangle, then colours the pixels in
 * it and marks that rectangle as dirty. Unsmoothed bitmaps in normal mode stay in 8-bit colours,
 * through ColorTable and over(); everything else becomes premultiplied floats in unpack(), is
 * combined by blend() and converted back by pack(). Clip rectangles form a stack, so each
 * pushClip() needs its own popClip().
 */
#include "openfl/display/PixelCanvas.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "openfl/renderer/Blend.h"

namespace openfl::display {

namespace {

using Mode = renderer::BlendMode;

// Colour with premultiplied alpha; each channel is 0..1.
struct Color {
  float r = 0, g = 0, b = 0, a = 0;
};

Color operator+(const Color& x, const Color& y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
Color operator*(const Color& x, float by) { return {x.r * by, x.g * by, x.b * by, x.a * by}; }

Color unpack(uint32_t argb) {
  // "part" converts a channel to 0..1 and premultiplies it in one step: 0x80FF0000 gives a = 0.502
  // and r = 255 * 0.502 / 255 = 0.502.
  const float a = static_cast<float>(argb >> 24) / 255, part = a / 255;
  return {static_cast<float>(argb >> 16 & 255) * part, static_cast<float>(argb >> 8 & 255) * part,
          static_cast<float>(argb & 255) * part, a};
}

uint32_t pack(const Color& color, bool transparent) {
  // Undoes the premultiplication and scales to 0..255 at once. With zero alpha there is no colour
  // to recover, so the channels become 0 instead of dividing by zero.
  const float scale = color.a > 0 ? 255 / color.a : 0;
  const auto byte = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.f, 255.f) + 0.5f); };
  const uint32_t alpha = transparent ? byte(color.a * 255) : 255;
  return alpha << 24 | byte(color.r * scale) << 16 | byte(color.g * scale) << 8 | byte(color.b * scale);
}

// Multipliers and offsets apply to straight colours, so the alpha is divided out first and the new
// alpha multiplied in afterwards. Offsets are in units of 0..255. A fully transparent colour stays
// transparent, even with a positive alpha offset.
Color transform(const Color& color, const RenderTransform& at) {
  if (color.a <= 0) return {};
  const auto part = [](double value, double by, double plus) {
    return static_cast<float>(std::clamp(value * by + plus / 255, 0.0, 1.0));
  };
  const float a = part(color.a, at.alpha, at.alphaOffset);
  return {part(color.r / color.a, at.red, at.redOffset) * a, part(color.g / color.a, at.green, at.greenOffset) * a,
          part(color.b / color.a, at.blue, at.blueOffset) * a, a};
}

// Blends two colours, with the same results as on the GPU (see renderer/Blend.cpp).
Color blend(Mode mode, const Color& s, const Color& d) {
  // Runs "mix" on premultiplied channels. The resulting alpha is the union of both: 0.5 and 0.5
  // give 0.75.
  const auto each = [&](auto mix) {
    const auto part = [&](float top, float under) { return std::clamp(mix(top, under), 0.f, 1.f); };
    return Color{part(s.r, d.r), part(s.g, d.g), part(s.b, d.b), s.a + d.a - s.a * d.a};
  };
  // For blend modes whose formula "mix" needs straight alpha. The formula applies only where both colours are present.
  const auto straight = [&](auto mix) {
    return each([&](float top, float under) {
      const float both = s.a > 0 && d.a > 0 ? mix(top / s.a, under / d.a) * s.a * d.a : 0;
      // Where only one of the colours is present, it shows unchanged; "both" is the share where
      // they overlap. The check for zero alpha above avoids a division by zero.
      return top * (1 - d.a) + under * (1 - s.a) + both;
    });
  };
  const auto hardlight = [](float top, float under) {
    return top < 0.5f ? 2 * top * under : 1 - 2 * (1 - top) * (1 - under);
  };
  switch (mode) {
    case Mode::add: return each([](float top, float under) { return top + under; });
    case Mode::subtract: return each([](float top, float under) { return under - top; });
    case Mode::screen: return each([](float top, float under) { return top + under * (1 - top); });
    case Mode::multiply: return each([&](float top, float under) { return top * under + under * (1 - s.a); });
    case Mode::darken: return straight([](float top, float under) { return std::min(top, under); });
    case Mode::lighten: return straight([](float top, float under) { return std::max(top, under); });
    case Mode::difference: return straight([](float top, float under) { return std::abs(top - under); });
    case Mode::hardlight: return straight(hardlight);
    // Overlay is hard light with the two colours swapped: the lower colour decides between
    // darkening and lightening.
    case Mode::overlay: return straight([&](float top, float under) { return hardlight(under, top); });
    case Mode::alpha: return d * s.a;
    case Mode::erase: return d * (1 - s.a);
    case Mode::invert: {
      // In premultiplied form, the inverse of a channel is d.a - under. The source's alpha sets
      // how far to go towards it, and its colour is ignored: with d.a = 1 and s.a = 1, 0.2 becomes
      // 0.8.
      const auto part = [&](float under) { return under * (1 - s.a) + (d.a - under) * s.a; };
      return {part(d.r), part(d.g), part(d.b), d.a};
    }
    default: return s + d * (1 - s.a);
  }
}

// Colour that one draw call adds to a pixel, before blending: the sum over the covered sample points, and the coverage
// mask, which has one bit for each sample point.
struct Dot {
  Color sum;
  uint16_t covered = 0;
};

// Source of the colours: a bitmap or a plain colour.
struct Source {
  const uint32_t* pixels = nullptr;  // null: plain colour
  int width = 0, height = 0;
  int left = 0, top = 0, right = 0, bottom = 0;  // the part that may be read, unless the bitmap repeats
  bool smooth = false, repeat = false;

  // The second modulo brings negative positions into range: with a width of 4, -1 gives (-1 + 4) %
  // 4 = 3. Without repetition, left < right must hold, as std::clamp needs ordered limits.
  int column(int x) const { return repeat ? (x % width + width) % width : std::clamp(x, left, right - 1); }
  const uint32_t* line(int y) const {
    y = repeat ? (y % height + height) % height : std::clamp(y, top, bottom - 1);
    return pixels + static_cast<size_t>(y) * width;
  }
  Color pixel(int x, int y) const { return unpack(line(y)[column(x)]); }
  Color at(double x, double y) const {
    // Keeps the conversions to int below within range, also for coordinates that are far outside
    // the bitmap.
    constexpr double most = 1e9;
    x = std::clamp(x, -most, most);
    y = std::clamp(y, -most, most);
    if (!smooth) return pixel(static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y)));
    // Pixel centres are at .5, so x = 2.25 lies between the centres of pixels 1 and 2: left = 1
    // and dx = 0.75, which takes 25% of pixel 1 and 75% of pixel 2. Since the colours are
    // premultiplied, transparent neighbours don't tint the result.
    const double left = std::floor(x - 0.5), top = std::floor(y - 0.5);
    const auto dx = static_cast<float>(x - 0.5 - left), dy = static_cast<float>(y - 0.5 - top);
    const int px = static_cast<int>(left), py = static_cast<int>(top);
    return (pixel(px, py) * (1 - dx) + pixel(px + 1, py) * dx) * (1 - dy) +
           (pixel(px, py + 1) * (1 - dx) + pixel(px + 1, py + 1) * dx) * dy;
  }
};

// Converts to an int in 0..most, dropping the fraction. NaN, which isn't equal to itself, becomes
// 0, and infinite values are limited before the cast, which would otherwise be undefined.
int whole(double value, int most) {
  return value == value ? static_cast<int>(std::clamp(value, 0.0, static_cast<double>(most))) : 0;
}

}  // namespace

// Here the values stay in 0..255, unlike in transform(): 200 with multiplier 0.5 and offset 10
// gives 110. Limiting to 255 comes before the cast, so that large results don't wrap around.
ColorTable::ColorTable(const RenderTransform& at) {
  const auto fill = [](uint8_t(&parts)[256], double by, double plus) {
    for (int i = 0; i < 256; ++i) {
      const double value = i * by + plus;
      parts[i] = value > 0 ? static_cast<uint8_t>(std::min(value, 255.0) + 0.5) : 0;
    }
  };
  fill(alpha_, at.alpha, at.alphaOffset);
  fill(red_, at.red, at.redOffset);
  fill(green_, at.green, at.greenOffset);
  fill(blue_, at.blue, at.blueOffset);
}

// Keeps a reference, so the target must outlive the canvas. The first clip is the whole target;
// later ones are cut to it, which keeps all drawing inside the pixel buffer.
PixelCanvas::PixelCanvas(BitmapData& target) : target_(target) {
  clips_.push_back({0, 0, target.width, target.height});
}

// Rounds outwards, so that partly touched pixels are included. If the box lies outside the current
// clip, the result has left >= right or top >= bottom, which callers must check before drawing.
PixelCanvas::Clip PixelCanvas::clipped(const Box& box) const {
  const Clip& outer = clips_.back();
  return {std::max(whole(std::floor(box.left), outer.right), outer.left),
          std::max(whole(std::floor(box.top), outer.bottom), outer.top), whole(std::ceil(box.right), outer.right),
          whole(std::ceil(box.bottom), outer.bottom)};
}

// Draws a pixel if its centre is inside the transformed bitmap, as the GPU does, so that adjacent tiles have no gap
// between them.
void PixelCanvas::drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width,
                             double height, bool smooth) {
  Source source;
  source.pixels = bitmap ? bitmap->pixels() : nullptr;
  uint32_t* const pixels = target_.pixels();
  // A zero determinant means that the matrix squeezes the bitmap to a line or point and has no
  // inverse, which is needed below. The negated comparison also rejects NaN sizes.
  if (!source.pixels || !pixels || !(width > 0 && height > 0) || at.a * at.d == at.b * at.c) return;
  source.width = bitmap->width;
  source.height = bitmap->height;
  source.left = whole(std::floor(x), bitmap->width);
  source.top = whole(std::floor(y), bitmap->height);
  source.right = whole(std::ceil(x + width), bitmap->width);
  source.bottom = whole(std::ceil(y + height), bitmap->height);
  // Without scaling, rotation or a fractional position, there is nothing to interpolate.
  source.smooth = smooth && !(at.a == 1 && at.b == 0 && at.c == 0 && at.d == 1 && at.tx == std::floor(at.tx) &&
                              at.ty == std::floor(at.ty));
  if (source.left >= source.right || source.top >= source.bottom) return;

  Box box;
  // x and y only choose the part of the bitmap to read; the transform places that part's top left
  // corner at its own origin.
  box.add(at, 0, 0, width, height);
  const Clip clip = clipped(box);
  if (clip.left >= clip.right || clip.top >= clip.bottom) return;
  const RenderTransform back = at.inverse();
  const auto mode = static_cast<Mode>(at.blend);
  const bool plain = !source.smooth && mode == Mode::normal;
  const ColorTable colors(at);
  const auto lay = [&](uint32_t color, uint32_t& below) {
    // Skips transparent source pixels before the colour table, so that an alpha offset can't make
    // them visible, as in transform().
    if (color >> 24) below = over(colors(color), below);
  };
  // Fast path for the usual case, a bitmap that isn't rotated: all rows read the same source columns.
  std::vector<int> columns;
  // The list is filled only if the fast path applies, so an empty list selects the general loop
  // below. -1 marks target columns outside the bitmap. Example: at double size without offset, px
  // = 3 gives u = 3.5 / 2 = 1.75, which is source column 1.
  for (int px = clip.left; plain && back.b == 0 && back.c == 0 && px < clip.right; ++px) {
    const double u = back.x(px + 0.5, 0);
    columns.push_back(u >= 0 && u < width ? source.column(static_cast<int>(x + u)) : -1);
  }
  for (int py = clip.top; py < clip.bottom; ++py) {
    uint32_t* const row = pixels + static_cast<size_t>(py) * target_.width + clip.left;
    if (!columns.empty()) {
      const double v = back.y(0, py + 0.5);
      if (!(v >= 0 && v < height)) continue;
      const uint32_t* const from = source.line(static_cast<int>(y + v));
      for (size_t i = 0; i < columns.size(); ++i)
        if (columns[i] >= 0) lay(from[columns[i]], row[i]);
      continue;
    }
    for (int px = clip.left; px < clip.right; ++px) {
      const double u = back.x(px + 0.5, py + 0.5), v = back.y(px + 0.5, py + 0.5);
      if (!(u >= 0 && v >= 0 && u < width && v < height)) continue;
      uint32_t& below = row[px - clip.left];
      if (plain) {
        lay(source.line(static_cast<int>(y + v))[source.column(static_cast<int>(x + u))], below);
      } else {
        const Color color = transform(source.at(x + u, y + v), at);
        below = pack(blend(mode, color, unpack(below)), target_.transparent);
      }
    }
  }
  target_.markDirty(clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top);
}

// Antialiasing by multisampling, with 4 x 4 sample points per pixel. Each point counts only for the first triangle that
// covers it, so neither gaps nor overlaps between triangles are visible.
void PixelCanvas::drawTriangles(const RenderTransform& at, std::span<const Vertex> corners,
                                std::span<const int> indices, uint32_t color, BitmapData* bitmap, bool smooth,
                                bool repeat) {
  constexpr int grid = 4;
  Source source;
  if (bitmap) {
    source.pixels = bitmap->pixels();
    if (!source.pixels) return;
    source.width = source.right = bitmap->width;
    source.height = source.bottom = bitmap->height;
    source.smooth = smooth;
    source.repeat = repeat;
  }
  uint32_t* const pixels = target_.pixels();
  Box box;
  for (const Vertex& corner : corners) box.add(at, corner.x, corner.y, 0, 0);
  const auto [left, top, right, bottom] = clipped(box);
  if (!pixels || left >= right || top >= bottom) return;
  const int width = right - left;
  // One entry for each visible pixel, shared by all triangles of the call. Blending waits until
  // all are collected, so a translucent shape doesn't get darker where its triangles overlap.
  std::vector<Dot> dots(static_cast<size_t>(width) * (bottom - top));
  RenderTransform tinted = at;
  tinted.red *= (color >> 16 & 255) / 255.0;
  tinted.green *= (color >> 8 & 255) / 255.0;
  tinted.blue *= (color & 255) / 255.0;
  tinted.alpha *= (color >> 24) / 255.0;
  // A plain colour is white with the tint applied; bitmaps use the same tint for each colour they
  // read.
  const Color plain = transform({1, 1, 1, 1}, tinted);

  // An incomplete group of indices at the end is ignored, and triangles with an invalid index or a
  // corner that isn't finite are skipped.
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    struct {
      double x, y, u, v;
    } p[3];
    bool inside = true;
    for (int k = 0; k < 3; ++k) {
      const int index = indices[i + k];
      inside = inside && index >= 0 && static_cast<size_t>(index) < corners.size();
      if (!inside) break;
      const Vertex& corner = corners[index];
      p[k] = {at.x(corner.x, corner.y), at.y(corner.x, corner.y), corner.u * double(source.width),
              corner.v * double(source.height)};
      inside = std::isfinite(p[k].x) && std::isfinite(p[k].y);
    }
    if (!inside) continue;
    // Sorted from top to bottom, so that adjacent triangles calculate exactly the same points on their common edge.
    std::sort(p, p + 3, [](auto& one, auto& two) { return one.y != two.y ? one.y < two.y : one.x < two.x; });
    // Twice the signed area. Triangles without area cover nothing and would cause a division by
    // zero in slope().
    const double area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
    if (area == 0) continue;
    // Change of a value, given as a, b and c at the three corners, for one pixel to the right or
    // down. With corners (0,0), (4,0), (0,4) and u = 0, 8, 0, the area is 16 and ux = 8 * 4 / 16 =
    // 2.
    const auto slope = [&](double a, double b, double c, bool across) {
      return across ? ((b - a) * (p[2].y - p[0].y) - (c - a) * (p[1].y - p[0].y)) / area
                    : ((c - a) * (p[1].x - p[0].x) - (b - a) * (p[2].x - p[0].x)) / area;
    };
    const double ux = slope(p[0].u, p[1].u, p[2].u, true), uy = slope(p[0].u, p[1].u, p[2].u, false);
    const double vx = slope(p[0].v, p[1].v, p[2].v, true), vy = slope(p[0].v, p[1].v, p[2].v, false);
    const auto edge = [](const auto& from, const auto& to, double y) {
      return from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
    };

    const int first = std::max(whole(std::floor(p[0].y), bottom), top), last = whole(std::ceil(p[2].y), bottom);
    for (int y = first; y < last; ++y) {
      for (int row = 0; row < grid; ++row) {
        const double line = y + (row + 0.5) / grid;
        // Includes the top but not the bottom, so a line on a border shared by two triangles
        // counts for one of them. It also means that edge() below isn't called for a horizontal
        // edge, where it would divide by zero.
        if (line < p[0].y || line >= p[2].y) continue;
        const double one = edge(p[0], p[2], line);
        const double two = line < p[1].y ? edge(p[0], p[1], line) : edge(p[1], p[2], line);
        // The triangle covers the sample points from "begin" up to, but not including, "end", counted from "left".
        const auto point = [&](double x) { return whole(std::ceil((x - left) * grid - 0.5), width * grid); };
        const int begin = point(std::min(one, two)), end = point(std::max(one, two));
        for (int x = begin / grid; x * grid < end; ++x) {
          const int from = std::max(begin - x * grid, 0), to = std::min(end - x * grid, grid);
          // Four bits for each sample row. With begin = 5 and end = 7, pixel 1 gets from = 1 and
          // to = 3, so the bits are 0b110, moved up by 4 * row.
          const int bits = ((1 << to) - (1 << from)) << row * grid;
          Dot& dot = dots[static_cast<size_t>(y - top) * width + x];
          const int fresh = bits & ~dot.covered;
          if (!fresh) continue;
          dot.covered |= static_cast<uint16_t>(fresh);
          const auto count = static_cast<float>(std::popcount(static_cast<unsigned>(fresh)));
          if (!source.pixels) {
            dot.sum = dot.sum + plain * count;
            continue;
          }
          // The bitmap is read at the pixel's centre, not at each sample point. At the triangle's
          // border, the centre can be outside, where Source::at() limits or repeats the position.
          const double px = left + x + 0.5 - p[0].x, py = y + 0.5 - p[0].y;
          const Color found = source.at(p[0].u + px * ux + py * uy, p[0].v + px * vx + py * vy);
          dot.sum = dot.sum + transform(found, tinted) * count;
        }
      }
    }
  }

  const auto mode = static_cast<Mode>(at.blend);
  const float share = 1.f / static_cast<float>(grid * grid);
  for (int y = top; y < bottom; ++y) {
    uint32_t* const row = pixels + static_cast<size_t>(y) * target_.width;
    const Dot* dot = &dots[static_cast<size_t>(y - top) * width];
    for (int x = left; x < right; ++x, ++dot) {
      // Dividing by all 16 points turns coverage into alpha: an opaque colour on 8 points gets
      // alpha 0.5. Pixels without coverage stay as they are in every blend mode.
      if (dot->covered) row[x] = pack(blend(mode, dot->sum * share, unpack(row[x])), target_.transparent);
    }
  }
  target_.markDirty(left, top, width, bottom - top);
}

// An empty intersection is pushed as well, so that the matching popClip() removes the right entry;
// until then, nothing is drawn.
void PixelCanvas::pushClip(const RenderTransform& at, double x, double y, double width, double height) {
  Box box;
  box.add(at, x, y, width, height);
  // Rounded to whole pixels, so that clipping gives the same result as on the GPU (Renderer::pushScissor).
  clips_.push_back(clipped({std::round(box.left), std::round(box.top), std::round(box.right), std::round(box.bottom)}));
}

void PixelCanvas::popClip() {
  // The clip for the whole target stays, because clipped() needs at least one entry.
  if (clips_.size() > 1) clips_.pop_back();
}

}  // namespace openfl::display
