#include "openfl/text/Strike.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_SYNTHESIS_H

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "lime/text/Font.h"
#include "openfl/text/Font.h"

namespace openfl::text {

namespace {

constexpr int kMaxSize = 1024;
constexpr size_t kIdleStrikes = 64;

using Key = std::tuple<std::string, int, bool, bool>;

// Aligns vertical stems to whole pixels, because white text on a moving game must be sharp. Only the auto-hinter does
// that: FreeType ignores the horizontal part of the fonts' own hinting.
constexpr FT_Int32 kLoad = FT_LOAD_FORCE_AUTOHINT | FT_LOAD_TARGET_NORMAL | FT_LOAD_NO_BITMAP;

}  // namespace

std::shared_ptr<Strike> Strike::of(const String& name, int size, bool bold, bool italic) {
  static std::map<Key, std::shared_ptr<Strike>> all;
  size = std::clamp(size, 1, kMaxSize);
  const Ref<lime::text::Font> font = Font::find(name, bold, italic);
  const Key key{name ? name.str() : std::string(), size, bold, italic};
  const auto found = all.find(key);
  if (found != all.end() && found->second->font_ == font) return found->second;
  // Every screen loads its font files again, so a name may now refer to a new font. Unused strikes of the old font are
  // deleted at once, because they may be large.
  const bool full = all.size() >= kIdleStrikes;
  std::erase_if(all, [&](const auto& entry) {
    const auto& [name, size, bold, italic] = entry.first;
    return entry.second.use_count() == 1 && (full || entry.second->font_ != Font::find(String(name), bold, italic));
  });
  return all[key] = std::make_shared<Strike>(font, size, bold, italic);
}

Strike::Strike(Ref<lime::text::Font> font, int size, bool bold, bool italic)
    : font_(std::move(font)), size_(size), bold_(bold), italic_(italic) {
  FT_Face face = font_ ? font_->face() : nullptr;
  if (!face) {
    ascent_ = size;
    return;
  }
  // Bold and italic are synthesized only if the font itself doesn't have the style.
  bold_ = bold && !(face->style_flags & FT_STYLE_FLAG_BOLD);
  italic_ = italic && !(face->style_flags & FT_STYLE_FLAG_ITALIC);
  kerns_ = FT_HAS_KERNING(face);
  unit_ = face->units_per_EM > 0 ? static_cast<double>(size) / face->units_per_EM : 1;
  const auto pixels = [&](double units) { return static_cast<int>(std::lround(units * unit_)); };
  ascent_ = pixels(face->ascender);
  descent_ = pixels(-face->descender);
  underlineHeight_ = std::max(1, pixels(face->underline_thickness));
  underlineTop_ = std::max(1, pixels(-face->underline_position) - underlineHeight_ / 2);
}

Strike* Strike::substitute(char32_t character) {
  const Ref<lime::text::Font> other = Font::fallbackFor(character);
  if (!other || other == font_) return nullptr;
  std::unique_ptr<Strike>& found = substitutes_[other.get()];
  if (!found) found = std::make_unique<Strike>(other, size_, bold_, italic_);
  return found.get();
}

Strike::Glyph& Strike::find(char32_t character) {
  const auto [entry, isNew] = glyphs_.try_emplace(character);
  Glyph& glyph = entry->second;
  FT_Face face = font_ ? font_->face() : nullptr;
  if (!isNew || !face || character < 32) return glyph;
  glyph.index = FT_Get_Char_Index(face, character);
  if (glyph.index == 0) {
    if (Strike* other = substitute(character)) {
      glyph = other->draw(character);
      glyph.index = 0;  // the index belongs to the fallback font: kerning() must not use it in this font
      return glyph;
    }
  }
  FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size_));
  if (FT_Load_Glyph(face, glyph.index, kLoad) == 0) {
    glyph.advance = static_cast<int>((face->glyph->advance.x + 32) >> 6);
    if (bold_ && glyph.advance > 0) glyph.advance += std::max(1, size_ / 24);
  }
  return glyph;
}

const Strike::Glyph& Strike::draw(char32_t character) {
  Glyph& glyph = find(character);
  if (std::exchange(glyph.drawn, true)) return glyph;
  FT_Face face = font_ ? font_->face() : nullptr;
  if (!face || character < 32) return glyph;
  FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size_));
  if (FT_Load_Glyph(face, glyph.index, kLoad) != 0) return glyph;
  FT_GlyphSlot slot = face->glyph;
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    if (bold_) FT_Outline_Embolden(&slot->outline, std::max(64, size_ * 64 / 24));
    if (italic_) FT_GlyphSlot_Oblique(slot);
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return glyph;
  const FT_Bitmap& bitmap = slot->bitmap;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) return glyph;
  glyph.left = slot->bitmap_left;
  glyph.top = slot->bitmap_top;
  glyph.width = static_cast<int>(bitmap.width);
  glyph.height = static_cast<int>(bitmap.rows);
  glyph.coverage.resize(static_cast<size_t>(glyph.width) * glyph.height);
  for (int row = 0; row < glyph.height; ++row)
    std::copy_n(bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch, glyph.width,
                glyph.coverage.begin() + static_cast<ptrdiff_t>(row) * glyph.width);
  return glyph;
}

int Strike::kerning(char32_t left, char32_t right) {
  if (!kerns_) return 0;
  const unsigned a = find(left).index, b = find(right).index;
  FT_Vector space{};
  if (a != 0 && b != 0) FT_Get_Kerning(font_->face(), a, b, FT_KERNING_UNSCALED, &space);
  return static_cast<int>(std::lround(static_cast<double>(space.x) * unit_));
}

}  // namespace openfl::text
