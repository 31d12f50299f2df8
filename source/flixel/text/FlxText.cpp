/*
 * Shows text through a text field that is laid out at once, but drawn into the sprite's bitmap
 * only on demand. Setters that affect the layout go through change(), which edits the field, sets
 * _regen and measures the new size, while border setters only set _regen. draw(), get_pixels() and
 * get_graphic() call drawFrame(), which also looks for changes that no setter has seen and then
 * lets regenGraphic() redraw the border and the text. applyFormats() puts the default format and
 * the ranges on the field, and leaves copies in appliedFormats_ for the next comparison.
 */
#include "flixel/text/FlxText.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/text/Font.h"
#include "openfl/text/TextField.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"

namespace flixel::text {

using openfl::display::BitmapData;
using openfl::text::TextFieldAutoSize;
using openfl::text::TextFormat;
using openfl::text::TextFormatAlign;
using util::FlxColor;

// Shared by all texts, so regenGraphic() resets it for each redraw. It hides FlxSprite::_matrix,
// which drawComplex() has to name explicitly.
const Ref<FlxMatrix> FlxText::_matrix = make<FlxMatrix>();

void FlxText::construct(double x, double y, double fieldWidth, const String& text, int size, bool) {
  FlxSprite::construct(x, y);
  shadowOffset = FlxPoint::get(1, 1);
  textField = make<openfl::text::TextField>();
  textField->selectable = false;
  textField->multiline = true;
  textField->autoSize = TextFieldAutoSize::LEFT;
  _defaultFormat = make<TextFormat>(String(), size, 0xffffff);
  allowCollisions = util::FlxDirectionFlags::NONE;
  moves = false;
  // The setters from here on work on the text field and the default format, so both have to exist
  // by now.
  set_font(nullptr);
  set_fieldWidth(fieldWidth);
  set_text(text ? text : ""_s);
}

void FlxText::destroy() {
  // A null text field makes change(), drawFrame() and regenGraphic() return at once.
  textField = nullptr;
  _defaultFormat = nullptr;
  _formatRanges = nullptr;
  _borderPixels = nullptr;
  appliedFormats_.clear();
  FlxSprite::destroy();
}

// Applies a change and updates the size at once, because layouts depend on it. The bitmap is redrawn when it is next
// needed.
template <class Change>
void FlxText::change(Change change) {
  if (!textField) return;
  change();
  _regen = true;
  measure();
}

void FlxText::formatChanged() {
  change([&] {
    textField->defaultTextFormat = _defaultFormat;
    applyFormats();
  });
}

void FlxText::measure() {
  // A width of 99.2 becomes 100, and an empty text still gets at least 1 pixel for its bitmap. A
  // fieldHeight_ above 0 replaces the field's own height.
  int newWidth = std::max(1, static_cast<int>(std::ceil(textField->width)));
  int newHeight = std::max(1, static_cast<int>(std::ceil(fieldHeight_ > 0 ? fieldHeight_ : textField->height)));
  // Keeps a hit box or origin that the game has set itself, as long as the size of the text stays
  // the same.
  if (newWidth == frameWidth && newHeight == frameHeight) return;
  frameWidth = newWidth;
  frameHeight = newHeight;
  width = newWidth;
  height = newHeight;
  centerOrigin();
}

// Extra pixels on each side of the bitmap, for borders that are wider than the text field's own margin of 2 pixels.
// They don't count towards the sprite's size.
int FlxText::margin() const {
  if (borderStyle.value == FlxTextBorderStyle::NONE) return 0;
  double reach = borderSize.value;
  if (borderStyle.value == FlxTextBorderStyle::SHADOW)
    reach *= std::max(std::fabs(shadowOffset->x), std::fabs(shadowOffset->y));
  // An outline of size 5 needs 3 extra pixels; a shadow of size 2 with an offset of (1, 3) reaches
  // 6 pixels and needs 4.
  return std::clamp(static_cast<int>(std::ceil(reach)) - 2, 0, 256);
}

void FlxText::regenGraphic() {
  if (!textField || !_regen) return;
  _regen = false;
  measure();
  constexpr int limit = 8192;  // not all GPUs support larger textures, and a mod's text may have any length
  int room = margin();
  auto pixels = [&](int size) { return std::min(static_cast<int>(std::ceil((size + 2 * room) * pixelScale)), limit); };
  const int pictureWidth = pixels(frameWidth), pictureHeight = pixels(frameHeight);
  Ref<BitmapData> picture = graphic ? graphic->bitmap.value : nullptr;
  if (picture && picture->width == pictureWidth && picture->height == pictureHeight && drawnPixelScale_ == pixelScale) {
    picture->fillRect(picture->rect, 0);
  } else {
    drawnPixelScale_ = pixelScale;
    picture = make<BitmapData>(pictureWidth, pictureHeight, true, 0);
    auto made = graphics::FlxGraphic::fromBitmapData(picture, false, "text", false);
    // Setting "frames" resets hit box, origin and frame size: keep their current values.
    double oldWidth = width, oldHeight = height, originX = origin->x, originY = origin->y;
    int fieldWidth = frameWidth, fieldHeight = frameHeight;
    Ref<FlxFrame> whole = made->get_imageFrame()->frame;
    // The frame is described in unscaled units, though the bitmap has pixelScale times as many
    // pixels; drawComplex() evens that out. The negative offset keeps the text in place when the
    // bitmap has a margin.
    whole->sourceSize->set(fieldWidth, fieldHeight);
    whole->offset->set(-room, -room);
    frames = made->get_imageFrame();
    width = oldWidth;
    height = oldHeight;
    origin->set(originX, originY);
  }
  _matrix->identity();
  _matrix->translate(room, room);
  _hasBorderAlpha = FlxColor(borderColor).alpha() < 255;
  if (!textField->text->isEmpty()) {
    // May leave the field in the border's colors, so applyFormats() has to restore the text's own
    // colors before drawField().
    applyBorderStyle();
    applyFormats();
    if (_borderPixels) {
      // The border was collected in opaque colors and is faded as a whole here. Fading each copy
      // instead would make the places where copies overlap look denser.
      auto fade = make<openfl::geom::ColorTransform>(1, 1, 1, FlxColor(borderColor).alphaFloat());
      picture->draw(_borderPixels.get(), nullptr, fade);
      _borderPixels = nullptr;
    }
    drawField(picture.get());
  }
  resetFrame();
}

void FlxText::drawField(BitmapData* target) {
  if (!target) throwNullReference();
  static const Ref<FlxMatrix> enlarged = make<FlxMatrix>();
  // The position is rounded to whole pixels of the bitmap: a margin of 3 at a pixelScale of 1.5
  // gives 4.5, which is drawn at 5.
  enlarged->setTo(pixelScale, 0, 0, pixelScale, std::round(_matrix->tx * pixelScale),
                  std::round(_matrix->ty * pixelScale));
  target->draw(textField.get(), pixelScale == 1 ? _matrix : enlarged);
}

void FlxText::drawComplex(FlxCamera* camera) {
  if (!visibleFrame_) return;
  FlxMatrix& matrix = *FlxSprite::_matrix;
  computeTransform(&matrix, camera);
  // The bitmap has pixelScale pixels per unit, so the matrix shrinks it back to its normal size.
  // tx and ty hold a position, not a scale, and stay as they are.
  matrix.a /= pixelScale;
  matrix.b /= pixelScale;
  matrix.c /= pixelScale;
  matrix.d /= pixelScale;
  drawVisibleFrame(&matrix, camera);
}

void FlxText::applyBorderStyle() {
  if (borderStyle.value == FlxTextBorderStyle::NONE || FlxColor(borderColor).alpha() == 0) return;
  if (_hasBorderAlpha) _borderPixels = make<BitmapData>(graphic->width, graphic->height, true, 0);
  // Size 6 with quality 0.5 makes 3 passes, at distances 2, 4 and 6. Quality 0 still makes one
  // pass, at the full size.
  int iterations = std::max(1, static_cast<int>(borderSize * borderQuality));
  double step = borderSize / iterations;
  applyFormats(nullptr, true);
  // Offsets from each copy of the text to the next copy. After the last copy, translate() moves back to the text's
  // position.
  static constexpr int outline[][2] = {{-1, -1}, {1, 0}, {1, 0}, {0, 1}, {0, 1}, {-1, 0}, {-1, 0}, {0, -1}};
  static constexpr int fast[][2] = {{-1, -1}, {2, 0}, {0, 2}, {-2, 0}};
  for (int i = 1; i <= iterations; ++i) {
    double d = i * step;
    switch (borderStyle.value) {
      case FlxTextBorderStyle::SHADOW:
        copyTextWithOffset(shadowOffset->x * d, shadowOffset->y * d);
        // copyTextWithOffset() leaves _matrix moved, so each style has to undo its steps, or the
        // next pass and the text itself would be drawn in the wrong place.
        _matrix->translate(-shadowOffset->x * d, -shadowOffset->y * d);
        break;
      case FlxTextBorderStyle::OUTLINE:
        for (auto [x, y] : outline) copyTextWithOffset(x * d, y * d);
        _matrix->translate(d, 0);
        break;
      case FlxTextBorderStyle::OUTLINE_FAST:
        for (auto [x, y] : fast) copyTextWithOffset(x * d, y * d);
        _matrix->translate(d, -d);
        break;
      case FlxTextBorderStyle::NONE: return;
    }
  }
}

void FlxText::copyTextWithOffset(double x, double y) {
  _matrix->translate(x, y);
  Ref<BitmapData> target = _borderPixels ? _borderPixels : graphic->bitmap.value;
  drawField(target.get());
}

// Returns the start and end of a range within the current text. A negative "end" means the end of the text.
static std::pair<int, int> rangeOf(const Ref<FlxTextFormatRange>& range, int length) {
  int start = range->range.get<int>("start"_s), end = range->range.get<int>("end"_s, -1);
  return {std::max(start, 0), end < 0 ? length : std::min(end, length)};
}

void FlxText::applyFormats(const Ref<TextFormat>& formatAdjusted, bool useBorderColor) {
  Ref<TextFormat> format = (formatAdjusted ? formatAdjusted : _defaultFormat)->clone();
  if (useBorderColor) format->color = FlxColor(borderColor).rgb();
  int length = textField->length;
  // The default format covers the whole text first and the ranges follow in order, so that a later
  // range wins where two overlap.
  if (length > 0) textField->setTextFormat(format, 0, length);
  appliedFormats_.clear();
  for (const Ref<FlxTextFormatRange>& range : _formatRanges) {
    auto [start, end] = rangeOf(range, length);
    const TextFormat& own = *range->format->format;
    // Stores a copy, because formatsChanged() couldn't notice an edit of the format if both were
    // the same object. Empty ranges are stored as well, since that method expects one entry per
    // range.
    appliedFormats_.push_back({own.clone(), range->format->borderColor, start, end});
    if (start >= end) continue;
    format = own.clone();
    int border = range->format->borderColor;
    // A range's border color of 0 stands for the border color of the whole text.
    if (useBorderColor) format->color = FlxColor(border ? border : borderColor.value).rgb();
    textField->setTextFormat(format, start, end);
  }
}

bool FlxText::formatsChanged() {
  // Finds formats and ranges that were edited in place, where no setter could set _regen.
  if (!_formatRanges || appliedFormats_.size() != static_cast<size_t>(_formatRanges.length())) return true;
  int length = appliedFormats_.empty() ? 0 : textField->length.get();
  for (size_t i = 0; i < appliedFormats_.size(); ++i) {
    Ref<FlxTextFormatRange> range = _formatRanges[static_cast<int>(i)];
    auto [start, end] = rangeOf(range, length);
    const AppliedFormat& was = appliedFormats_[i];
    if (start != was.start || end != was.end || range->format->borderColor != was.borderColor ||
        !range->format->format->equals(*was.format))
      return true;
  }
  return false;
}

void FlxText::drawFrame(bool force) {
  if (!textField) return;
  const std::pair<double, double> shadow(shadowOffset->x, shadowOffset->y);
  // The order matters: the exchange has to run each time to remember the shadow's offset, which
  // can change without a setter. The longer comparison of formats comes last and is skipped when a
  // redraw is due anyway.
  _regen = std::exchange(shadow_, shadow) != shadow || _regen || force || formatsChanged();
  regenGraphic();
}

void FlxText::draw() {
  drawFrame();
  FlxSprite::draw();
}

Ref<BitmapData> FlxText::get_pixels() {
  drawFrame();
  return FlxSprite::get_pixels();
}

Ref<FlxGraphic> FlxText::get_graphic() {
  drawFrame();
  return graphic;
}

void FlxText::updateColorTransform() {
  if (!colorTransform) return;
  // The color is already part of the drawn text, so tinting the sprite as well would apply it
  // twice. Only alpha is left to the sprite.
  colorTransform->redMultiplier = colorTransform->greenMultiplier = colorTransform->blueMultiplier = 1;
  colorTransform->alphaMultiplier = alpha;
}

// ---- Formats

Ref<FlxText> FlxText::addFormat(const Ref<FlxTextFormat>& format, int start, int end) {
  if (!format) return this;
  _formatRanges.push(make<FlxTextFormatRange>(format, start, end));
  formatChanged();
  return this;
}

Ref<FlxText> FlxText::removeFormat(const Ref<FlxTextFormat>& format, Null<int> start, Null<int> end) {
  auto kept = Array<Ref<FlxTextFormatRange>>::make();
  int length = textField->length;
  int from = start.value_or(0), to = end && *end >= 0 ? *end : length;
  for (const Ref<FlxTextFormatRange>& range : _formatRanges) {
    if (range->format != format) {
      kept.push(range);
      continue;
    }
    if (!start && !end) continue;
    auto [first, last] = rangeOf(range, length);
    // Keeps what lies outside the removed part: removing 3 to 6 from a range of 0 to 10 leaves 0
    // to 3 and 6 to 10. An open end becomes a fixed one here, since rangeOf() replaces it by the
    // current length.
    if (first < from) kept.push(make<FlxTextFormatRange>(format, first, std::min(last, from)));
    if (last > to) kept.push(make<FlxTextFormatRange>(format, std::max(first, to), last));
  }
  _formatRanges = kept;
  formatChanged();
  return this;
}

Ref<FlxText> FlxText::clearFormats() {
  _formatRanges = Array<Ref<FlxTextFormatRange>>::make();
  formatChanged();
  return this;
}

Ref<FlxText> FlxText::applyMarkup(const String& input, const Array<Ref<FlxTextFormatMarkerPair>>& rules) {
  // Collects all markers in text order first, because removing a marker shifts the text after it.
  struct Mark {
    int position, length, rule;
  };
  // With "*" as the marker, "a *b* c" has marks at 2 and 4. The result is "a b c" with a range
  // from 2 to 3, as ranges count positions in the text without its markers.
  std::vector<Mark> marks;
  String text = input ? input : ""_s;
  for (int rule = 0; rules && rule < rules.length(); ++rule) {
    const String marker = rules[rule] ? rules[rule]->marker : nullptr;
    if (marker.isEmpty()) continue;
    std::vector<Mark> found;
    for (int at = text.indexOf(marker); at >= 0; at = text.indexOf(marker, at + marker.length()))
      found.push_back({at, marker.length(), rule});
    if (found.size() % 2) found.pop_back();  // a marker that isn't closed is plain text
    marks.insert(marks.end(), found.begin(), found.end());
  }
  // Stable, so that of two markers at the same position, the one from the earlier rule comes first
  // and wins.
  std::stable_sort(marks.begin(), marks.end(), [](const Mark& a, const Mark& b) { return a.position < b.position; });
  _formatRanges = Array<Ref<FlxTextFormatRange>>::make();
  // For each rule, where its open range starts in the shown text, or -1 while none is open.
  std::vector<int> opened(rules ? rules.length() : 0, -1);
  String shown = ""_s;
  int copied = 0;
  for (const Mark& mark : marks) {
    if (mark.position < copied) continue;  // part of a longer marker
    shown += text.substring(copied, mark.position);
    copied = mark.position + mark.length;
    int& start = opened[mark.rule];
    if (start >= 0) _formatRanges.push(make<FlxTextFormatRange>(rules[mark.rule]->format, start, shown.length()));
    start = start >= 0 ? -1 : shown.length();
  }
  set_text(shown + text.substring(copied));
  return this;
}

Ref<FlxText> FlxText::setFormat(const String& font, int size, int color, const String& alignment,
                                Null<FlxTextBorderStyle> borderStyle, int borderColor, bool) {
  // Size and alignment are written straight into the format. Setting the font below applies them
  // along with it, even if the font stays the same.
  _defaultFormat->size = size;
  _defaultFormat->align = TextFormatAlign::fromString(alignment);
  this->color = color;
  this->font = font;
  setBorderStyle(borderStyle.value_or(FlxTextBorderStyle::NONE), borderColor, borderSize, borderQuality);
  return this;
}

Ref<FlxText> FlxText::setBorderStyle(FlxTextBorderStyle style, int color, double size, double quality) {
  borderStyle = style;
  borderColor = color;
  borderSize = size;
  borderQuality = quality;
  return this;
}

// ---- Properties

String FlxText::get_text() { return textField ? textField->text.get() : nullptr; }
String FlxText::set_text(const String& value) {
  if (textField && textField->text == value) return value;
  change([&] {
    textField->text = value ? value : ""_s;
    // The ranges are applied again, because their ends depend on the length of the text.
    applyFormats();
  });
  return value;
}

int FlxText::get_size() { return _defaultFormat->size.value_or(0); }
int FlxText::set_size(int value) {
  _defaultFormat->size = value;
  formatChanged();
  return value;
}

String FlxText::get_font() { return font_; }
String FlxText::set_font(const String& value) {
  // Stays the requested name even if loading fails below, so get_font() may differ from the font
  // in use.
  font_ = value ? value : defaultFont;
  String name = font_;
  // Loads the font as an asset if there is one, because a font in a zipped mod isn't a file on disk.
  const bool isFile = name && (name.view().ends_with(".ttf") || name.view().ends_with(".otf"));
  // A missing font file is requested as an asset, too, so that the log reports it.
  if (name && (openfl::utils::Assets::exists(name, "FONT") || (isFile && !files::isFile(name.view())))) {
    Ref<openfl::text::Font> loaded = openfl::utils::Assets::getFont(name);
    openfl::text::Font::registerFont(Value(loaded));
    openfl::text::Font::assign(name, loaded);
    if (!loaded || !loaded->__font) name = ""_s;  // damaged: use the default font
  }
  _defaultFormat->font = name;
  formatChanged();
  return value;
}

bool FlxText::get_bold() { return _defaultFormat->bold.value_or(false); }
bool FlxText::set_bold(bool value) {
  _defaultFormat->bold = value;
  formatChanged();
  return value;
}
bool FlxText::get_italic() { return _defaultFormat->italic.value_or(false); }
bool FlxText::set_italic(bool value) {
  _defaultFormat->italic = value;
  formatChanged();
  return value;
}
bool FlxText::get_underline() { return _defaultFormat->underline.value_or(false); }
bool FlxText::set_underline(bool value) {
  _defaultFormat->underline = value;
  formatChanged();
  return value;
}

String FlxText::get_alignment() {
  String name = TextFormatAlign::toString(_defaultFormat->align);
  return name ? name : "left"_s;
}
String FlxText::set_alignment(const String& value) {
  _defaultFormat->align = TextFormatAlign::fromString(value);
  formatChanged();
  return value;
}

double FlxText::get_letterSpacing() { return _defaultFormat->letterSpacing.value_or(0); }
double FlxText::set_letterSpacing(double value) {
  _defaultFormat->letterSpacing = value;
  formatChanged();
  return value;
}

int FlxText::set_color(int value) {
  // Compares without alpha, since the format stores only RGB, while the property keeps the full
  // value.
  if (_defaultFormat && _defaultFormat->color != FlxColor(value).rgb()) {
    _defaultFormat->color = FlxColor(value).rgb();
    formatChanged();
  }
  return color.value = value;
}

FlxTextBorderStyle FlxText::set_borderStyle(FlxTextBorderStyle value) {
  // Borders don't count towards the measured size, so a redraw is enough. A redraw that is already
  // due stays due.
  _regen = _regen || value != borderStyle.value;
  return borderStyle.value = value;
}
int FlxText::set_borderColor(int value) {
  _regen = _regen || value != borderColor;
  return borderColor.value = value;
}
double FlxText::set_borderSize(double value) {
  _regen = _regen || value != borderSize;
  return borderSize.value = value;
}
double FlxText::set_borderQuality(double value) {
  value = std::clamp(value, 0.0, 1.0);
  _regen = _regen || value != borderQuality;
  return borderQuality.value = value;
}

bool FlxText::get_wordWrap() { return textField->wordWrap; }
bool FlxText::set_wordWrap(bool value) {
  change([&] { textField->wordWrap = value; });
  return value;
}

double FlxText::get_fieldWidth() { return textField ? textField->width.get() : 0; }
double FlxText::set_fieldWidth(double value) {
  change([&] {
    // With 0 or less, the field's width follows its text and lines don't wrap. Otherwise the width
    // is fixed and only the height follows the text, as usual for a wrapping text field with
    // autoSize.
    autoSize_ = value <= 0;
    textField->wordWrap = !autoSize_;
    if (!autoSize_) textField->width = value;
  });
  return value;
}

double FlxText::get_fieldHeight() { return fieldHeight_ > 0 ? fieldHeight_ : textField->height.get(); }
double FlxText::set_fieldHeight(double value) {
  // 0 stands for the height of the text itself, and negative values end up there, too.
  change([&] { fieldHeight_ = std::fmax(value, 0); });
  return value;
}

bool FlxText::get_autoSize() { return autoSize_; }
bool FlxText::set_autoSize(bool value) {
  // Turning it off fixes the current width: a field that is 120 wide stays so, and longer lines
  // wrap.
  set_fieldWidth(value ? 0 : get_fieldWidth());
  return value;
}

}  // namespace flixel::text
