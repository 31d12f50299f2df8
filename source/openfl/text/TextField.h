// Text on the stage, with one or more formats. The user can select it if "selectable" is set, and edit it if "type" is
// INPUT.
//
// Layout and drawing are lazy: they happen when they are first needed. The drawn text is cached as a bitmap until the
// text or its format changes. Positions are in pixels; indices count UTF-16 units.
#pragma once

#include <string>
#include <vector>

#include "openfl/display/InteractiveObject.h"
#include "openfl/text/TextLayout.h"
#include "openfl/text/TextLineMetrics.h"

namespace openfl::display {
class BitmapData;
}

namespace openfl::text {

class TextField : public display::InteractiveObject {
 public:
  using Self = TextField;

  PROPERTY_ACCESSORS(String, text);                        // lines end with "\n"
  PROPERTY_ACCESSORS(String, htmlText);                    // tags: p br b i u font a li span; others are ignored
  PROPERTY_ACCESSORS(Ref<TextFormat>, defaultTextFormat);  // of text without a format of its own
  PROPERTY_ACCESSORS(int, textColor);                      // RGB, of all text
  // Side of the field that stays in place when the field is resized to fit its text. NONE: the size is fixed.
  PROPERTY(int, autoSize) = TextFieldAutoSize::NONE;
  PROPERTY(bool, wordWrap) = false;
  PROPERTY(bool, multiline) = false;  // whether the Return key inserts a line break
  PROPERTY(int, type) = TextFieldType::DYNAMIC;
  PROPERTY(bool, selectable) = true;
  PROPERTY(bool, displayAsPassword) = false;
  PROPERTY(bool, background) = false;
  PROPERTY(int, backgroundColor) = 0xFFFFFF;
  PROPERTY(bool, border) = false;
  PROPERTY(int, borderColor) = 0;
  PROPERTY(int, scrollH) = 0;
  PROPERTY(int, scrollV) = 1;  // number of the first visible line, counted from 1
  int maxChars = 0;            // maximum text length when the user types; 0: no limit
  String restrict;             // characters that the user can enter, such as "A-Z 0-9^X"; null: all
  bool mouseWheelEnabled = true;
  bool condenseWhite = false;
  // No effect: text is always drawn in the same way. These fields exist for code that sets them.
  int antiAliasType = AntiAliasType::NORMAL;
  int gridFitType = GridFitType::PIXEL;
  bool embedFonts = false;
  double sharpness = 0;

  PROPERTY_READER(int, length);
  PROPERTY_READER(int, numLines);
  PROPERTY_READER(double, textWidth);
  PROPERTY_READER(double, textHeight);
  PROPERTY_READER(int, caretIndex);
  PROPERTY_READER(int, selectionBeginIndex);
  PROPERTY_READER(int, selectionEndIndex);
  PROPERTY_READER(int, maxScrollH);
  PROPERTY_READER(int, maxScrollV);
  PROPERTY_READER(int, bottomScrollV);

  void construct();

  virtual void appendText(const String& newText);
  virtual void replaceText(int beginIndex, int endIndex, const String& newText);
  virtual void replaceSelectedText(const String& newText);
  virtual void setSelection(int beginIndex, int endIndex);
  // Formats a part of the text; without indices, the whole text.
  virtual void setTextFormat(const Ref<TextFormat>& format, int beginIndex = -1, int endIndex = -1);
  // Returns a format with the values that are the same throughout this part of the text; all other values are null.
  virtual Ref<TextFormat> getTextFormat(int beginIndex = -1, int endIndex = -1);

  virtual Ref<geom::Rectangle> getCharBoundaries(int charIndex);  // null for an invalid index
  virtual int getCharIndexAtPoint(double x, double y);            // -1 if there is no character
  virtual int getFirstCharInParagraph(int charIndex);
  virtual int getParagraphLength(int charIndex);
  virtual int getLineIndexAtPoint(double x, double y);
  virtual int getLineIndexOfChar(int charIndex);
  virtual int getLineLength(int lineIndex);
  virtual int getLineOffset(int lineIndex);  // index of the line's first character
  virtual String getLineText(int lineIndex);
  virtual Ref<TextLineMetrics> getLineMetrics(int lineIndex);

