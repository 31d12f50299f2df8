// Markdown in a text object.
//
// Headings, lists, quotes and emphasis become markers in the text ("{title}About{title}"), each with a
// format of its own. The rest of the markup goes the way of HTML and leaves plain text.
#pragma once

#include "runtime/runtime.h"

namespace flixel::text {
class FlxText;
class FlxTextFormatMarkerPair;
}  // namespace flixel::text

namespace jivo::backend::utils {

class MarkdownUtil : public Object {
 public:
  static void applyMarkdownText(const Ref<flixel::text::FlxText>& text, const String& markdown);
  static String prepareMarkdown(const String& markdown);  // with markers
  static String parseWarnings(const String& text);        // signs of warning, failure and success, likewise
  // Puts start and end round what follows each emote, up to endEmote or the end of the text. An emote is
  // dropped, and with it an endEmote that is the same.
  static String parseEmote(const String& text, const String& emote, const String& start, const String& end,
                           const String& endEmote = "\n");
  static Ref<flixel::text::FlxTextFormatMarkerPair> createAdvancedMarkerPair(
      const String& marker, int color, Null<double> size = {}, Null<bool> bold = {}, Null<bool> italic = {},
      Null<bool> underline = {}, Null<int> blockIndent = {}, Null<bool> bullet = {});
};

}  // namespace jivo::backend::utils
