// Glyph cache: a font in one size and style, with the metrics and bitmaps of its glyphs. Advances and positions are
// whole pixels, which keeps small text sharp and evenly spaced.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "runtime/runtime.h"

namespace lime::text {
class Font;
}

namespace openfl::text {

class Strike {
 public:
  struct Glyph {
    unsigned index = 0;  // in the font; 0 if the font lacks the character
    int advance = 0;
    int left = 0, top = 0;  // bearings of the bitmap: right of the pen, above the baseline
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;  // 0..255 for each pixel
    bool drawn = false;
  };

  // Returns a shared strike, never null. Without any font its glyphs are empty.
  static std::shared_ptr<Strike> of(const String& font, int size, bool bold, bool italic);
  Strike(Ref<lime::text::Font> font, int size, bool bold, bool italic);

  int ascent() const { return ascent_; }
  int descent() const { return descent_; }
  int underlineTop() const { return underlineTop_; }  // below the baseline
  int underlineHeight() const { return underlineHeight_; }
  int advance(char32_t character) { return find(character).advance; }
  int kerning(char32_t left, char32_t right);
  const Glyph& draw(char32_t character);

 private:
  Glyph& find(char32_t character);
  // Strike of the fallback font for a character that this font lacks; null if there is none.
  Strike* substitute(char32_t character);

  Ref<lime::text::Font> font_;
  int size_;
  bool bold_, italic_;
  int ascent_ = 0, descent_ = 0, underlineTop_ = 1, underlineHeight_ = 1;
  double unit_ = 0;  // pixels per font unit
  bool kerns_ = false;
  std::unordered_map<char32_t, Glyph> glyphs_;
  std::unordered_map<lime::text::Font*, std::unique_ptr<Strike>> substitutes_;
};

}  // namespace openfl::text
