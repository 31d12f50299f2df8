/*
 * Lays out text in lines and paints them, with an optional border, into a bitmap that the sprite
 * then shows as its frame. Changing a property only marks the text as stale; drawing it or reading
 * its size or pixels calls updateText(), which does the pending work once. That runs layOut() and
 * wrap() to fill lines_, letters() to copy the characters, and then draws tinted copies of the
 * result for the border and the text. The getters for lines and sizes read lines_, so they update
 * it first, too.
 */
#include "flixel/text/FlxBitmapText.h"

#include <cmath>

#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Point.h"
#include "openfl/geom/Rectangle.h"

namespace flixel::text {

using openfl::display::BitmapData;
using util::FlxColor;

void FlxBitmapText::construct(double x, double y, const String& newText, const Ref<FlxBitmapFont>& newFont) {
  FlxSprite::construct(x, y);
  shadowOffset = FlxPoint::get(1, 1);
  alignment = FlxTextAlign::LEFT;
  font = newFont;
  text = newText;
  moves = false;
}

void FlxBitmapText::destroy() {
  stale_ = false;
  lines_.clear();
  releasePoint(shadowOffset);
  // Written directly, because set_font() would replace null by the default font. Without a font,
  // updateText() does nothing.
  font.value = nullptr;
  FlxSprite::destroy();
}

String FlxBitmapText::set_text(const String& value) {
  if (text.value != value) changed();
  return text.value = value ? value : ""_s;
}

Ref<graphics::frames::FlxBitmapFont> FlxBitmapText::set_font(const Ref<FlxBitmapFont>& value) {
  changed();
  return font.value = value ? value : FlxBitmapFont::getDefaultFont();
}

String FlxBitmapText::set_alignment(const String& value) {
  if (alignment.value != value) changed();
  return alignment.value = value;
}

void FlxBitmapText::setBorderStyle(FlxTextBorderStyle style, int newColor, double size, double quality) {
  borderStyle = style;
  borderColor = newColor;
  borderSize = size;
  borderQuality = quality;
}

// ---- Line layout

static std::vector<int> codesOf(const String& text) {
  std::vector<int> codes;
  // Joins a high and a low surrogate into one code point: 0xd83d 0xde00 becomes 0x1f600. A
  // surrogate without its partner stays as it is.
  for (char16_t unit : text.utf16())
    if ((unit & 0xfc00) == 0xdc00 && !codes.empty() && (codes.back() & ~0x3ff) == 0xd800)
      codes.back() = 0x10000 + ((codes.back() & 0x3ff) << 10 | (unit & 0x3ff));
    else
      codes.push_back(unit);
  return codes;
}

int FlxBitmapText::advance(const Line& line, size_t at) const {
  FlxBitmapFont& letters = *font.value;
  // A character that the font lacks has no width of its own, except for a space, but letter
  // spacing still applies to it.
  const int code = line[at], own = letters.charExists(code) ? letters.getCharAdvance(code)
                                   : code == ' '            ? letters.spaceWidth
                                                            : 0;
  return own + (at > 0 ? letterSpacing + letters.getKerning(line[at - 1], code) : 0);
}

int FlxBitmapText::widthOf(const Line& line) const {
  int64_t total = 0;
  for (size_t i = 0; i < line.size(); ++i) total += advance(line, i);
  // The sum has 64 bits and is limited at the end, so that callers can add the padding without
  // overflowing an int.
  return static_cast<int>(std::clamp<int64_t>(total, -kMaxLength, kMaxLength));
}

// Measures the string as a single line: unlike layOut(), it neither changes the case nor expands
// tabs.
int FlxBitmapText::getStringWidth(const String& string) { return widthOf(codesOf(string)); }

void FlxBitmapText::layOut() {
  lines_.clear();
  Line line;
  for (int code : codesOf(autoUpperCase ? text->toUpperCase() : text.value)) {
    if (code == '\n') {
      // An empty paragraph still adds an empty line, so blank lines keep their height. "\r" is
      // dropped below, so "\r\n" counts as one break.
      wrap(std::exchange(line, {}));
      if (!multiLine) return;
    } else if (code == '\t') {
      line.insert(line.end(), std::clamp<int>(numSpacesInTab, 0, 64), ' ');
    } else if (code != '\r') {
      line.push_back(code);
    }
  }
  wrap(line);
}

void FlxBitmapText::wrap(Line rest) {
  const int limit = fieldWidth - 2 * padding;
  while (!autoSize && wordWrap && multiLine && limit > 0) {
    int64_t total = 0;
    // Example with wrapByWord: if 5 characters of "one two" fit, "fits" is 5 and "space" is 3. The
    // line takes "one", the space is dropped, and "two" is left for the next round.
    size_t fits = 0, space = 0;
    while (fits < rest.size() && (total += advance(rest, fits)) <= limit) {
      if (rest[fits] == ' ') space = fits;
      ++fits;
    }
    if (fits == rest.size()) break;
    // A space right after the last character that fits also ends the line. Each line takes at least one character, or
    // the loop would never end.
    if (rest[fits] == ' ') space = fits;
    const size_t end = wrapByWord && space > 0 ? space : std::max<size_t>(fits, 1);
    lines_.emplace_back(rest.begin(), rest.begin() + end);
    rest.erase(rest.begin(), rest.begin() + end + (end < rest.size() && rest[end] == ' '));
    // The line took the last character, or only a space was left and has been dropped. Adding the
    // empty rest would show an extra blank line.
    if (rest.empty()) return;
  }
  lines_.push_back(std::move(rest));
}

// ---- Drawing

Ref<BitmapData> FlxBitmapText::letters(int wide, int high, int left, int top) {
  auto picture = make<BitmapData>(wide, high, true, 0);
  Ref<BitmapData> sheet = font->parent ? font->parent->bitmap.value : nullptr;
  auto part = make<openfl::geom::Rectangle>();
  auto place = make<openfl::geom::Point>();
  int64_t y = top;
  for (const Line& line : lines_) {
    const int spare = wide - 2 * left - widthOf(line);
    int64_t x = left + (alignment == FlxTextAlign::CENTER ? spare / 2 : alignment == FlxTextAlign::RIGHT ? spare : 0);
    for (size_t i = 0; i < line.size() && sheet; ++i) {
      const int own = advance(line, i);
      Ref<FlxFrame> letter = font->getCharFrame(line[i]);
      // Letter spacing and kerning before this character: "own" includes them, so the character is drawn after them.
      const int gap = i > 0 ? own - advance({line[i]}, 0) : 0;
      if (letter && letter->type != graphics::frames::FlxFrameType::EMPTY) {
        const FlxRect& from = *letter->frame;
        part->setTo(from.x, from.y, from.width, from.height);
        place->setTo(static_cast<double>(x + gap) + letter->offset->x, static_cast<double>(y) + letter->offset->y);
        // Blends instead of replacing, so that characters that overlap don't erase each other.
        picture->copyPixels(sheet, part, place, nullptr, nullptr, true);
      }
      x += own;
    }
    y += font->lineHeight + lineSpacing;
  }
  return picture;
}

void FlxBitmapText::updateText() {
  if (!stale_ || !font) return;
  // Cleared before the work starts, because get_textWidth() and get_textHeight() call updateText()
  // again and would recurse without end.
  stale_ = false;
  layOut();
  constexpr int limit = 4096;
  const bool bordered = borderStyle != FlxTextBorderStyle::NONE && FlxColor(borderColor).alpha() > 0 && borderSize > 0;
  const double reach =
      borderStyle == FlxTextBorderStyle::SHADOW ? std::max(std::fabs(shadowOffset->x), std::fabs(shadowOffset->y)) : 1;
  // Room for the farthest border copy on each side: a shadow of size 2 with an offset of (1, 3)
  // needs 6 pixels.
  const int room = bordered ? static_cast<int>(std::clamp(std::ceil(borderSize * reach), 0.0, 256.0)) : 0;
  const int wide = std::clamp(autoSize ? get_textWidth() + 2 * padding : fieldWidth.value, 1, limit);
  const int high = std::clamp(get_textHeight() + 2 * padding, 1, limit);
  Ref<BitmapData> plain = letters(wide + 2 * room, high + 2 * room, padding + room, padding + room);
  auto picture = make<BitmapData>(plain->width, plain->height, true, background ? backgroundColor.value : 0);
  auto copy = [&](double dx, double dy, FlxColor tint) {
    picture->draw(
        plain.get(), make<openfl::geom::Matrix>(1, 0, 0, 1, dx, dy),
        make<openfl::geom::ColorTransform>(tint.redFloat(), tint.greenFloat(), tint.blueFloat(), tint.alphaFloat()));
  };
  const int steps = bordered ? static_cast<int>(std::clamp(borderSize * borderQuality, 1.0, 256.0)) : 0;
  for (int i = 1; i <= steps; ++i) {
    // Spreads the passes evenly up to borderSize: size 4 with quality 0.5 makes 2 passes, at
    // distances 2 and 4.
    const double d = borderSize * i / steps;
    if (borderStyle == FlxTextBorderStyle::SHADOW) {
      copy(shadowOffset->x * d, shadowOffset->y * d, borderColor.value);
      continue;
    }
    // OUTLINE copies the text in eight directions, OUTLINE_FAST just towards the four corners.
    for (int dy = -1; dy <= 1; ++dy)
      for (int dx = -1; dx <= 1; ++dx)
        if ((dx && dy) || (borderStyle == FlxTextBorderStyle::OUTLINE && (dx || dy)))
          copy(dx * d, dy * d, borderColor.value);
  }
  // Drawn last, to cover the border. White multiplies by 1 and so keeps the font's own colors.
  copy(0, 0, useTextColor ? textColor.value : FlxColor::WHITE);

  Ref<graphics::frames::FlxImageFrame> whole =
      FlxGraphic::fromBitmapData(picture, false, "text", false)->get_imageFrame();
  whole->frame->sourceSize->set(wide, high);  // the size doesn't include the border
  // Shifts the picture back by the border, so that the text itself stays at the sprite's position.
  whole->frame->offset->set(-room, -room);
  frames = whole;
}

void FlxBitmapText::draw() {
  updateText();
  FlxSprite::draw();
}

void FlxBitmapText::updateHitbox() {
  updateText();
  FlxSprite::updateHitbox();
}

Ref<BitmapData> FlxBitmapText::get_pixels() {
  updateText();
  return FlxSprite::get_pixels();
}

double FlxBitmapText::get_width() {
  updateText();
  return width.value;
}

double FlxBitmapText::get_height() {
  updateText();
  return height.value;
}

int FlxBitmapText::get_numLines() {
  updateText();
  return static_cast<int>(lines_.size());
}

int FlxBitmapText::getLineWidth(int lineIndex) {
  return lineIndex >= 0 && lineIndex < get_numLines() ? widthOf(lines_[lineIndex]) : 0;
}

int FlxBitmapText::get_textWidth() {
  updateText();
  int widest = 0;
  for (const Line& line : lines_) widest = std::max(widest, widthOf(line));
  return widest;
}

int FlxBitmapText::get_textHeight() {
  const int64_t count = get_numLines();
  // Spacing lies only between lines: 3 lines of 10 pixels with a spacing of 2 are 34 high. A
  // strongly negative spacing ends at 0.
  return static_cast<int>(std::clamp<int64_t>(count * font->lineHeight + (count - 1) * lineSpacing, 0, kMaxLength));
}

}  // namespace flixel::text
