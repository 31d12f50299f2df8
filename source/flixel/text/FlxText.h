// Text as a sprite.
//
// A text field does the layout and is drawn into the sprite's own bitmap, over the border. After a change, the sprite's
// size is updated at once, but the bitmap only when it is next needed: several changes in a row draw the text once.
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
  // With a fieldWidth of 0 or less, the field is as wide as its text.
  void construct(double x = 0, double y = 0, double fieldWidth = 0, const String& text = nullptr, int size = 8,
                 bool embeddedFont = true);

  static inline String defaultFont = nullptr;  // null: the framework's font

  PROPERTY_ACCESSORS(String, text);
  PROPERTY_ACCESSORS(int, size);
  PROPERTY_ACCESSORS(String, font);  // an asset id, a file or a font's name
  PROPERTY_READER(bool, embedded);
  PROPERTY_ACCESSORS(String, systemFont);
  PROPERTY_ACCESSORS(bool, bold);
  PROPERTY_ACCESSORS(bool, italic);
  PROPERTY_ACCESSORS(bool, underline);
  PROPERTY_ACCESSORS(bool, wordWrap);
  PROPERTY_ACCESSORS(String, alignment);  // a value of FlxTextAlign
  PROPERTY_ACCESSORS(double, letterSpacing);
  PROPERTY(FlxTextBorderStyle, borderStyle) = FlxTextBorderStyle::NONE;
  PROPERTY(int, borderColor) = 0;
  PROPERTY(double, borderSize) = 1;
  PROPERTY(double, borderQuality) = 1;     // drawing passes per pixel of borderSize, 0 to 1; at least one pass
  Ref<FlxBasePoint> shadowOffset;          // for the SHADOW style; multiplied by borderSize
  PROPERTY_ACCESSORS(double, fieldWidth);  // with autoSize: the resulting width
  PROPERTY_ACCESSORS(double, fieldHeight);
  PROPERTY_ACCESSORS(bool, autoSize);
  Ref<openfl::text::TextField> textField;  // after changing it, set _regen to redraw the text
  Ref<openfl::text::TextFormat> _defaultFormat;
  Array<Ref<FlxTextFormatRange>> _formatRanges = Array<Ref<FlxTextFormatRange>>::make();
  bool _regen = true;            // dirty flag: the bitmap is out of date
  HIDDEN double pixelScale = 1;  // bitmap pixels per pixel of the text; above 1 for enlarged windows

  // Formats the characters from "start" up to, but not including, "end" (-1: always the end of the current text). Where
  // ranges overlap, the format that was added last applies. A range may exceed the text, and is kept when the text
  // changes.
  virtual Ref<FlxText> addFormat(const Ref<FlxTextFormat>& format, int start = -1, int end = -1);
  // Removes the format from the characters between start and end; without these, from the whole text.
  virtual Ref<FlxText> removeFormat(const Ref<FlxTextFormat>& format, Null<int> start = {}, Null<int> end = {});
  virtual Ref<FlxText> clearFormats();
  // Sets a text in which markers enclose the parts to format: see FlxTextFormatMarkerPair. The markers are removed from
  // the text, and the formats of the marked parts replace all earlier formats.
  virtual Ref<FlxText> applyMarkup(const String& input, const Array<Ref<FlxTextFormatMarkerPair>>& rules);
  virtual Ref<FlxText> setFormat(const String& font = nullptr, int size = 8, int color = -1,
                                 const String& alignment = nullptr, Null<FlxTextBorderStyle> borderStyle = {},
                                 int borderColor = 0, bool embeddedFont = true);
  virtual Ref<FlxText> setBorderStyle(FlxTextBorderStyle style, int color = 0, double size = 1, double quality = 1);

  virtual void regenGraphic();
  // Draws the border, which consists of shifted copies of the text. Called before the text is drawn, with _matrix at
  // the text's position. A translucent border is first drawn opaque into _borderPixels, or it would be less translucent
  // where the copies overlap.
  virtual void applyBorderStyle();
  // Applies all formats to the text field. With "useBorderColor", characters get the colour of their border instead of
  // their own.
  virtual void applyFormats(const Ref<openfl::text::TextFormat>& formatAdjusted = {}, bool useBorderColor = false);
  // Moves _matrix by this offset and draws a copy of the text there.
  void copyTextWithOffset(double x, double y);
  Ref<openfl::display::BitmapData> _borderPixels;
  bool _hasBorderAlpha = false;
  static const Ref<FlxMatrix> _matrix;

  void destroy() override;
  void draw() override;
  void drawComplex(FlxCamera* camera) override;
  void updateColorTransform() override;  // without the tint: the bitmap already has the text's colour
  void drawFrame(bool force = false);    // updates the bitmap without drawing the sprite
  Ref<openfl::display::BitmapData> get_pixels() override;
  Ref<FlxGraphic> get_graphic();  // for scripts: updates the bitmap first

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
  // Format range as it was last applied. Formats don't report changes, so each frame compares them with this copy.
  struct AppliedFormat {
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
  std::vector<AppliedFormat> appliedFormats_;
  std::pair<double, double> shadow_;  // shadowOffset as it was last drawn
  String font_;
  double drawnPixelScale_ = 1;
  bool autoSize_ = true;    // the text field is as wide as its text
  double fieldHeight_ = 0;  // 0: as high as the text
};

}  // namespace flixel::text

namespace flixel {
using text::FlxText;
using text::FlxTextBorderStyle;
using text::FlxTextFormat;
}  // namespace flixel
