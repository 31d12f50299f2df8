#include "openfl/text/TextLayout.h"

#include <algorithm>
#include <cmath>

namespace openfl::text {

char32_t characterAt(const std::u16string& text, size_t index, int* units) {
  const char16_t first = text[index];
  const bool pair = (first & 0xFC00) == 0xD800 && index + 1 < text.size() && (text[index + 1] & 0xFC00) == 0xDC00;
  if (units) *units = pair ? 2 : 1;
  return pair ? 0x10000 + ((first & 0x3FF) << 10) + (text[index + 1] & 0x3FF) : first;
}

namespace {

bool isBreak(char32_t character) { return character == '\n' || character == '\r'; }

// Whether a line may be wrapped after this character. CJK text, mostly written without spaces, is wrapped anywhere.
bool mayWrapAfter(char32_t character) {
  return character == ' ' || character == '\t' || character == '-' || (character >= 0x2E80 && character < 0xFB00);
}

// Left edge of a line. The format of a paragraph's first character applies to all of its lines.
double leftOf(const TextFormat& format, bool firstLine) {
  return format.leftMargin.value_or(0) + format.blockIndent.value_or(0) + (firstLine ? format.indent.value_or(0) : 0);
}

double bulletWidth(const TextLayout::Span& span) {
  return span.format->bullet.value_or(false) ? span.strike->advance(U'\u2022') + span.strike->advance(' ') : 0;
}

double nextTab(const TextFormat& format, double x, double usual) {
  if (format.tabStops)
    for (const int stop : format.tabStops)
      if (stop > x) return stop;
  return (std::floor(x / usual) + 1) * usual;
}

}  // namespace

size_t TextLayout::spanOf(int index) const {
  const auto after =
      std::upper_bound(spans_.begin(), spans_.end(), index, [](int at, const Span& span) { return at < span.begin; });
  return after == spans_.begin() ? 0 : static_cast<size_t>(after - spans_.begin()) - 1;
}

size_t TextLayout::lineOf(int index) const {
  const auto after =
      std::upper_bound(lines_.begin(), lines_.end(), index, [](int at, const Line& line) { return at < line.begin; });
  return after == lines_.begin() ? 0 : static_cast<size_t>(after - lines_.begin()) - 1;
}

void TextLayout::arrange(const std::u16string& text, const std::vector<TextSpan>& formats, double wrapWidth,
                         double fieldWidth) {
  spans_.clear();
  for (const TextSpan& span : formats) {
    const TextFormat& format = *span.format;
    spans_.push_back(
        {span.begin,
         Strike::of(format.font, format.size.value_or(12), format.bold.value_or(false), format.italic.value_or(false)),
         span.format});
  }
  x_.assign(text.size(), 0);
  advance_.assign(text.size(), 0);
  breakLines(text, wrapWidth);
  align(text, fieldWidth);
}

void TextLayout::breakLines(const std::u16string& text, double wrapWidth) {
  lines_.clear();
  bullets_.clear();
  const int length = static_cast<int>(text.size());
  size_t span = 0, paragraph = 0;  // spans of the current character and of the paragraph's first character
  bool firstLine = true;
  int at = 0;
  do {
    Line line;
    line.begin = at;
    if (firstLine) paragraph = spanOf(at);
    const Span& outer = spans_[paragraph];
    const double bullet = bulletWidth(outer);
    line.x = leftOf(*outer.format, firstLine) + bullet;
    if (bullet > 0 && firstLine) bullets_.push_back({lines_.size(), 0});
    const double room = wrapWidth > 0 ? std::max(1.0, wrapWidth - line.x - outer.format->rightMargin.value_or(0)) : 1e9;

    double x = 0;
    int word = -1;  // end of the last word that fits
    char32_t before = 0;
    bool broken = false;
    span = spanOf(at);
    while (at < length) {
      int units;
      const char32_t character = characterAt(text, at, &units);
      if (isBreak(character)) {
        broken = true;
        break;
      }
      while (span + 1 < spans_.size() && spans_[span + 1].begin <= at) {
        ++span;
        before = 0;
      }
      const Span& style = spans_[span];
      if (before && style.format->kerning.value_or(true)) x += style.strike->kerning(before, character);
      double advance = style.strike->advance(character);
      if (character == '\t') advance = nextTab(*style.format, x, style.strike->advance(' ') * 4 + 1) - x;
      advance = std::max(0.0, advance + style.format->letterSpacing.value_or(0));
      // Wraps the line, but not at a space: spaces at the end of a line may exceed the width.
      if (x + advance > room && at > line.begin && character != ' ') {
        if (word > line.begin) at = word;
        break;
      }
      x_[at] = static_cast<float>(x);
      advance_[at] = static_cast<float>(advance);
      x += advance;
      if (units == 2) x_[at + 1] = static_cast<float>(x);
      before = character;
      at += units;
      if (mayWrapAfter(character)) word = at;
    }
    line.end = at;
    if (broken) at += text[at] == '\r' && at + 1 < length && text[at + 1] == '\n' ? 2 : 1;
    line.next = at;
    firstLine = broken;
    measure(text, line);
    lines_.push_back(line);
    // A line break at the end of the text begins another, empty line.
    if (at >= length && !broken) break;
  } while (true);
}

void TextLayout::measure(const std::u16string& text, Line& line) {
  int last = line.end;
  if (line.next == line.end && last < static_cast<int>(text.size()))  // wrapped line: spaces at its end don't count
    while (last > line.begin && text[last - 1] == ' ') --last;
  if (last > line.begin) {
    line.width = x_[last - 1] + advance_[last - 1];
    // A slanted last letter may extend beyond its advance by more than the field's margin of two pixels. The line's
    // width includes the rest, or the letter would be cut off.
    const int begin = last - 1 - (last - 1 > line.begin && (text[last - 1] & 0xFC00) == 0xDC00);
    const char32_t character = characterAt(text, begin);
    Strike& strike = *spans_[spanOf(begin)].strike;
    const Strike::Glyph& glyph = strike.draw(character);
    line.width += std::max(0, glyph.left + glyph.width - strike.advance(character) - 2);
  }
  for (size_t i = spanOf(line.begin); i < spans_.size(); ++i) {
    if (spans_[i].begin > line.begin && spans_[i].begin >= line.end) break;
    line.ascent = std::max(line.ascent, spans_[i].strike->ascent());
    line.descent = std::max(line.descent, spans_[i].strike->descent());
    line.leading = std::max(line.leading, spans_[i].format->leading.value_or(0));
  }
  if (!lines_.empty()) return;
  // The ascent of many fonts doesn't include the accents of capital letters. Above the first line, only the field's
  // margin of two pixels has room for them, so the line gets higher.
  for (int i = line.begin, units; i < line.end; i += units) {
    const char32_t character = characterAt(text, i, &units);
    if (character >= 0xC0) line.ascent = std::max(line.ascent, spans_[spanOf(i)].strike->draw(character).top - 2);
  }
}

void TextLayout::align(const std::u16string& text, double fieldWidth) {
  width_ = height_ = 0;
  for (Line& line : lines_) {
    line.y = height_;
    height_ += line.height();
    width_ = std::max(width_, line.x + line.width);
  }
  height_ -= lines_.back().leading;  // no leading after the last line
  const double inner = fieldWidth > 0 ? fieldWidth : width_;
  const TextFormat* format = nullptr;
  for (Line& line : lines_) {
    const bool firstLine = line.begin == 0 || isBreak(text[line.begin - 1]);
    if (firstLine) format = spans_[spanOf(line.begin)].format;
    const double left = std::max(0.0, inner - format->rightMargin.value_or(0) - line.x - line.width);
    switch (format->align.value_or(TextFormatAlign::LEFT)) {
      case TextFormatAlign::CENTER: line.x += std::floor(left / 2); break;
      case TextFormatAlign::END:
      case TextFormatAlign::RIGHT: line.x += left; break;
      case TextFormatAlign::JUSTIFY:
        if (line.next == line.end && line.end < static_cast<int>(text.size())) justify(text, line, left);
        break;
      default: break;
    }
  }
  for (Bullet& bullet : bullets_) {
    const Line& line = lines_[bullet.line];
    bullet.x = line.x - bulletWidth(spans_[spanOf(line.begin)]);
  }
}

// Justifies a line: distributes "left", the remaining width, to the line's spaces.
void TextLayout::justify(const std::u16string& text, Line& line, double left) {
  int last = line.end;
  while (last > line.begin && text[last - 1] == ' ') --last;
  const auto blanks = std::count(text.begin() + line.begin, text.begin() + last, u' ');
  if (blanks == 0) return;
  double shift = 0;
  for (int i = line.begin, seen = 0; i < line.end; ++i) {
    x_[i] += static_cast<float>(shift);
    if (text[i] != ' ' || i >= last) continue;
    const double next = std::floor(left * ++seen / static_cast<double>(blanks));
    advance_[i] += static_cast<float>(next - shift);
    shift = next;
  }
  line.width += left;
}

}  // namespace openfl::text
