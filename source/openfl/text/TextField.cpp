/*
 * Keeps a text with its formats and arranges it into lines on demand. Changes of characters go
 * through replaceUnits(), which keeps text_, its String copy, the spans, the caret and the HTML
 * source consistent; formats change through applyFormat() or a new default format. Both lead to
 * invalidateLayout(). Methods that need lines call layout() first, which arranges the text if it
 * is out of date and, with autoSize, also changes the field's size and position. Spans are sorted,
 * each reaching to the next one; the first begins at 0, and there is always at least one.
 */
#include "openfl/text/TextField.h"

#include <algorithm>
#include <cmath>

#include "openfl/text/HtmlText.h"
#include "runtime/StringTools.h"

namespace openfl::text {

void TextField::construct() {
  default_ = make<TextFormat>("Times New Roman", 12, 0, false, false, false, "", "", TextFormatAlign::LEFT, 0, 0, 0, 0);
  // The span holds the same object as default_, not a copy. That identity marks text without a
  // format of its own, and the setters test for it.
  spans_.push_back({0, default_});
}

TextField::~TextField() = default;

// ---- Text

String TextField::get_text() { return string_; }

String TextField::set_text(const String& value) {
  const String next = value ? value : ""_s;
  // Fast path, because counters set the same text in every frame.
  if (next == string_ && spans_.size() == 1 && spans_[0].format == default_) return next;
  // Before the replacement, so that the new text takes the default format and not that of the old
  // text.
  spans_.assign(1, {0, default_});
  replaceUnits(0, size(), next.utf16());
  anchor_ = caret_;
  return next;
}

// The source is returned as it was set until replaceUnits() or setTextFormat() clears it; after
// that, the escaped plain text without tags.
String TextField::get_htmlText() { return html_ ? html_ : StringTools::htmlEscape(string_); }

String TextField::set_htmlText(const String& value) {
  const String source = value ? value : ""_s;
  HtmlText read = readHtml(source, *default_, condenseWhite);
  // Must come first: it adapts the old spans and clears html_, so both are set afterwards. The
  // second invalidateLayout() is needed because replaceUnits() may already have arranged the new
  // text with the old spans.
  replaceUnits(0, size(), read.text);
  spans_ = std::move(read.spans);
  html_ = source;
  invalidateLayout();
  return value;
}

void TextField::appendText(const String& newText) { replaceUnits(size(), size(), newText.utf16()); }

void TextField::replaceText(int beginIndex, int endIndex, const String& newText) {
  const int begin = clampIndex(beginIndex);
  // An end before the beginning counts as the beginning, so the text is inserted and nothing is
  // removed.
  replaceUnits(begin, std::max(begin, clampIndex(endIndex)), newText.utf16());
}

int TextField::clampIndex(int index) const { return std::clamp(index, 0, size()); }

void TextField::replaceUnits(int begin, int end, const std::u16string& units) {
  std::u16string added = units;
  // Line breaks are stored as "\n" alone: "a\r\nb\rc" becomes "a\nb\nc". Paragraph searches look
  // for nothing else.
  if (added.find(u'\r') != added.npos) {
    for (size_t at = 0; (at = added.find(u"\r\n", at)) != added.npos;) added.erase(at, 1);
    std::replace(added.begin(), added.end(), u'\r', u'\n');
  }
  text_.replace(begin, end - begin, added);
  string_ = String::fromUtf16(text_.data(), text_.size());
  html_ = nullptr;
  // Only limited to the new length; the caret doesn't move along with text inserted before it.
  caret_ = clampIndex(caret_);
  anchor_ = clampIndex(anchor_);
  // Added text gets the format of the text before it.
  const int grown = static_cast<int>(added.size()) - (end - begin);
  std::vector<TextSpan> left;
  // Spans after the replaced range shift by the growth, and spans that begin inside it move to the
  // end of the added text. With spans at 0, 2 and 4 in "abcdef", replacing 1 to 3 by "XYZ" gives
  // "aXYZdef" with spans at 0, 4 and 5: "d" and "ef" keep their formats.
  for (const TextSpan& span : spans_) {
    int at = span.begin;
    if (at >= end && at > begin)
      at += grown;
    else if (at > begin)
      at = begin + static_cast<int>(added.size());
    // Drops spans that would begin at or after the end, but keeps one at 0, so that empty text
    // still has a format.
    if (at > 0 && at >= size()) break;
    // Of two spans that now begin at the same place, the earlier one has become empty, so the
    // later one stays.
    if (!left.empty() && left.back().begin == at) left.pop_back();
    left.push_back({at, span.format});
  }
  spans_ = std::move(left);
  invalidateLayout();
}

// ---- Formats

Ref<TextFormat> TextField::get_defaultTextFormat() { return default_->clone(); }

Ref<TextFormat> TextField::set_defaultTextFormat(const Ref<TextFormat>& value) {
  if (!value) return value;
  // Merges into a copy, because spans may still refer to the old default and must keep their look.
  Ref<TextFormat> merged = default_->clone();
  merged->merge(*value);
  if (merged->equals(*default_)) return value;
  // Text without a format of its own gets the new default format.
  const bool plain = spans_.size() == 1 && spans_[0].format == default_;
  default_ = merged;
  if (plain) {
    spans_[0].format = merged;
    invalidateLayout();
  }
  return value;
}

int TextField::get_textColor() { return default_->color.value_or(0); }

int TextField::set_textColor(int value) {
  Ref<TextFormat> color = make<TextFormat>();
  color->color = value & 0xFFFFFF;
  // Must be determined before default_ is replaced, since it compares with the old object.
  const bool plain = spans_.size() == 1 && spans_[0].format == default_;
  default_ = default_->clone();
  default_->merge(*color);
  if (plain)
    spans_[0].format = default_;
  else
    applyFormat(*color, 0, size());
  invalidateLayout();
  return value;
}

// Makes a span begin at "index", unless one does or it is the end of the text, and returns the
// position of the first span from there on. spans_[at - 1] exists because the first span begins at
// 0, so an insertion needs an index above 0.
size_t TextField::splitAt(int index) {
  size_t at = 0;
  while (at < spans_.size() && spans_[at].begin < index) ++at;
  if (index < size() && (at == spans_.size() || spans_[at].begin != index))
    spans_.insert(spans_.begin() + static_cast<ptrdiff_t>(at), {index, spans_[at - 1].format});
  return at;
}

// For one span over "abcdef" and the range 2 to 4, the splits return 1 and 2, so only the middle
// of three spans changes. "first" stays valid because the second split inserts behind it. Empty
// text has one span, which is changed too, so that text added later gets the format.
void TextField::applyFormat(const TextFormat& format, int begin, int end) {
  const size_t first = splitAt(begin);
  const size_t last = std::max(splitAt(end), first + (text_.empty() ? 1 : 0));
  for (size_t i = first; i < last && i < spans_.size(); ++i) {
    // Cloned, because after a split neighbouring spans share one format object.
    Ref<TextFormat> merged = spans_[i].format->clone();
    merged->merge(format);
    spans_[i].format = merged;
  }
  // Joins neighbours with equal formats. Runs backwards so that erasing doesn't shift the spans
  // still to be compared.
  for (size_t i = spans_.size(); i-- > 1;)
    if (spans_[i].format->equals(*spans_[i - 1].format)) spans_.erase(spans_.begin() + static_cast<ptrdiff_t>(i));
}

void TextField::setTextFormat(const Ref<TextFormat>& format, int beginIndex, int endIndex) {
  // A negative endIndex means the end of the text.
  const int begin = clampIndex(beginIndex), end = endIndex < 0 ? size() : clampIndex(endIndex);
  if (!format || (begin >= end && !text_.empty())) return;
  applyFormat(*format, begin, end);
  html_ = nullptr;
  invalidateLayout();
}

Ref<TextFormat> TextField::getTextFormat(int beginIndex, int endIndex) {
  const int begin = clampIndex(beginIndex), end = endIndex < 0 ? size() : clampIndex(endIndex);
  Ref<TextFormat> common;
  for (size_t i = 0; i < spans_.size(); ++i) {
    // Skips spans that end at or before "begin". The last span is never skipped, so the result
    // isn't null, and an empty range yields the format at "begin".
    if (i + 1 < spans_.size() && spans_[i + 1].begin <= begin) continue;
    if (common && spans_[i].begin >= end) break;
    if (common)
      common->keepCommon(*spans_[i].format);
    else
      common = spans_[i].format->clone();
  }
  return common;
}

// ---- Layout

void TextField::invalidateLayout() {
  // Most changes only clear the flags, so several in a row cost a single layout.
  arranged_ = painted_ = false;
  // With RIGHT or CENTER, a new width also changes x, so the layout must be computed at once.
  if (autoSize.value == TextFieldAutoSize::RIGHT || autoSize.value == TextFieldAutoSize::CENTER) layout();
}

std::u16string TextField::shownText() const {
  // One star for each UTF-16 unit, so that indexes into spans, lines and text_ stay the same.
  return displayAsPassword.value ? std::u16string(text_.size(), u'*') : text_;
}

// Brings layout_ up to date, and with autoSize the size and x too. Code that reads width_, height_
// or layout_ must call it first.
const TextLayout& TextField::layout() {
  if (std::exchange(arranged_, true)) return layout_;
  const double inner = std::max(1.0, width_ - kGutter * 2);
  const bool grows = autoSize.value != TextFieldAutoSize::NONE;
  layout_.arrange(shownText(), spans_, wordWrap.value ? inner : 0, grows && !wordWrap.value ? 0 : inner);
  // Fewer lines may be left than before. lineTop() uses scrollV - 1 as an index, so this relies on
  // at least one line even for empty text. Set directly, without a SCROLL event.
  scrollV.value = std::min(scrollV.value, static_cast<int>(layout_.lines().size()));
  if (grows) {
    height_ = layout_.height() + kGutter * 2;
    if (!wordWrap.value) {
      const double next = layout_.width() + kGutter * 2;
      // Keeps the right edge in place: shrinking from 100 to 60 adds 40 to x. With CENTER,
      // shrinking from 100 to 61 adds 19, rounded down so that a whole x stays whole. width_ must
      // still hold the old width here.
      if (autoSize.value == TextFieldAutoSize::RIGHT) x += width_ - next;
      if (autoSize.value == TextFieldAutoSize::CENTER) x += std::floor((width_ - next) / 2);
      width_ = next;
    }
  }
  return layout_;
}

double TextField::set_width(double value) {
  // Ignores NaN and infinity; a negative width becomes 0.
  if (std::isfinite(value) && value != width_) {
    width_ = std::max(0.0, value);
    invalidateLayout();
  }
  return value;
}
double TextField::set_height(double value) {
  if (std::isfinite(value) && value != height_) {
    height_ = std::max(0.0, value);
    // Lines don't depend on the height, so redrawing is enough. With autoSize, the new layout
    // replaces the height by that of the text.
    invalidateBitmap();
    if (autoSize.value != TextFieldAutoSize::NONE) invalidateLayout();
  }
  return value;
}

void TextField::measure(display::Box& box, const display::RenderTransform& at) {
  // Arranged first, because autoSize may change the size that is added to the box.
  layout();
  box.add(at, 0, 0, width_, height_);
}

bool TextField::covers(const display::RenderTransform& at, double px, double py) {
  layout();
  double x, y;
  // The right and bottom edges are outside, so two adjoining fields don't both cover a point on
  // their common edge.
  return at.local(px, py, x, y) && x >= 0 && y >= 0 && x < width_ && y < height_;
}

int TextField::set_autoSize(int value) {
  autoSize.value = value;
  invalidateLayout();
  return value;
}
bool TextField::set_wordWrap(bool value) {
  if (std::exchange(wordWrap.value, value) != value) invalidateLayout();
  return value;
}
bool TextField::set_multiline(bool value) { return multiline.value = value; }
int TextField::set_type(int value) { return type.value = value; }
bool TextField::set_selectable(bool value) { return selectable.value = value; }
bool TextField::set_displayAsPassword(bool value) {
  if (std::exchange(displayAsPassword.value, value) != value) invalidateLayout();
  return value;
}
bool TextField::set_background(bool value) { return background.value = value; }
int TextField::set_backgroundColor(int value) { return backgroundColor.value = value; }
bool TextField::set_border(bool value) { return border.value = value; }
int TextField::set_borderColor(int value) { return borderColor.value = value; }

// ---- Metrics

int TextField::get_length() { return size(); }
int TextField::get_numLines() { return static_cast<int>(layout().lines().size()); }
double TextField::get_textWidth() { return layout().width(); }
double TextField::get_textHeight() { return layout().height(); }

// Top of a line in the field's coordinates. The line numbered scrollV, counted from 1, lies
// directly below the gutter; lines scrolled out lie above it.
double TextField::lineTop(size_t line) {
  const auto& lines = layout().lines();
  return kGutter + lines[line].y - lines[scrollV.value - 1].y;
}

Ref<geom::Rectangle> TextField::getCharBoundaries(int charIndex) {
  if (charIndex < 0 || charIndex >= size()) return nullptr;
  const size_t at = layout().lineOf(charIndex);
  const TextLayout::Line& line = layout_.lines()[at];
  return make<geom::Rectangle>(kGutter + line.x + layout_.x(charIndex) - scrollH.value, lineTop(at),
                               layout_.advance(charIndex), line.ascent + line.descent);
}

// Ignores x, so a point beside a short line still finds it. Lines scrolled out of view are tested
// as well.
int TextField::getLineIndexAtPoint(double, double y) {
  const auto& lines = layout().lines();
  for (size_t i = 0; i < lines.size(); ++i)
    if (y >= lineTop(i) && y < lineTop(i) + lines[i].height()) return static_cast<int>(i);
  return -1;
}

int TextField::getCharIndexAtPoint(double x, double y) {
  const int at = getLineIndexAtPoint(x, y);
  if (at < 0) return -1;
  const TextLayout::Line& line = layout_.lines()[at];
  // Reverses the sum in getCharBoundaries() to get a position inside the line.
  const double inside = x - kGutter - line.x + scrollH.value;
  for (int i = line.begin; i < line.end; ++i)
    if (inside >= layout_.x(i) && inside < layout_.x(i) + layout_.advance(i)) return i;
  return -1;
}

int TextField::getFirstCharInParagraph(int charIndex) {
  if (charIndex < 0 || charIndex > size()) return -1;
  // Searches from the character before, so a line break belongs to the paragraph it ends: in
  // "ab\ncd", index 2 gives 0 and index 3 gives 3.
  const size_t found = charIndex == 0 ? text_.npos : text_.rfind(u'\n', charIndex - 1);
  return found == text_.npos ? 0 : static_cast<int>(found) + 1;
}

int TextField::getParagraphLength(int charIndex) {
  const int begin = getFirstCharInParagraph(charIndex);
  if (begin < 0) return -1;
  const size_t end = text_.find(u'\n', charIndex);
  // Includes the line break: in "ab\ncd" the first paragraph has length 3, the last one 2.
  return (end == text_.npos ? size() : static_cast<int>(end) + 1) - begin;
}

int TextField::getLineIndexOfChar(int charIndex) {
  // The index after the last character is allowed, as for a caret at the end.
  return charIndex < 0 || charIndex > size() ? -1 : static_cast<int>(layout().lineOf(charIndex));
}

int TextField::getLineLength(int lineIndex) {
  // get_numLines() also updates the layout, so layout_ can be read directly afterwards. The next
  // three methods rely on this too.
  if (lineIndex < 0 || lineIndex >= get_numLines()) return -1;
  return layout_.lines()[lineIndex].next - layout_.lines()[lineIndex].begin;
}
int TextField::getLineOffset(int lineIndex) {
  return lineIndex < 0 || lineIndex >= get_numLines() ? -1 : layout_.lines()[lineIndex].begin;
}
String TextField::getLineText(int lineIndex) {
  if (lineIndex < 0 || lineIndex >= get_numLines()) return nullptr;
  const TextLayout::Line& line = layout_.lines()[lineIndex];
  return String::fromUtf16(text_.data() + line.begin, line.end - line.begin);
}
Ref<TextLineMetrics> TextField::getLineMetrics(int lineIndex) {
  if (lineIndex < 0 || lineIndex >= get_numLines()) return nullptr;
  const TextLayout::Line& line = layout_.lines()[lineIndex];
  return make<TextLineMetrics>(kGutter + line.x, line.width, line.height(), line.ascent, line.descent, line.leading);
}

// ---- Scrolling

int TextField::get_maxScrollH() {
  return std::max(0, static_cast<int>(std::ceil(layout().width() + kGutter * 2 - width_)));
}

// The first line from which the text fits into the field up to the last line.
int TextField::get_maxScrollV() {
  const auto& lines = layout().lines();
  size_t first = lines.size() - 1;
  while (first > 0 && layout_.height() - lines[first - 1].y <= height_ - kGutter * 2) --first;
  return static_cast<int>(first) + 1;
}

int TextField::get_bottomScrollV() {
  const auto& lines = layout().lines();
  // Starts at the first visible line, which counts even if it is too tall for the field. lineTop()
  // already includes the upper gutter, so only the lower one is subtracted.
  size_t last = static_cast<size_t>(scrollV.value) - 1;
  while (last + 1 < lines.size() && lineTop(last + 1) + lines[last + 1].height() <= height_ - kGutter) ++last;
  return static_cast<int>(last) + 1;
}

int TextField::set_scrollH(int value) {
  const int next = std::clamp(value, 0, get_maxScrollH());
  if (std::exchange(scrollH.value, next) != next) invalidateBitmap();
  return next;
}

int TextField::set_scrollV(int value) {
  const int next = std::clamp(value, 1, get_maxScrollV());
  // Stored before the event, so listeners read the new position; an unchanged value sends none.
  if (std::exchange(scrollV.value, next) != next) {
    invalidateBitmap();
    dispatchEvent(make<events::Event>(events::Event::SCROLL));
  }
  return next;
}

}  // namespace openfl::text
