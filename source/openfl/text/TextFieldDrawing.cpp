// Drawing of text fields. The characters are cached as one bitmap; selection and caret are drawn separately.
#include <algorithm>
#include <cmath>
#include <memory>

#include "lime/system/System.h"
#include "openfl/display/BitmapData.h"
#include "openfl/text/TextField.h"

namespace openfl::text {

namespace {

// Alpha is in the top byte; 0x80 lets the background show through the highlight.
constexpr uint32_t kSelection = 0x804A90D9;
constexpr int kBlink = 530;  // milliseconds for which the caret is shown, then hidden

// Draws a rectangle, given in the field's coordinates, as two triangles that share a diagonal. The
// colour needs its alpha in the top byte, so callers add 0xFF000000 to plain RGB values.
void fill(display::Canvas& canvas, const display::RenderTransform& at, double x, double y, double width, double height,
          uint32_t color) {
  const float left = static_cast<float>(x), top = static_cast<float>(y);
  const float right = static_cast<float>(x + width), bottom = static_cast<float>(y + height);
  const display::Vertex corners[] = {
      {left, top, 0, 0}, {right, top, 0, 0}, {right, bottom, 0, 0}, {left, bottom, 0, 0}};
  constexpr int indices[] = {0, 1, 2, 0, 2, 3};
  canvas.drawTriangles(at, corners, indices, color);
}

// Bitmap in memory, with straight alpha.
struct Pixels {
  uint32_t* data;
  int width, height;

