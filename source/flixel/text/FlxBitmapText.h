// Text drawn with a bitmap font.
//
// The characters are copied into the sprite's own bitmap, so the text can be used like any other sprite. After a
// change, the bitmap is updated when the text is next drawn or its size is read.
#pragma once

#include <algorithm>

#include "flixel/FlxSprite.h"
#include "flixel/graphics/frames/FlxBitmapFont.h"
#include "flixel/text/FlxTextAlign.h"
#include "flixel/text/FlxTextBorderStyle.h"

namespace flixel::text {

class FlxBitmapText : public FlxSprite {
 public:
  using Self = FlxBitmapText;
  using FlxBitmapFont = graphics::frames::FlxBitmapFont;
  // Without a font, the framework's font is used.
  void construct(double x = 0, double y = 0, const String& text = "",
                 const Ref<graphics::frames::FlxBitmapFont>& font = {});

  PROPERTY(String, text);
  PROPERTY(Ref<graphics::frames::FlxBitmapFont>, font);
  PROPERTY(String, alignment);     // a value of FlxTextAlign
  PROPERTY(int, lineSpacing) = 0;  // added to the font's line height
  PROPERTY(int, letterSpacing) = 0;
  PROPERTY(int, fieldWidth) = 0;  // only used without autoSize
  PROPERTY(bool, autoSize) = true;
  PROPERTY(bool, multiLine) = true;   // false: shows only the first line
  PROPERTY(bool, wordWrap) = true;    // breaks lines at fieldWidth; only without autoSize
  PROPERTY(bool, wrapByWord) = true;  // false: breaks lines inside words, too
  PROPERTY(bool, autoUpperCase) = false;
  PROPERTY(int, padding) = 0;  // on each side of the text
  PROPERTY(int, numSpacesInTab) = 4;
  PROPERTY(bool, background) = false;
  PROPERTY(int, backgroundColor) = 0;
  PROPERTY(bool, useTextColor) = true;
  PROPERTY(int, textColor) = -1;
  PROPERTY(FlxTextBorderStyle, borderStyle) = FlxTextBorderStyle::NONE;
  PROPERTY(int, borderColor) = 0xff000000;
  PROPERTY(double, borderSize) = 1;
  PROPERTY(double, borderQuality) = 0;  // drawing passes per pixel of borderSize, 0 to 1; at least one pass
  Lazy<FlxBasePoint> shadowOffset;
  PROPERTY_READER(int, numLines);
  PROPERTY_READER(int, textWidth);
  PROPERTY_READER(int, textHeight);
  PROPERTY_READER(int, lineHeight);

  virtual void setBorderStyle(FlxTextBorderStyle style, int color = 0, double size = 1, double quality = 1);
  int getLineWidth(int lineIndex);
  int getStringWidth(const String& text);
  virtual void updateText();  // updates the bitmap now

  void draw() override;
  void destroy() override;
  void updateHitbox() override;
  Ref<openfl::display::BitmapData> get_pixels() override;
  double get_width() override;
  double get_height() override;
  virtual String set_text(const String& value);
  virtual Ref<graphics::frames::FlxBitmapFont> set_font(const Ref<graphics::frames::FlxBitmapFont>& value);
#define CHANGES(T, name)                \
  virtual T set_##name(T value) {       \
    if (name.value != value) changed(); \
    return name.value = value;          \
  }
  CHANGES(bool, autoSize)
  CHANGES(bool, multiLine)
  CHANGES(bool, wordWrap)
  CHANGES(bool, wrapByWord)
  CHANGES(bool, autoUpperCase)
  CHANGES(int, numSpacesInTab)
  CHANGES(bool, background)
  CHANGES(int, backgroundColor)
  CHANGES(bool, useTextColor)
  CHANGES(int, textColor)
  CHANGES(FlxTextBorderStyle, borderStyle)
  CHANGES(int, borderColor)
  CHANGES(double, borderSize)
  CHANGES(double, borderQuality)
#undef CHANGES
#define MEASURES(name)                                   \
  virtual int set_##name(int value) {                    \
    value = std::clamp(value, -kMaxLength, +kMaxLength); \
    if (name.value != value) changed();                  \
    return name.value = value;                           \
  }
  MEASURES(lineSpacing)
  MEASURES(letterSpacing)
  MEASURES(fieldWidth)
  MEASURES(padding)
#undef MEASURES
  virtual String set_alignment(const String& value);
  int get_numLines();
  int get_textWidth();
  int get_textHeight();
  int get_lineHeight() { return font->lineHeight; }

 private:
  using Line = std::vector<int>;              // Unicode code points
  static constexpr int kMaxLength = 1 << 20;  // limit of sizes in pixels: above any bitmap; adding a few can't overflow
  void changed() { stale_ = true; }
  void layOut();
  void wrap(Line paragraph);
  int advance(const Line& line, size_t at) const;
  int widthOf(const Line& line) const;
  Ref<openfl::display::BitmapData> letters(int width, int height, int left, int top);
  std::vector<Line> lines_;
  bool stale_ = true;
};

}  // namespace flixel::text

namespace flixel {
using text::FlxBitmapText;
}
