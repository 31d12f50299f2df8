// Letters from a picture, each a frame with the way to the next letter.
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
  int minOffsetX = 0;  // how far a letter reaches to the left of its place
  int spaceWidth = 0;
  Map<int, Ref<FlxFrame>> charMap = Map<int, Ref<FlxFrame>>::make();
  Map<int, int> charAdvance = Map<int, int>::make();

  // The one that comes with the framework, 8 pixels high.
  static Ref<FlxBitmapFont> getDefaultFont();
  // A picture and its description, as text or XML: "info", "common", "char" and "kerning".
  static Ref<FlxBitmapFont> fromAngelCode(const Value& source, const Value& data);
  // Letters side by side on a background, which is the colour of the first pixel or charBGColor.
  static Ref<FlxBitmapFont> fromXNA(const Value& source, const String& letters = nullptr, int charBGColor = 0);
  // A grid of equal cells.
  static Ref<FlxBitmapFont> fromMonospace(const Value& source, const String& letters, const Ref<FlxBasePoint>& charSize,
                                          const Ref<FlxRect>& region = nullptr,
                                          const Ref<FlxBasePoint>& spacing = nullptr);

  bool charExists(int charCode) { return charMap.exists(charCode); }
  Ref<FlxFrame> getCharFrame(int charCode) { return charMap.get(charCode); }
  int getCharAdvance(int charCode) { return charAdvance.get(charCode); }
  int getCharWidth(int charCode);
  int getKerning(int first, int second);  // to add between the two
  void destroy() override;

 private:
  // The font that was made in the same way before, or a new one that "fill" gives its letters.
  template <class Fill>
  static Ref<FlxBitmapFont> from(const Ref<FlxGraphic>& graphic, const String& recipe, Fill fill);
  void addChar(int code, const Ref<FlxRect>& region, double offsetX, double offsetY, int advance);
  void readLine(std::string_view line);
  String recipe_;
  std::unordered_map<uint64_t, int> kerning_;
};

}  // namespace flixel::graphics::frames