  // Draws one pixel over what is already there. The top byte of "color" must be 0, because the
  // alpha is put there. Pixels outside the bitmap are dropped, so glyphs may stick out of it.
  void blend(int x, int y, uint32_t color, unsigned coverage) {
    if (coverage == 0 || x < 0 || y < 0 || x >= width || y >= height) return;
    uint32_t& below = data[static_cast<size_t>(y) * width + x];
    const unsigned under = below >> 24;
    if (under == 0) {
      below = coverage << 24 | color;
      return;
    }
    // Blends the colours, because glyphs may overlap (kerning, slanted letters).
    const unsigned rest = under * (255 - coverage) / 255, alpha = coverage + rest;
    // Example: coverage 128 on an opaque pixel gives rest 127 and alpha 255, so a channel of 200
    // over 100 becomes (200 * 128 + 100 * 127) / 255 = 150. Alpha can't be 0 here, as coverage
    // isn't.
    uint32_t mixed = alpha << 24;
    for (const int shift : {0, 8, 16})
      mixed |= ((color >> shift & 255) * coverage + (below >> shift & 255) * rest) / alpha << shift;
    below = mixed;
  }
  void fill(int x, int y, int w, int h, uint32_t color) {
    for (int row = y; row < y + h; ++row)
      for (int column = x; column < x + w; ++column) blend(column, row, color, 255);
  }
  // The glyph's left and top are offsets from the pen position on the baseline. The coverage
  // pointer also advances for pixels that blend() drops, which keeps it in step with row and
  // column.
  void draw(const Strike::Glyph& glyph, int x, int baseline, uint32_t color) {
    const uint8_t* coverage = glyph.coverage.data();
    for (int row = 0; row < glyph.height; ++row)
      for (int column = 0; column < glyph.width; ++column)
        blend(x + glyph.left + column, baseline - glyph.top + row, color, *coverage++);
  }
};

// Scale at which the glyphs are rasterized, so that they aren't stretched on an enlarged stage. On the screen, the
// scale changes in steps: otherwise, a zoom would rasterize the glyphs again in every frame. For text that is drawn
// once, to a bitmap, the scale is exact.
double scaleFor(const display::RenderTransform& at, bool exactly) {
  if (exactly && at.a == at.d && at.b == 0 && at.c == 0 && at.a >= 0.25 && at.a <= 4) return at.a;
  // Takes the longer of the two transformed axes, so that glyphs aren't enlarged in either
  // direction until the limit of 4 is reached.
  const double scale = std::max(std::hypot(at.a, at.b), std::hypot(at.c, at.d));
  // Rounds up to the next half: 1.3 gives 1.5. Up to 1.01, text is rasterized at its normal size.
  return scale > 1.01 ? std::min(std::ceil(scale * 2) / 2, 4.0) : 1;
}

}  // namespace

// Computes the layout first, since the drawing methods below read layout_ directly. The order of
// drawing matters: the selection lies over the background but under the characters, and the caret
// is on top.
void TextField::render(display::Canvas& canvas, const display::RenderTransform& given) {
  layout();
  display::RenderTransform at = given;
  if (at.a == 1 && at.b == 0 && at.c == 0 && at.d == 1) {  // rounds the position: text between pixels is blurred
    at.tx = std::round(at.tx);
    at.ty = std::round(at.ty);
  }
  if (background.value)
    fill(canvas, at, 0, 0, width_, height_, 0xFF000000 | static_cast<uint32_t>(backgroundColor.value));
  if (border.value) {
    const uint32_t color = 0xFF000000 | static_cast<uint32_t>(borderColor.value);
    fill(canvas, at, 0, 0, width_, 1, color);
    fill(canvas, at, 0, height_ - 1, width_, 1, color);
    fill(canvas, at, 0, 1, 1, height_ - 2, color);
    fill(canvas, at, width_ - 1, 1, 1, height_ - 2, color);
  }
  if (focused_ && anchor_ != caret_) drawSelection(canvas, at);
  const double scale = scaleFor(at, canvas.isKept());
  // The cached bitmap fits one scale only, so a new scale needs a new painting even if the text is
  // the same.
  if (!painted_ || scale != bitmapScale_) paint(scale);
  if (bitmap_) {
    // The bitmap is "scale" times as large as the field, and 1 / scale undoes that. If "still" is
    // true, each of its pixels is as large as one pixel of the canvas.
    const bool still = at.a == scale && at.b == 0 && at.c == 0 && at.d == scale;
    canvas.drawBitmap(at.at(1 / scale, 0, 0, 1 / scale, 0, 0), bitmap_, 0, 0, bitmapWidth_, bitmapHeight_, !still);
  }
  if (focused_ && takesText()) drawCaret(canvas, at);
}

void TextField::drawSelection(display::Canvas& canvas, const display::RenderTransform& at) {
  const int begin = get_selectionBeginIndex(), end = get_selectionEndIndex();
  const int bottom = get_bottomScrollV();
  for (int i = scrollV.value - 1; i < bottom; ++i) {
    const TextLayout::Line& line = layout_.lines()[i];
    // "last" is inclusive: for a line from 5 to 10 and a selection from 7 to 20, characters 7 to 9
    // are marked. A line outside the selection gives first > last.
    const int first = std::max(begin, line.begin), last = std::min(end, line.end) - 1;
    if (first > last) continue;
    const double left = std::max(0.0, kGutter + line.x + layout_.x(first) - scrollH.value);
    const double right = std::min(width_, kGutter + line.x + layout_.x(last) + layout_.advance(last) - scrollH.value);
    if (right > left) fill(canvas, at, left, lineTop(i), right - left, line.ascent + line.descent, kSelection);
  }
}

void TextField::drawCaret(display::Canvas& canvas, const display::RenderTransform& at) {
  // Counted from the last caret movement: shown from 0 to 529 ms, hidden from 530 to 1059, and so
  // on. A caret that has just moved is therefore visible.
  if ((lime::system::System::getTimer() - caretShown_) / kBlink % 2 != 0) return;
  const size_t line = layout_.lineOf(caret_);
  const TextLayout::Line& on = layout_.lines()[line];
  const double x = caretX(line), y = lineTop(line);
  if (x < 0 || x > width_ || y < 0 || y >= height_) return;
  // The caret has the colour of the character before it, or of the first one at the start of the
  // text.
  const TextFormat& format = *layout_.spans()[layout_.spanOf(std::max(0, caret_ - 1))].format;
  fill(canvas, at, x, y, 1, on.ascent + on.descent, 0xFF000000 | static_cast<uint32_t>(format.color.value_or(0)));
}

void TextField::paint(double scale) {
  // Set before the early returns, so that an empty field isn't painted again in every frame.
  painted_ = true;
  bitmapScale_ = scale;
  bitmapWidth_ = static_cast<int>(std::min(std::ceil(width_ * scale), 8192.0));
  bitmapHeight_ = static_cast<int>(std::min(std::ceil(height_ * scale), 8192.0));
  if (text_.empty() || bitmapWidth_ <= 0 || bitmapHeight_ <= 0) {
    bitmap_ = nullptr;
    return;
  }
  // Slightly wider than needed: counters change their width all the time, and would need a new texture each time.
  if (!bitmap_ || bitmap_->width < bitmapWidth_ || bitmap_->height < bitmapHeight_ ||
      bitmap_->width > bitmapWidth_ * 2 + 64 || bitmap_->height > bitmapHeight_ * 2 + 64) {
    // A width of 100 gives a bitmap of 112. One that is 300 wide is kept until the needed width
    // falls below 118, because 118 * 2 + 64 is 300.
    bitmap_ = make<display::BitmapData>(bitmapWidth_ + bitmapWidth_ / 8, bitmapHeight_, true, 0);
  }
  uint32_t* pixels = bitmap_->pixels();
  if (!pixels) return;
  // Clears the whole bitmap, as it may hold the previous text and blend() mixes with whatever it
  // finds.
  std::fill_n(pixels, static_cast<size_t>(bitmap_->width) * bitmap_->height, 0);
  paintCharacters(pixels, bitmap_->width, bitmap_->height, scale);
  bitmap_->markDirty();
}

void TextField::paintCharacters(uint32_t* data, int width, int height, double scale) {
  Pixels pixels{data, width, height};
  const std::u16string text = shownText();
  const auto& spans = layout_.spans();
  // One strike for each span, with the same index. For other scales only the glyphs are rasterized
  // anew; positions still come from the layout, so line breaks don't depend on the zoom.
  std::vector<std::shared_ptr<Strike>> strikes;
  for (const TextLayout::Span& span : spans) {
    const TextFormat& format = *span.format;
    strikes.push_back(scale == 1
                          ? span.strike
                          : Strike::of(format.font, static_cast<int>(std::lround(format.size.value_or(12) * scale)),
                                       format.bold.value_or(false), format.italic.value_or(false)));
  }
  const auto pixel = [&](double position) { return static_cast<int>(std::lround(position * scale)); };
  const auto colorOf = [&](size_t span) {
    return static_cast<uint32_t>(spans[span].format->color.value_or(0)) & 0xFFFFFF;
  };
  const auto& lines = layout_.lines();
  auto bullet = layout_.bullets().begin();
  for (size_t i = 0; i < lines.size(); ++i) {
    const TextLayout::Line& line = lines[i];
    const double top = lineTop(i), left = kGutter + line.x - scrollH.value;
    if (top >= height_) break;
    size_t span = layout_.spanOf(line.begin);
    const int baseline = pixel(top + line.ascent);
    // Bullets are matched in line order. This comes before the check for scrolled lines because
    // the iterator must also pass their bullets; otherwise no later bullet would be found.
    if (bullet != layout_.bullets().end() && bullet->line == i) {
      if (top >= kGutter)
        pixels.draw(strikes[span]->draw(U'\u2022'), pixel(kGutter + bullet->x - scrollH.value), baseline,
                    colorOf(span));
      ++bullet;
    }
    if (top < kGutter) continue;  // the line is scrolled out of view
    // Advances by whole characters: a surrogate pair takes two units but is drawn once.
    for (int at = line.begin, units; at < line.end; at += units) {
      const char32_t character = characterAt(text, at, &units);
      while (span + 1 < spans.size() && spans[span + 1].begin <= at) ++span;
      const int x = pixel(left + layout_.x(at));
      pixels.draw(strikes[span]->draw(character), x, baseline, colorOf(span));
      if (spans[span].format->underline.value_or(false))
        pixels.fill(x, baseline + strikes[span]->underlineTop(), pixel(left + layout_.x(at) + layout_.advance(at)) - x,
                    strikes[span]->underlineHeight(), colorOf(span));
    }
  }
}

}  // namespace openfl::text
