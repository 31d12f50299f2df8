// Text fields: where lines break, how parts are formatted, and typing. The system's plain font serves all.
#include <gtest/gtest.h>

#include <filesystem>

#include "lime/ui/KeyCode.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Stage.h"
#include "openfl/events/TextEvent.h"
#include "openfl/text/Font.h"
#include "openfl/text/TextField.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace openfl::text {
namespace {

Ref<TextField> field(const char* text, int size = 16) {
  Ref<TextField> made = make<TextField>();
  made->defaultTextFormat = make<TextFormat>("no such font", size, 0xFFFFFF);
  made->autoSize = TextFieldAutoSize::LEFT;
  made->text = text;
  return made;
}

// Joins the lines with a bar between them, so that one comparison shows where they break. A space
// at a break stays at the end of its line.
std::string lines(const Ref<TextField>& field) {
  std::string all;
  for (int i = 0; i < field->get_numLines(); ++i) all += (i ? "|" : "") + field->getLineText(i).str();
  return all;
}

TEST(TextField, GrowsWithItsText) {
  Ref<TextField> text = field("abc");
  // The 4 is a margin of 2 pixels on either side.
  EXPECT_DOUBLE_EQ(text->width, text->textWidth + 4);
  EXPECT_DOUBLE_EQ(text->height, text->textHeight + 4);
  const double width = text->width, height = text->height;
  text->text = "abcabc\nabc";
  // The text doubles but the margin doesn't: (width - 4) * 2 + 4 is width * 2 - 4.
  EXPECT_NEAR(text->width, width * 2 - 4, 1);
  EXPECT_NEAR(text->height, height * 2 - 4, 1);
  text->text = "";
  EXPECT_DOUBLE_EQ(text->width, 4);
  EXPECT_DOUBLE_EQ(text->height, height) << "an empty line is as high as any";

  text->text = "abc";
  text->autoSize = TextFieldAutoSize::RIGHT;
  text->x = 100;
  text->text = "abcabc";
  // RIGHT holds the right edge still, so the field grows by moving x to the left. The edge stays
  // where "abc" had put it.
  EXPECT_DOUBLE_EQ(text->x + text->width, 100 + width);
}

// Many fonts say that they are only as high as their letters without accents.
TEST(TextField, KeepsTheDotsOfItsFirstLine) {
  std::string file = *files::readText("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf");
  // The first match is the entry in the font's table directory: four bytes of name, four of
  // checksum, then the table's offset at 8, highest byte first.
  const auto table = file.find("hhea");
  // Through uint8_t first, as a byte above 127 would otherwise become a huge number and spoil the
  // offset.
  const auto number = [&](size_t at) { return static_cast<size_t>(static_cast<uint8_t>(file[at])); };
  const size_t header =
      number(table + 8) << 24 | number(table + 9) << 16 | number(table + 10) << 8 | number(table + 11);
  // Bytes 4 and 5 of the table hold the ascender. 1400 is written as 5 and 120, and at size 32 it
  // comes to about 22 pixels.
  file[header + 4] = 1400 >> 8;  // of 2048 for an em
  file[header + 5] = static_cast<char>(1400 & 255);
  const std::string path = "/tmp/vantor-low-" + std::to_string(getpid()) + ".ttf";
  ASSERT_TRUE(files::write(path, file));
  const auto highest = [&](const char* text) {
    Ref<TextField> shown = field(text, 32);
    shown->defaultTextFormat = make<TextFormat>(path, 32, 0xFFFFFF);
    shown->text = text;
    auto picture = make<display::BitmapData>(60, 100, true, 0);
    picture->draw(shown);
    // Asks for the pixels whose alpha is not 0, which gives the box around what was really drawn.
    return picture->getColorBoundsRect(static_cast<int>(0xFF000000), 0, false);
  };
  // If drawing were cut off at the ascender, the dots would be lost and both letters would come
  // out about equally high.
  EXPECT_GE(highest("\u00C4")->height, highest("A")->height + 5);
  std::filesystem::remove(path);
}

TEST(TextField, WrapsBetweenWords) {
  Ref<TextField> text = field("one two three");
  // Character 7 is the space after "two", so its left edge is where the two words end. The space
  // itself needn't fit into the width set below.
  const double twoWords = text->getCharBoundaries(7)->x;
  text->wordWrap = true;
  text->width = twoWords + 4;
  EXPECT_EQ(lines(text), "one two |three");
  text->text = "onetwothreefour five";  // longer than a line: broken where it must
  EXPECT_GT(text->get_numLines(), 2);
  std::string joined = lines(text);
  std::erase(joined, '|');
  EXPECT_EQ(joined, "onetwothreefour five");
  text->width = 0;
  EXPECT_GT(text->get_numLines(), 10) << "at least a character a line, and an end";
}

TEST(TextField, KnowsWhereCharactersAre) {
  // Positions count UTF-16 units: a is 0, b is 1, the line break 2, the emoji 3 and 4, and d is 5.
  Ref<TextField> text = field("ab\n\U0001F600d");
  EXPECT_EQ(text->get_length(), 6);
  for (const int index : {0, 1, 5}) {
    const Ref<geom::Rectangle> at = text->getCharBoundaries(index);
    EXPECT_EQ(text->getCharIndexAtPoint(at->x + at->width / 2, at->y + 1), index);
  }
  // 6 is one past the last character. Outside the text there is no rectangle, and a point beside
  // the text gives -1.
  EXPECT_FALSE(text->getCharBoundaries(6));
  EXPECT_FALSE(text->getCharBoundaries(-1));
  EXPECT_EQ(text->getCharIndexAtPoint(1000, 5), -1);
  EXPECT_EQ(text->getCharIndexAtPoint(5, 1000), -1);
  EXPECT_EQ(text->getLineIndexOfChar(3), 1);
  EXPECT_EQ(text->getFirstCharInParagraph(5), 3);
}

TEST(TextField, FormatsPartsOfItsText) {
  Ref<TextField> text = field("small large small");
  const double height = text->height;
  Ref<TextFormat> large = make<TextFormat>();
  large->size = 32;
  large->bold = true;
  // The end is exclusive: 6 to 11 covers just "large".
  text->setTextFormat(large, 6, 11);
  EXPECT_GT(text->get_height(), height + 10);
  EXPECT_EQ(text->getTextFormat(7, 9)->size, 32);
  EXPECT_EQ(text->getTextFormat(0, 5)->size, 16);
  EXPECT_EQ(text->getTextFormat()->size, std::nullopt) << "not the same everywhere";
  // The large format names no color, so setting it has left the color alone and it is still the
  // same everywhere.
  EXPECT_EQ(text->getTextFormat()->color, 0xFFFFFF);
  // Without "small " in front, "large" moves to 0 to 5 and the last word to 6 to 11.
  text->replaceText(0, 6, "");  // the format stays with its characters
  EXPECT_EQ(text->getTextFormat(0, 5)->size, 32);
  EXPECT_EQ(text->getTextFormat(6, 7)->size, 16);
  // Setting the whole text drops the formats of its parts, and all of it gets the default size
  // again.
  text->text = "large small";  // the same characters, set anew
  EXPECT_EQ(text->getTextFormat()->size, 16);
}

TEST(TextField, ReadsHtml) {
  Ref<TextField> text = field("");
  // The ends of paragraphs and list items become one line break each, but none is left at the end
  // of the text, and the break in the source between two paragraphs adds no other. Unknown
  // entities and a lone < stay as they were typed, and an unknown tag loses only itself.
  struct {
    const char *html, *plain;
  } cases[] = {
      {"<p>one</p>\n<p>two<br/>three</p>", "one\ntwo\nthree"},
      {"a &lt;b&gt; &amp; &#65;&#x42;&nbsp;&bogus; 3 < 4", "a <b> & AB\u00A0&bogus; 3 < 4"},
      {"<ul><li>x</li><li>y</li></ul>z", "x\ny\nz"},
      {"<b><i>open", "open"},
      {"<unknown>kept</unknown><!-- not --> </b>", "kept "},
      {"", ""},
  };
  for (const auto& [html, plain] : cases) {
    text->htmlText = html;
    EXPECT_EQ(text->get_text().str(), plain) << html;
  }
  // The plain text is "abcd". The size +4 is relative to the default 16 and so gives 20, the bold
  // part lies inside the font tag, and d has the default color again.
  text->htmlText = "a<font color=\"#FF0000\" size='+4'>b<b>c</b></font>d";
  EXPECT_EQ(text->getTextFormat(1, 2)->color, 0xFF0000);
  EXPECT_EQ(text->getTextFormat(1, 2)->size, 20);
  EXPECT_EQ(text->getTextFormat(2, 3)->bold, true);
  EXPECT_EQ(text->getTextFormat(3, 4)->color, 0xFFFFFF);
}

TEST(TextField, IsTypedIn) {
  Ref<display::Stage> stage = make<display::Stage>();
  Ref<TextField> text = field("");
  text->type = TextFieldType::INPUT;
  stage->addChild(text);
  stage->focus = text;
  int changes = 0;
  text->addEventListener(events::Event::CHANGE, Function([&] { ++changes; }));
  using lime::ui::KeyCode;
  using lime::ui::KeyModifier;
  stage->textInput("hello world");
  stage->key(KeyCode::BACKSPACE, 0, true);
  EXPECT_EQ(text->get_text(), "hello worl");
  // Marks from the caret back to the start of the word, "worl", which the next input then
  // replaces.
  stage->key(KeyCode::LEFT, KeyModifier::LEFT_CTRL | KeyModifier::LEFT_SHIFT, true);
  stage->textInput("all");
  EXPECT_EQ(text->get_text(), "hello all");
  stage->key(KeyCode::HOME, 0, true);
  stage->key(KeyCode::DELETE, 0, true);
  stage->textInput("\U0001F600");
  stage->key(KeyCode::LEFT, 0, true);
  EXPECT_EQ(text->get_caretIndex(), 0) << "a surrogate pair is one step";
  stage->key(KeyCode::DELETE, 0, true);
  EXPECT_EQ(text->get_text(), "ello all");
  // Three inputs, one backspace and two deletes. Moving the caret or marking text is no change.
  EXPECT_EQ(changes, 6);

  text->restrict = "0-9";
  text->maxChars = 10;
  stage->key('a', KeyModifier::LEFT_CTRL, true);
  // With everything marked, the input replaces the old text. Letters and the dash are filtered out
  // first, and of the 14 digits left the first 10 fit.
  stage->textInput("a1b2-345678901234");
  EXPECT_EQ(text->get_text(), "1234567890");
  // Refuses typed text only: the backspace still works, and the 5 is missing although there is
  // room for a tenth character.
  text->addEventListener(events::TextEvent::TEXT_INPUT,
                         Function([](Ref<events::Event> event) { event->preventDefault(); }));
  stage->key(KeyCode::BACKSPACE, 0, true);
  stage->textInput("5");
  EXPECT_EQ(text->get_text(), "123456789");
  stage->removeChild(text);
}

TEST(TextField, ShorterTextKeepsTheSelectionInside) {
  Ref<display::Stage> stage = make<display::Stage>();
  Ref<TextField> text = field("");
  text->type = TextFieldType::INPUT;
  stage->addChild(text);
  stage->focus = text;
  // Three ways to cut 11 characters down to 5 while 8 to 11 are marked. Both ends of the selection
  // have to move to 5, where the next input goes.
  const struct {
    const char* what;
    void (*shorten)(TextField&);
  } cases[] = {{"text", [](TextField& field) { field.text = "hello"; }},
               {"htmlText", [](TextField& field) { field.htmlText = "<b>hello</b>"; }},
               {"replaceText", [](TextField& field) { field.replaceText(5, 11, ""); }}};
  for (const auto& [what, shorten] : cases) {
    text->text = "hello world";
    text->setSelection(8, 11);
    shorten(*text);
    EXPECT_EQ(text->get_selectionBeginIndex(), 5) << what;
    EXPECT_EQ(text->get_selectionEndIndex(), 5) << what;
    EXPECT_NO_THROW(stage->textInput("!")) << what;
    EXPECT_EQ(text->get_text(), "hello!") << what;
  }
  stage->removeChild(text);
}

TEST(TextField, ADoubleClickMarksTheWordUnderIt) {
  Ref<display::Stage> stage = make<display::Stage>();
  Ref<TextField> text = field("hello big world");
  stage->addChild(text);
  // The first and the last letter of a word have to mark the same word: "hello" is 0 to 4, "big" 6
  // to 8 and "world" 10 to 14.
  for (const auto& [character, word] :
       {std::pair{0, "hello"}, {4, "hello"}, {6, "big"}, {10, "world"}, {14, "world"}}) {
    const Ref<geom::Rectangle> at = text->getCharBoundaries(character);
    stage->mouseMove(at->x + 1, at->y + 1);
    // Down, up, down, up: two clicks at the same place.
    for (int i = 0; i < 4; ++i) stage->mouseButton(0, i % 2 == 0);
    const String marked = text->get_text().substring(text->selectionBeginIndex, text->selectionEndIndex);
    EXPECT_EQ(marked, word) << character;
    stage->mouseMove(500, 500);
    stage->mouseButton(0, true);  // elsewhere: the next click is a first one again
    stage->mouseButton(0, false);
  }
}

TEST(Font, StandsInForWhatIsMissing) {
  EXPECT_FALSE(Font::fromFile("no/such.ttf"));
  EXPECT_TRUE(Font::find("no/such.ttf"));
  EXPECT_TRUE(Font::fallbackFor(U'\u65E5')) << "Japanese";
  EXPECT_TRUE(Font::fallbackFor(U'\uD55C')) << "Korean";
}

TEST(Font, TheFilesOfAFamilyStandSideBySide) {
  const std::string folder = "/usr/share/fonts/truetype/dejavu/DejaVuSansMono";
  const Ref<Font> plain = Font::fromFile(folder + ".ttf"), bold = Font::fromFile(folder + "-Bold.ttf");
  ASSERT_TRUE(plain && bold);
  EXPECT_EQ(bold->fontName, "DejaVu Sans Mono Bold");
  // The order matters: while only the bold font is registered, the family's name alone finds it.
  // Once the plain one has joined, it takes over that name, and bold has to be asked for.
  Font::registerFont(bold);
  EXPECT_EQ(Font::find("DejaVu Sans Mono").get(), bold->__font.get()) << "the only one of its family";
  Font::registerFont(plain);
  EXPECT_EQ(Font::find("DejaVu Sans Mono").get(), plain->__font.get());
  EXPECT_EQ(Font::find("DejaVu Sans Mono", true).get(), bold->__font.get());
  EXPECT_EQ(Font::find("DejaVu Sans Mono", true, true).get(), plain->__font.get()) << "made bold and slanted";
  EXPECT_EQ(Font::find("DejaVu Sans Mono Bold").get(), bold->__font.get());
}

// As each screen does.
TEST(Font, ThatIsReadAnewIsInMemoryOnce) {
  // The first round sets the measure, with the font loaded and used once. The four after it read
  // the same file again under the same name and may add less than 100000 bytes altogether.
  size_t once = 0;
  for (int size = 20; size < 25; ++size) {
    const std::string file = *files::readText("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf");
    Font::assign("fonts/own.ttf", Font::fromBytes(Bytes::of({file.begin(), file.end()})));
    auto field = make<TextField>();
    field->defaultTextFormat = make<TextFormat>("fonts/own.ttf", size);
    field->text = "a";
    EXPECT_GT(field->textWidth, 0);
    if (!once) once = Heap::bytes();
  }
  EXPECT_LT(Heap::bytes(), once + 100000);
}

}  // namespace
}  // namespace openfl::text
