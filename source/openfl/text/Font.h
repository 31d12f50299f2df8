// Fonts that text can name. Registered ones come first; a name that looks like a path is opened as a
// file; everything else is written in a plain font of the system, so that a missing font never means
// missing text.
#pragma once

#include "openfl/text/Companions.h"

class Bytes;

namespace lime::text {
class Font;
}

namespace openfl::text {

class Font : public Object {
 public:
  // Family and style, so that the files of one family can stand side by side: "Roboto", "Roboto Bold".
  String fontName;
  int fontStyle = FontStyle::REGULAR;
  int fontType = FontType::EMBEDDED;
  Ref<lime::text::Font> __font;  // null for a font that isn't there

  void construct(const String& name = {}) { fontName = name; }
  // Null, with one line in the log, when it is no font.
  static Ref<Font> fromBytes(const Ref<Bytes>& bytes);
  static Ref<Font> fromFile(const String& path);
  static Array<Ref<Font>> enumerateFonts(bool enumerateDeviceFonts = false);
  // A font, or a class of fonts. Another one of the same name takes its place.
  static void registerFont(const Value& font);
  void __fromLimeFont(const Ref<lime::text::Font>& font);

  // What text in this font is written with: the style's own font where there is one, else the plain one.
  // Null only when the system has no font at all.
  HIDDEN static Ref<lime::text::Font> find(const String& name, bool bold = false, bool italic = false);
  // Text that names this file or asset is written in this font, whatever else of its family is registered.
  HIDDEN static void assign(const String& path, const Ref<Font>& font);
  // One that has this character, for fonts that don't; null when there is none.
  HIDDEN static Ref<lime::text::Font> fallbackFor(char32_t character);
};

}  // namespace openfl::text
