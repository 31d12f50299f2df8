// Bitmap font: a frame and an advance width for each character.
#pragma once

#include <unordered_map>

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace openfl::display {
class BitmapData;
}

namespace flixel::graphics::frames {

class FlxBitmapFont : public FlxFramesCollection {
 public:
  using Self = FlxBitmapFont;
  static constexpr const char* DEFAULT_CHARS =
      " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~";

  int size = 0;
  int lineHeight = 0;
  bool bold = false, italic = false;
  String fontName;
  int numLetters = 0;
  int minOffsetX = 0;  // the smallest x offset of all characters; 0 or less
  int spaceWidth = 0;
  Map<int, Ref<FlxFrame>> charMap = Map<int, Ref<FlxFrame>>::make();
  Map<int, int> charAdvance = Map<int, int>::make();

  // The built-in font, 8 pixels high.
  static Ref<FlxBitmapFont> getDefaultFont();
  // Reads a font in the AngelCode format. "source" is the image with the characters. "data" is the font file (.fnt)
  // with the elements "info", "common", "char" and "kerning": its text, XML object or asset id.
  static Ref<FlxBitmapFont> fromAngelCode(const Value& source, const Value& data);
  // Finds the characters by the background between them, which has the colour of the first pixel. That colour and
  // charBGColor become transparent.
  static Ref<FlxBitmapFont> fromXNA(const Value& source, const String& letters = nullptr, int charBGColor = 0);
  // Reads the characters from a grid of equal cells.
  static Ref<FlxBitmapFont> fromMonospace(const Value& source, const String& letters, const Ref<FlxBasePoint>& charSize,
                                          const Ref<FlxRect>& region = nullptr,
                                          const Ref<FlxBasePoint>& spacing = nullptr);

  bool charExists(int charCode) { return charMap.exists(charCode); }
  Ref<FlxFrame> getCharFrame(int charCode) { return charMap.get(charCode); }
  int getCharAdvance(int charCode) { return charAdvance.get(charCode); }
  int getCharWidth(int charCode);
  int getKerning(int first, int second);  // pixels to add between the two characters
  void destroy() override;

 private:
  // Returns the font that is cached in the graphic under the key "recipe", or a new font, to which "fill" adds the
  // characters.
  template <class Fill>
  static Ref<FlxBitmapFont> from(const Ref<FlxGraphic>& graphic, const String& recipe, Fill fill);
  void addChar(int code, const Ref<FlxRect>& region, double offsetX, double offsetY, int advance);
  void readLine(std::string_view line);
  String recipe_;
  std::unordered_map<uint64_t, int> kerning_;
};

}  // namespace flixel::graphics::frames
