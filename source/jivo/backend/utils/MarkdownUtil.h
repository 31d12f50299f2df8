// Shows Markdown in an FlxText.
//
// Headings, lists, quotes and emphasis become markers in the text ("{title}About{title}"), each with a format of its
// own. The rest of the markup is converted to HTML, of which only the plain text remains.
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
  static String prepareMarkdown(const String& markdown);  // replaces Markdown by markers
  static String parseWarnings(const String& text);        // replaces ⚠, ❌ and ✔ by markers
  // "emote" is a symbol, such as "**" or "⚠". Encloses the text from each such symbol to the next endEmote, or to the
  // end of the text, in "start" and "end". Removes "emote", and also endEmote if both are equal.
  static String parseEmote(const String& text, const String& emote, const String& start, const String& end,
                           const String& endEmote = "\n");
  static Ref<flixel::text::FlxTextFormatMarkerPair> createAdvancedMarkerPair(
      const String& marker, int color, Null<double> size = {}, Null<bool> bold = {}, Null<bool> italic = {},
      Null<bool> underline = {}, Null<int> blockIndent = {}, Null<bool> bullet = {});
};

}  // namespace jivo::backend::utils
