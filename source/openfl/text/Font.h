// Fonts, found by name: a registered font, a font file, or else a system font, so that text is visible even if its font
// is missing.
#pragma once

#include "openfl/text/Companions.h"

class Bytes;

namespace lime::text {
class Font;
}

namespace openfl::text {

class Font : public Object {
 public:
  // Family and style, so that several files of one family can be registered: "Roboto", "Roboto Bold".
  String fontName;
  int fontStyle = FontStyle::REGULAR;
  int fontType = FontType::EMBEDDED;
  Ref<lime::text::Font> __font;  // null if no file was loaded

  void construct(const String& name = {}) { fontName = name; }
  // Both log an error and return null if the data isn't a font.
  static Ref<Font> fromBytes(const Ref<Bytes>& bytes);
  static Ref<Font> fromFile(const String& path);
  static Array<Ref<Font>> enumerateFonts(bool enumerateDeviceFonts = false);
  // Registers a Font object, or a class derived from Font. Replaces a registered font of the same name.
  static void registerFont(const Value& font);
  void __fromLimeFont(const Ref<lime::text::Font>& font);

  // Finds the font to draw text with: the bold or italic variant if it is registered, else the regular font. Null only
  // if the system has no font at all.
  HIDDEN static Ref<lime::text::Font> find(const String& name, bool bold = false, bool italic = false);
  // Assigns the font to a file or asset id: text whose font name is this "path" uses the font, even if other fonts of
  // the family are registered.
  HIDDEN static void assign(const String& path, const Ref<Font>& font);
  // Fallback font with a glyph for this character; null if there is none.
  HIDDEN static Ref<lime::text::Font> fallbackFor(char32_t character);
};

}  // namespace openfl::text
