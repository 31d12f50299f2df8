/*
 * Displays Markdown by way of text markers. applyMarkdownText() first lets prepareMarkdown()
 * replace headings, lists, quotes and emphasis by markers, then has the remaining markup converted
 * to HTML and reads it back from the text field as plain text. parseWarnings() adds markers for
 * the warning symbols, and applyMarkup() finally turns all markers into formats. parseEmote() does
 * the replacing in both marker steps.
 */
#include "jivo/backend/utils/MarkdownUtil.h"

#include "flixel/text/FlxText.h"
#include "jivo/backend/utils/Markdown.h"
#include "openfl/text/TextField.h"

namespace jivo::backend::utils {

using flixel::text::FlxText;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;

String MarkdownUtil::parseEmote(const String& text, const String& emote, const String& start, const String& end,
                                const String& endEmote) {
  // An empty symbol would match at every position.
  if (text.isNull() || emote.isEmpty()) return text;
  const std::string_view sign = emote.view(), stop = endEmote ? endEmote.view() : "\n";
  auto holds = [&](std::string_view put) { return put.find(sign) != put.npos; };
  std::string result = text.str();
  for (size_t at = 0; (at = result.find(sign, at)) != result.npos;) {
    // Without a stop, the enclosed text reaches to the end.
    const size_t begin = at + sign.size(), found = std::min(result.find(stop, begin), result.size());
    // "**a**" becomes "{bold}a{bold}": begin is 2, found is 3, and the five characters are
    // replaced as a whole.
    std::string wrapped = start.str() + result.substr(begin, found - begin) + end.str();
    // If the inserted text contains the symbol "emote" itself, continues after that text, or the symbol would be
    // replaced again.
    size_t next = at + (holds(start.view()) || holds(end.view()) ? wrapped.size() : start.view().size());
    // A different stop is put back, because it may begin the next match: in "\n- a\n- b", the line
    // break after "a" belongs to the second item.
    if (stop != sign) {
      wrapped += stop;
      // Skips a stop that contains the symbol, or it would be matched as a new beginning.
      if (holds(stop)) next = at + wrapped.size();
    }
    // replace() shortens a count that goes past the end, as happens when no stop was found.
    result.replace(at, found + stop.size() - at, wrapped);
    at = next;
  }
  return String(result);
}

String MarkdownUtil::prepareMarkdown(const String& markdown) {
  // Longer symbols must come before their parts: if "*" came first, "**a**" would become two empty
  // italic pairs around "a". The markers contain neither "*" nor "_", so later rules leave them
  // whole. Starts of line rules repeat the "\n" that the symbol consumed.
  static constexpr struct {
    const char *emote, *start, *end, *endEmote;
  } kRules[] = {
      {"\n- ", "\n{ident1}&nbsp;&nbsp;• ", "{ident1}", "\n"},
      {"\n    - ", "\n{ident2}&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;• ", "{ident2}", "\n"},
      {"\n        - ", "\n{ident3}&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;• ", "{ident3}", "\n"},
      {"\n            - ",
       "\n{ident4}&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;• ", "{ident4}",
       "\n"},
      {"\n> ", "\n{gray}", "{gray}", "\n"},
      {"\n### ", "\n{subsubtitle}", "{subsubtitle}", "\n"},
      {"\n## ", "\n{subtitle}", "{subtitle}", "\n"},
      {"\n# ", "\n{title}", "{title}", "\n"},
      {"***", "{bold-italic}", "{bold-italic}", "***"},
      {"**", "{bold}", "{bold}", "**"},
      {"*", "{italic}", "{italic}", "*"},
      {"__", "{bold}", "{bold}", "__"},
      {"_", "{italic}", "{italic}", "_"},
  };
  String text = "\n"_s + markdown;  // the rules for line beginnings must match the first line, too
  for (const auto& rule : kRules) text = parseEmote(text, rule.emote, rule.start, rule.end, rule.endEmote);
  // Removes the added line break, which is still the first character: "# Hi" has become
  // "\n{title}Hi{title}\n" by now.
  return text.substring(1);
}

String MarkdownUtil::parseWarnings(const String& markdown) {
  String text = markdown.split("&nbsp;"_s).join(" "_s);
  // Without endEmote, the colour lasts to the end of the line: "⚠ Old" becomes "{o}(!) Old{o}".
  text = parseEmote(text, "⚠", "{o}(!)", "{o}");
  text = parseEmote(text, "❌", "{r}(X)", "{r}");
  return parseEmote(text, "✔", "{g}(+)", "{g}");
}

Ref<FlxTextFormatMarkerPair> MarkdownUtil::createAdvancedMarkerPair(const String& marker, int color, Null<double> size,
                                                                    Null<bool> bold, Null<bool> italic,
                                                                    Null<bool> underline, Null<int> blockIndent,
                                                                    Null<bool> bullet) {
  auto format = make<FlxTextFormat>(color, bold.value_or(false), italic.value_or(false));
  // Without a size, the format keeps the one it was constructed with.
  if (size) format->format->size = static_cast<int>(*size);
  format->format->underline = underline.value_or(false);
  format->format->blockIndent = blockIndent;
  format->format->bullet = bullet;
  return make<FlxTextFormatMarkerPair>(format, marker);
}

void MarkdownUtil::applyMarkdownText(const Ref<FlxText>& text, const String& markdown) {
  constexpr int kWhite = -1;
  // Titles and indents scale with this. At 16, the titles are 32, 24 and 20, and {ident2} is
  // indented by 2 * 2 * 16 = 64.
  const int size = text->_defaultFormat->size.value_or(0);
  auto title = [&](const char* marker, double scale) {
    return createAdvancedMarkerPair(marker, kWhite, size * scale, false, true, true);
  };
  auto item = [&](const char* marker, int depth) {  // without a bullet format, because the text already contains "•"
    return createAdvancedMarkerPair(marker, kWhite, {}, false, false, false, 2 * depth * size);
  };
  // The emphasis markers all get white italics and differ only in their border colour.
  auto plain = [](const char* marker, uint32_t color, uint32_t border = 0) {
    return make<FlxTextFormatMarkerPair>(
        make<FlxTextFormat>(static_cast<int>(color), false, true, static_cast<int>(border)), marker);
  };
  // The order matters: markdownToHtml() turns line breaks into "<br>", after which the rules for
  // line beginnings would find nothing.
  text->textField->htmlText = markdownToHtml(prepareMarkdown(markdown));
  text->applyMarkup(parseWarnings(text->textField->text),
                    {title("{title}", 2), title("{subtitle}", 1.5), title("{subsubtitle}", 1.25), item("{ident1}", 1),
                     item("{ident2}", 2), item("{ident3}", 3), item("{ident4}", 4), plain("{o}", 0xffffff00),
                     plain("{r}", 0xffff0000), plain("{g}", 0xff00ff08), plain("{gray}", 0xff7d7d7d),
                     plain("{italic}", kWhite, 0xff222222), plain("{bold}", kWhite, 0xff666666),
                     plain("{bold-italic}", kWhite, 0xff888888)});
  // regenGraphic() redraws only if this is set.
  text->_regen = true;
  text->regenGraphic();
}

}  // namespace jivo::backend::utils
