/*
 * Copies, combines and compares text formats member by member. One list of members, in forEach,
 * drives merging, reduction to common values and comparison, and clone is a merge into a fresh
 * format. A member missing from that list would be ignored by all four.
 */
#include "openfl/text/TextFormat.h"

namespace openfl::text {

namespace {

// Calls "apply" with each member of the one format and the same member of the other.
template <class Format, class Other, class Do>
void forEach(Format& a, Other& b, Do apply) {
  apply(a.align, b.align);
  apply(a.blockIndent, b.blockIndent);
  apply(a.bold, b.bold);
  apply(a.bullet, b.bullet);
  apply(a.color, b.color);
  apply(a.font, b.font);
  apply(a.indent, b.indent);
  apply(a.italic, b.italic);
  apply(a.kerning, b.kerning);
  apply(a.leading, b.leading);
  apply(a.leftMargin, b.leftMargin);
  apply(a.letterSpacing, b.letterSpacing);
  apply(a.rightMargin, b.rightMargin);
  apply(a.size, b.size);
  apply(a.tabStops, b.tabStops);
  apply(a.target, b.target);
  apply(a.underline, b.underline);
  apply(a.url, b.url);
}

}  // namespace

// Sets 13 of the 18 members; blockIndent, bullet, kerning, letterSpacing and tabStops keep what
// they had.
void TextFormat::construct(const String& font, Null<int> size, Null<int> color, Null<bool> bold, Null<bool> italic,
                           Null<bool> underline, const String& url, const String& target, Null<int> align,
                           Null<int> leftMargin, Null<int> rightMargin, Null<int> indent, Null<int> leading) {
  this->font = font;
  this->size = size;
  this->color = color;
  this->bold = bold;
  this->italic = italic;
  this->underline = underline;
  this->url = url;
  this->target = target;
  this->align = align;
  this->leftMargin = leftMargin;
  this->rightMargin = rightMargin;
  this->indent = indent;
  this->leading = leading;
}

Ref<TextFormat> TextFormat::clone() const {
  Ref<TextFormat> copy = make<TextFormat>();
  // Skips the members that are null here, but those are null in the new format as well.
  copy->merge(*this);
  return copy;
}

void TextFormat::merge(const TextFormat& other) {
  forEach(*this, other, [](auto& mine, const auto& theirs) {
    if (theirs) mine = theirs;
  });
}

void TextFormat::keepCommon(const TextFormat& other) {
  forEach(*this, other, [](auto& mine, const auto& theirs) {
    // Sizes 12 and 14 leave null. Once null, a member stays null, so calls with one format after
    // another leave just what all of them share.
    if (!(mine == theirs)) mine = {};
  });
}

bool TextFormat::equals(const TextFormat& other) const {
  bool same = true;
  forEach(*this, other, [&](const auto& mine, const auto& theirs) { same &= mine == theirs; });
  return same;
}

}  // namespace openfl::text