  virtual String get_text();
  virtual String set_text(const String& value);
  virtual String get_htmlText();
  virtual String set_htmlText(const String& value);
  virtual Ref<TextFormat> get_defaultTextFormat();
  virtual Ref<TextFormat> set_defaultTextFormat(const Ref<TextFormat>& value);
  virtual int get_textColor();
  virtual int set_textColor(int value);
  virtual int set_autoSize(int value);
  virtual bool set_wordWrap(bool value);
  virtual bool set_multiline(bool value);
  virtual int set_type(int value);
  virtual bool set_selectable(bool value);
  virtual bool set_displayAsPassword(bool value);
  virtual bool set_background(bool value);
  virtual int set_backgroundColor(int value);
  virtual bool set_border(bool value);
  virtual int set_borderColor(int value);
  virtual int set_scrollH(int value);
  virtual int set_scrollV(int value);
  virtual int get_length();
  virtual int get_numLines();
  virtual double get_textWidth();
  virtual double get_textHeight();
  virtual int get_caretIndex();
  virtual int get_selectionBeginIndex();
  virtual int get_selectionEndIndex();
  virtual int get_maxScrollH();
  virtual int get_maxScrollV();
  virtual int get_bottomScrollV();
  double set_width(double value) override;
  double set_height(double value) override;

  HIDDEN void render(display::Canvas& canvas, const display::RenderTransform& at) override;
  HIDDEN void measure(display::Box& box, const display::RenderTransform& at) override;
  HIDDEN bool covers(const display::RenderTransform& at, double px, double py) override;
  HIDDEN bool needsGpu() override { return false; }
  HIDDEN bool takesFocus() const override { return takesText() || selectable.value; }
  HIDDEN bool takesText() const override { return type.value == TextFieldType::INPUT; }
  HIDDEN const String& hoverCursor() const override;
  HIDDEN void textInput(const String& text) override;
  HIDDEN void keyInput(const events::KeyboardEvent& event) override;
  HIDDEN void mouseInput(double x, double y, int clicks) override;
  HIDDEN void wheelInput(int steps) override;
  HIDDEN void focusInput(bool gained) override;

 protected:
  ~TextField() override;

 private:
  // Margin on each side of the text, in pixels.
  static constexpr int kGutter = 2;

  std::u16string shownText() const;
  const TextLayout& layout();
  // Called after text, formats or size have changed: the layout is computed again when it is next needed.
  void invalidateLayout();
  void invalidateBitmap() { painted_ = false; }
  void replaceUnits(int begin, int end, const std::u16string& units);
  size_t splitAt(int index);  // splits the span at character "index"; returns the second part's index in spans_
  void applyFormat(const TextFormat& format, int begin, int end);
  int clampIndex(int index) const;
  int size() const { return static_cast<int>(text_.size()); }
  double lineTop(size_t line);  // in the field's coordinates, scrolling included

  // ---- Selection and typing
  void insert(std::u16string units);
  bool allows(char16_t unit) const;
  void moveCaret(int index, bool select);
  int indexAt(double x, double y);  // the caret position nearest to a point
  double caretX(size_t line);
  int wordEdge(int from, int direction) const;
  void showCaret();
  void copySelection();

  // ---- Drawing
  void paint(double scale);
  void paintCharacters(uint32_t* pixels, int width, int height, double scale);
  void drawSelection(display::Canvas& canvas, const display::RenderTransform& at);
  void drawCaret(display::Canvas& canvas, const display::RenderTransform& at);

  std::u16string text_;
  String string_ = ""_s;  // text_ as a String
  String html_;           // value that was set as htmlText; null once the text has changed
  std::vector<TextSpan> spans_;
  Ref<TextFormat> default_;
  double width_ = 100, height_ = 100;
  int anchor_ = 0, caret_ = 0;  // the two ends of the selection, in any order
  int caretShown_ = 0;          // time when the caret last moved, which restarts its blinking
  bool focused_ = false;

  TextLayout layout_;
  bool arranged_ = false;
  bool painted_ = false;
  Ref<display::BitmapData> bitmap_;
  double bitmapScale_ = 1;
  int bitmapWidth_ = 0, bitmapHeight_ = 0;  // size of the used part of bitmap_
};

}  // namespace openfl::text
