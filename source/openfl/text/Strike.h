// A font in one size and style: the measures and pictures of its characters. Advances and places are
// whole pixels, which keeps small text sharp and even.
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
    unsigned index = 0;  // in the font; 0 is its mark for a character that it doesn't have
    int advance = 0;
    int left = 0, top = 0;  // of the picture: from the pen to the right, from the baseline upwards
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;  // 0..255 for each pixel
    bool drawn = false;
  };

  // Shared by all that look the same. It always works; without any font it has no characters.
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
  // The same in another font, for characters that this one lacks.
  Strike* substitute(char32_t character);

  Ref<lime::text::Font> font_;
  int size_;
  bool bold_, italic_;
  int ascent_ = 0, descent_ = 0, underlineTop_ = 1, underlineHeight_ = 1;
  double unit_ = 0;  // pixels in a font unit
  bool kerns_ = false;
  std::unordered_map<char32_t, Glyph> glyphs_;
  std::unordered_map<lime::text::Font*, std::unique_ptr<Strike>> substitutes_;
};

}  // namespace openfl::text
