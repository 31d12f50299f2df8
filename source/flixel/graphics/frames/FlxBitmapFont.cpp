/*
 * Builds bitmap fonts from a sheet: drawn from the default text font, described by AngelCode data,
 * found by scanning for background, or cut from a grid. Each maker passes a graphic and a recipe
 * string to from(), which returns that graphic's font with an equal recipe or runs the maker's
 * fill function on a new one. The fill functions register characters through addChar(), which
 * keeps the frame map and the advance map in step.
 */
#include "flixel/graphics/frames/FlxBitmapFont.h"

#include "flixel/FlxG.h"
#include "flixel/system/FlxAssets.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Matrix.h"
#include "openfl/text/TextField.h"
#include "runtime/Std.h"
#include "runtime/Xml.h"

namespace flixel::graphics::frames {

using openfl::display::BitmapData;

template <class Fill>
Ref<FlxBitmapFont> FlxBitmapFont::from(const Ref<FlxGraphic>& graphic, const String& recipe, Fill fill) {
  if (!graphic || !graphic->bitmap) return nullptr;
  Ref<FlxFrameCollectionType> type = FlxFrameCollectionType::FONT();
  for (Ref<FlxFramesCollection> known : graphic->getFramesCollections(type))
    if (auto font = known.as<FlxBitmapFont>(); font && font->recipe_ == recipe) return font;
  auto font = make<FlxBitmapFont>(graphic, type);
  font->recipe_ = recipe;
  fill(*font);
  font->numLetters = font->numFrames;
  // A maker that has set spaceWidth keeps it. Otherwise the advance of the space character is
  // used, or without one a third of the size: 32 gives 10, and sizes below 3 give 1.
  if (font->spaceWidth == 0)
    font->spaceWidth = font->charExists(' ') ? font->getCharAdvance(' ') : std::max(font->size / 3, 1);
  return font;
}

void FlxBitmapFont::destroy() {
  charMap = nullptr;
  charAdvance = nullptr;
  FlxFramesCollection::destroy();
}

void FlxBitmapFont::addChar(int code, const Ref<FlxRect>& region, double offsetX, double offsetY, int advance) {
  // The first entry for a code wins. A repeated letter in a grid or scan still uses up its cell,
  // but adds nothing.
  if (charMap.exists(code)) return;
  minOffsetX = std::min(minOffsetX, static_cast<int>(offsetX));
  String name = String::fromCharCode(code);
  charMap.set(code, addAtlasFrame(region, FlxPoint::weak(region->width + offsetX, region->height + offsetY),
                                  FlxPoint::weak(offsetX, offsetY), name));
  charAdvance.set(code, advance);
}

int FlxBitmapFont::getCharWidth(int charCode) {
  Ref<FlxFrame> frame = getCharFrame(charCode);
  return frame ? static_cast<int>(frame->sourceSize->x) : 0;
}

// Packs both codes into one key, the first in the upper 32 bits, so the order counts. The second
// goes through uint32_t because a negative value would otherwise be sign-extended over the upper
// half.
static uint64_t pair(int first, int second) {
  return static_cast<uint64_t>(first) << 32 | static_cast<uint32_t>(second);
}

int FlxBitmapFont::getKerning(int first, int second) {
  auto found = kerning_.empty() ? kerning_.end() : kerning_.find(pair(first, second));
  return found == kerning_.end() ? 0 : found->second;
}

// Draws the characters of the default text font into one bitmap, side by side.
Ref<FlxBitmapFont> FlxBitmapFont::getDefaultFont() {
  static const String key = "default bitmap font";
  Ref<FlxGraphic> graphic = FlxG::bitmap->get(key);
  constexpr int cell = 16;
  auto field = make<openfl::text::TextField>();
  field->defaultTextFormat = make<openfl::text::TextFormat>(String(), 8, 0xffffff);
  const String letters = DEFAULT_CHARS;
  auto widthOf = [&](const String& text) {
    field->text = text;
    return static_cast<int>(field->textWidth + 0.5);
  };
  if (!graphic) {
    auto picture = make<BitmapData>(cell * letters.length(), cell, true, 0);
    for (int i = 0; i < letters.length(); ++i) {
      field->text = letters.charAt(i);
      // A text field starts its text 2 pixels in from its left and top edges, so the letter is
      // shifted back by 2 to begin at the corner of its cell: index 3 is drawn at x = 46.
      picture->draw(field.get(), make<openfl::geom::Matrix>(1, 0, 0, 1, i * cell - 2, -2));
    }
    graphic = FlxGraphic::fromBitmapData(picture, false, key);
    graphic->persist = true;
    graphic->destroyOnNoUse = false;
  }
  return from(graphic, key, [&](FlxBitmapFont& font) {
    font.fontName = "default";
    font.size = 8;
    font.lineHeight = static_cast<int>(field->textHeight + 0.5);
    const int around = widthOf("||");  // a space is measured between two bars, because alone it has no width
    for (int i = 0; i < letters.length(); ++i) {
      const int advance = letters.unitAt(i) == ' ' ? widthOf("| |") - around : widthOf(letters.charAt(i));
      // The region is one column wider than the advance but stops at the next cell: an advance of
      // 5 gives 6 pixels, one of 20 gives 16.
      font.addChar(letters.unitAt(i), FlxRect::weak(i * cell, 0, std::min(advance + 1, cell), cell), 0, 0, advance);
    }
  });
}

// Reads one element of an AngelCode font file, either in the text form (char id=65 x=0 y=0 width=8 ...) or in the XML
// form without the "<".
void FlxBitmapFont::readLine(std::string_view line) {
  // The name must follow a space and be followed by an equals sign, so a search for x passes over
  // xoffset, and one for id passes over the middle of width. A quoted value may contain spaces;
  // without its closing quote it counts as empty.
  auto text = [line](std::string_view name) -> std::string_view {
    for (size_t at = line.find(name); at != line.npos; at = line.find(name, at + 1)) {
      const size_t value = at + name.size() + 1;
      if (at == 0 || line[at - 1] != ' ' || value >= line.size() || line[value - 1] != '=') continue;
      if (line[value] != '"') return line.substr(value, line.find_first_of(" \r", value) - value);
      const size_t end = line.find('"', value + 1);
      return end == line.npos ? std::string_view() : line.substr(value + 1, end - value - 1);
    }
    return {};
  };
  auto number = [&](std::string_view name) {
    const double value = Std::readFloat(text(name));
    return value == value ? static_cast<int>(std::clamp(value, -1e6, 1e6)) : 0;
  };
  // The space after each keyword keeps the "chars" and "kernings" count lines from being read as
  // entries.
  if (line.starts_with("info ")) {
    fontName = text("face");
    size = std::abs(number("size"));
    bold = number("bold") != 0;
    italic = number("italic") != 0;
  } else if (line.starts_with("common ")) {
    lineHeight = number("lineHeight");
  } else if (line.starts_with("char ")) {
    const int code = text("id").empty() && !text("letter").empty() ? String(text("letter")).unitAt(0) : number("id");
    if (code >= 0)
      addChar(code, FlxRect::weak(number("x"), number("y"), number("width"), number("height")), number("xoffset"),
              number("yoffset"), number("xadvance"));
  } else if (line.starts_with("kerning ")) {
    kerning_[pair(number("first"), number("second"))] = number("amount");
  }
}

Ref<FlxBitmapFont> FlxBitmapFont::fromAngelCode(const Value& source, const Value& data) {
  String text = data.to<Ref<Xml>>() ? data.toString() : data.to<String>();
  if (text.indexOf("char ") < 0) text = system::FlxAssets::getText(text);
  return from(FlxG::bitmap->add(source), "described", [&](FlxBitmapFont& font) {
    std::string_view rest = text.view();
    while (!rest.empty()) {
      // Cuts at line ends for the text form and at opening angle brackets for the XML form, so
      // that a piece starts with its element name. The last piece may have no delimiter, hence the
      // limits to the remaining size.
      const size_t end = std::min(rest.find_first_of("<\n"), rest.size());
      font.readLine(rest.substr(0, end));
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
  });
}

// Scans row by row: a pixel that isn't background begins a character, which extends to the next background pixel on the
// right and below.
Ref<FlxBitmapFont> FlxBitmapFont::fromXNA(const Value& source, const String& chosen, int charBGColor) {
  const String letters = chosen ? chosen : String(DEFAULT_CHARS);
  return from(FlxG::bitmap->add(source), "xna "_s + letters, [&](FlxBitmapFont& font) {
    Ref<BitmapData> picture = font.parent->bitmap;
    const int wide = picture->width, high = picture->height;
    const int background = picture->getPixel32(0, 0);
    int found = 0;
    for (int y = 0; y < high && found < letters.length(); ++y)
      for (int x = 0; x < wide && found < letters.length(); ++x) {
        if (picture->getPixel32(x, y) == background) continue;
        // The width is measured along the top row and the height down the left column, so a
        // background pixel in either ends the character there. A block in columns 1 to 8 and rows
        // 1 to 12 gives the region 1, 1, 8, 12.
        const int left = x, next = [&] {
          int at = x;
          while (at < wide && picture->getPixel32(at, y) != background) ++at;
          return at;
        }();
        x = next;
        if (y > 0 && picture->getPixel32(left, y - 1) != background) continue;  // belongs to a character found above
        int bottom = y;
        while (bottom < high && picture->getPixel32(left, bottom) != background) ++bottom;
        font.addChar(letters.unitAt(found++), FlxRect::weak(left, y, next - left, bottom - y), 0, 0, next - left);
        font.lineHeight = font.size = std::max(font.size, bottom - y);
      }
    // Must follow the scan, which needs the background colour to find the gaps. This changes the
    // graphic's own bitmap.
    for (int color : {background, charBGColor})
      if (color) picture->threshold(picture, picture->rect, make<openfl::geom::Point>(), "==", color, 0);
  });
}

Ref<FlxBitmapFont> FlxBitmapFont::fromMonospace(const Value& source, const String& chosen,
                                                const Ref<FlxBasePoint>& charSize, const Ref<FlxRect>& region,
                                                const Ref<FlxBasePoint>& spacing) {
  const String letters = chosen ? chosen : String(DEFAULT_CHARS);
  Ref<FlxGraphic> graphic = FlxG::bitmap->add(source);
  if (!graphic) return nullptr;
  const int wide = std::max<int>(charSize->x, 1), high = std::max<int>(charSize->y, 1);
  const int gapX = spacing ? std::max<int>(spacing->x, 0) : 0, gapY = spacing ? std::max<int>(spacing->y, 0) : 0;
  const double left = region ? region->x : 0, top = region ? region->y : 0;
  const double right = region && region->width > 0 ? region->get_right() : graphic->width.get();
  const double bottom = region && region->height > 0 ? region->get_bottom() : graphic->height.get();
  // The recipe uses the resolved numbers, so leaving out the region and passing one that covers
  // the whole graphic find the same font.
  String recipe;
  for (double part : {double(wide), double(high), double(gapX), double(gapY), left, top, right, bottom})
    recipe = recipe + Value(part).toString() + " "_s;
  return from(graphic, recipe + letters, [&](FlxBitmapFont& font) {
    font.size = font.lineHeight = high;
    font.spaceWidth = wide;
    int next = 0;
    // Only cells that fit completely count: 100 pixels with cells of 16 and gaps of 2 hold 5,
    // starting at 0, 18, 36, 54 and 72. Letters without a cell are left out.
    for (double y = top; y + high <= bottom; y += high + gapY)
      for (double x = left; x + wide <= right && next < letters.length(); x += wide + gapX)
        font.addChar(letters.unitAt(next++), FlxRect::weak(x, y, wide, high), 0, 0, wide);
  });
}

}  // namespace flixel::graphics::frames
