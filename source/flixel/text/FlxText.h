// Text as a sprite.
//
// The text field does the layout and is drawn into a bitmap of this object's own, with the border under it.
// That happens when somebody draws the text or asks for its size, not when it changes: setting text, font
// and colour one after the other costs one picture.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/text/FlxTextAlign.h"
#include "flixel/text/FlxTextBorderStyle.h"
#include "flixel/text/FlxTextFormatMarkerPair.h"
#include "flixel/text/FlxTextFormatRange.h"

namespace openfl::display {
class BitmapData;
}
namespace openfl::text {
class TextField;
class TextFormat;
}  // namespace openfl::text

namespace flixel::text {

class FlxText : public FlxSprite {
 public:
  using Self = FlxText;
  // A field width of 0 or less fits the text.
  void construct(double x = 0, double y = 0, double fieldWidth = 0, const String& text = nullptr, int size = 8,
                 bool embeddedFont = true);

  static inline String defaultFont = nullptr;  // null: the one that comes with the framework

  PROPERTY_ACCESSORS(String, text);
  PROPERTY_ACCESSORS(int, size);
  PROPERTY_ACCESSORS(String, font);  // an asset id, a file or a font's name
  PROPERTY_READER(bool, embedded);
  PROPERTY_ACCESSORS(String, systemFont);
  PROPERTY_ACCESSORS(bool, bold);
  PROPERTY_ACCESSORS(bool, italic);
  PROPERTY_ACCESSORS(bool, underline);
  PROPERTY_ACCESSORS(bool, wordWrap);
  PROPERTY_ACCESSORS(String, alignment);  // FlxTextAlign
  PROPERTY_ACCESSORS(double, letterSpacing);
  PROPERTY(FlxTextBorderStyle, borderStyle) = FlxTextBorderStyle::NONE;
  PROPERTY(int, borderColor) = 0;
  PROPERTY(double, borderSize) = 1;
  PROPERTY(double, borderQuality) = 1;     // copies for each pixel of the border's size, 0 to 1
  Ref<FlxBasePoint> shadowOffset;          // times the border's size
  PROPERTY_ACCESSORS(double, fieldWidth);  // while it fits the text: as it came out
  PROPERTY_ACCESSORS(double, fieldHeight);
  PROPERTY_ACCESSORS(bool, autoSize);
  Ref<openfl::text::TextField> textField;  // may be changed; regenGraphic shows it
  Ref<openfl::text::TextFormat> _defaultFormat;
  Array<Ref<FlxTextFormatRange>> _formatRanges = Array<Ref<FlxTextFormatRange>>::make();
  bool _regen = true;          // the picture is out of date
  HIDDEN double fineness = 1;  // the picture's pixels for each of the text's own, for windows that enlarge it

  // Later formats win where they overlap. Ranges may lie beyond the text and stay when it changes; without
  // an end they go to the end of the present text.
  virtual Ref<FlxText> addFormat(const Ref<FlxTextFormat>& format, int start = -1, int end = -1);
  // Without a range: all of it; else these characters lose it.
  virtual Ref<FlxText> removeFormat(const Ref<FlxTextFormat>& format, Null<int> start = {}, Null<int> end = {});
  virtual Ref<FlxText> clearFormats();
  // Sets the text without the markers, and their formats in place of all others.
  virtual Ref<FlxText> applyMarkup(const String& input, const Array<Ref<FlxTextFormatMarkerPair>>& rules);
  virtual Ref<FlxText> setFormat(const String& font = nullptr, int size = 8, int color = -1,
                                 const String& alignment = nullptr, Null<FlxTextBorderStyle> borderStyle = {},
                                 int borderColor = 0, bool embeddedFont = true);
  virtual Ref<FlxText> setBorderStyle(FlxTextBorderStyle style, int color = 0, double size = 1, double quality = 1);

  virtual void regenGraphic();
  // Draws the border. Called before the text itself, with _matrix at the text's place. A border that lets
  // something through has a bitmap of its own, or it would be darker where its copies overlap.
  virtual void applyBorderStyle();
  // Gives the text field its formats, in their own colours or those of the border.
  virtual void applyFormats(const Ref<openfl::text::TextFormat>& formatAdjusted = {}, bool useBorderColor = false);
  // One copy of the text field, moved by this much; the next one starts from there.
  void copyTextWithOffset(double x, double y);
  Ref<openfl::display::BitmapData> _borderPixels;
  bool _hasBorderAlpha = false;
  static const Ref<FlxMatrix> _matrix;

  void destroy() override;
  void draw() override;
  void drawComplex(FlxCamera* camera) override;
  void updateColorTransform() override;  // its colour is in the picture
  void drawFrame(bool force = false);    // makes the picture, if need be, without drawing it anywhere
  Ref<openfl::display::BitmapData> get_pixels() override;
  Ref<FlxGraphic> get_graphic();  // for scripts, which may ask before it was ever drawn

  virtual String get_text();
  virtual String set_text(const String& value);
  virtual int get_size();
  virtual int set_size(int value);
  virtual String get_font();
  virtual String set_font(const String& value);
  virtual bool get_embedded() { return true; }
  virtual String get_systemFont() { return get_font(); }
  virtual String set_systemFont(const String& value) { return set_font(value); }
  virtual bool get_bold();
  virtual bool set_bold(bool value);
  virtual bool get_italic();
  virtual bool set_italic(bool value);
  virtual bool get_underline();
  virtual bool set_underline(bool value);
  virtual bool get_wordWrap();
  virtual bool set_wordWrap(bool value);
  virtual String get_alignment();
  virtual String set_alignment(const String& value);
  virtual double get_letterSpacing();
  virtual double set_letterSpacing(double value);
  virtual FlxTextBorderStyle set_borderStyle(FlxTextBorderStyle value);
  virtual int set_borderColor(int value);
  virtual double set_borderSize(double value);
  virtual double set_borderQuality(double value);
  virtual double get_fieldWidth();
  virtual double set_fieldWidth(double value);
  virtual double get_fieldHeight();
  virtual double set_fieldHeight(double value);
  virtual bool get_autoSize();
  virtual bool set_autoSize(bool value);
  int set_color(int value) override;

 private:
  // What the picture shows of the formats, which may change without a word.
  struct Shown {
    Ref<openfl::text::TextFormat> format;
    int borderColor, start, end;
  };
  template <class Change>
  void change(Change change);
  void drawField(openfl::display::BitmapData* target);
  void formatChanged();
  void measure();
  bool formatsChanged();
  int margin() const;
  std::vector<Shown> shown_;
  std::pair<double, double> shadow_;  // shadowOffset, in the same way
  String font_;
  double pictureFineness_ = 1;
  bool fits_ = true;        // as wide as the text
  double fieldHeight_ = 0;  // 0: as high as the text
};

}  // namespace flixel::text

namespace flixel {
using text::FlxText;
using text::FlxTextBorderStyle;
using text::FlxTextFormat;
}  // namespace flixel
