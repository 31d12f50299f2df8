/*
 * Checks how Markdown becomes text that the game can show, in three steps. First come the string
 * functions that replace Markdown and warning signs with markers in braces, then the separate
 * conversion to HTML, both as tables of input and expected output. Last, a whole page is applied
 * to a text object in a running game, where the markers must be gone and format ranges must have
 * taken their place.
 */
#include "jivo/backend/utils/MarkdownUtil.h"

#include <fstream>

#include "flixel/Game.h"
#include "flixel/text/FlxText.h"
#include "jivo/backend/utils/Markdown.h"
#include "openfl/text/TextFormat.h"

namespace jivo::backend::utils {
namespace {

// A heading or list entry ends with a line break even if the input had none, emphasis left open is
// closed at the end, and an indented entry stays as it is.
TEST(Markdown, BecomesMarkers) {
  struct {
    const char *markdown, *marked;
  } cases[] = {
      {"# A\nB", "{title}A{title}\nB"},
      {"a\n## B", "a\n{subtitle}B{subtitle}\n"},
      {"- a\n- b\nc", "{ident1}&nbsp;&nbsp;• a{ident1}\n{ident1}&nbsp;&nbsp;• b{ident1}\nc"},
      {"  - a", "  - a"},
      {"**x", "{bold}x{bold}"},
      {"***x*** *y*", "{bold-italic}x{bold-italic} {italic}y{italic}"},
      {"__x__ _y_", "{bold}x{bold} {italic}y{italic}"},
      {"> q\n", "{gray}q{gray}\n"},
      {"", ""},
  };
  for (auto& c : cases) EXPECT_EQ(MarkdownUtil::prepareMarkdown(c.markdown), c.marked);
  EXPECT_EQ(MarkdownUtil::parseWarnings("a\n⚠&nbsp;hot\n✔ ok"), "a\n{o}(!) hot{o}\n{g}(+) ok{g}\n");
  EXPECT_EQ(MarkdownUtil::parseEmote("a*b*c", "*", "*", "*", "!"), "a*b*c*!") << "what was put in is left alone";
  // The a is removed, x and y enclose the empty rest of the line, and ba ends it. Searching the
  // inserted ba again would never finish.
  EXPECT_EQ(MarkdownUtil::parseEmote("a", "a", "x", "y", "ba"), "xyba");
  EXPECT_EQ(MarkdownUtil::parseEmote("abc", "", "<", ">"), "abc");
}

TEST(Markdown, BecomesHtml) {
  struct {
    const char *markdown, *html;
  } cases[] = {
      {"a\r\nb\n", "a<br>b<br>"},
      {"[here](http://x.y \"title\") ![cat](cat.png)", "<a href=\"http://x.y\">here</a> cat"},
      {"<https://x.y> <b>c</b> 1 < 2 &nbsp; <3",
       "<a href=\"https://x.y\">https://x.y</a> <b>c</b> 1 &lt; 2 &nbsp; &lt;3"},
      {"`<b>` \\[a] [b] (c) `d", "&lt;b> [a] [b] (c) `d"},
      {"Big\n===\n#### Small\n####\n---\n```cpp\na < b\n```\nc", "Big<br>Small<br><br><br>a &lt; b<br>c"},
  };
  for (auto& c : cases) EXPECT_EQ(markdownToHtml(c.markdown), c.html);
}

class MarkdownGame : public flixel::GameTest {};

TEST_F(MarkdownGame, IsShownInFormats) {
  auto text = make<flixel::FlxText>(0, 0, 500, nullptr, 16);
  MarkdownUtil::applyMarkdownText(text, R"(# Patch notes
A *quick* word, **loud** and [linked](http://x.y).

## Songs
- One & two
    - with a deeper entry that is long enough to need a second line of its own
- Three
> a quote
⚠️ Mind the gap
❌ Broken
✔ Fixed
### The end)");
  // A brace still in the text would be a marker that was not turned into a format.
  EXPECT_EQ(text->text.get().indexOf("{"), -1);
  ASSERT_GE(text->_formatRanges.length(), 10);
  // With this variable set to a file name, the page is also drawn on a dark ground and stored
  // there to be looked at.
  if (const char* file = std::getenv("SCREENSHOT")) {
    auto page = make<openfl::display::BitmapData>(text->frameWidth, text->frameHeight, false, 0xff202040);
    page->draw(text->pixels.get());
    std::ofstream(file) << page->image->encode()->view();
  }
}

}  // namespace
}  // namespace jivo::backend::utils
