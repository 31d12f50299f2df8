// What reads small things out of texts and pictures.
#include <gtest/gtest.h>

#include "jivo/backend/utils/BitmapUtil.h"
#include "jivo/backend/utils/IniUtil.h"
#include "jivo/backend/utils/SortedArrayUtil.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "openfl/display/BitmapData.h"

using namespace jivo::backend::utils;
using openfl::display::BitmapData;

namespace {

TEST(IniUtil, ReadsKeysAndValues) {
  // Sections are read past, so the later BPM wins even from another one. An empty value, an empty
  // key and a line without a sign are dropped, which leaves the default of 100. Only the first "="
  // divides, so "d==x=" gives "=x=", and outer quotes go while the spaces inside them stay.
  struct {
    const char *text, *values;
  } cases[] = {
      {"[Song]\r\nBPM = 150\r\n; tempo\r\nTimeSignature=3/4", "[BPM => 150, TimeSignature => 3/4]"},
      {"BPM=\n=x\n\n  \n[s]\nno sign", "[BPM => 100]"},
      {"a = \" b \"c \"\nb=\"\nc=\"\"\nd==x=", "[BPM => 100, a =>  b \"c , d => =x=]"},
      {"BPM=1\n[other]\nBPM=2\n#x=1", "[BPM => 2, #x => 1]"},
  };
  Map<String, String> defaults{{"BPM", "100"}};
  for (auto& c : cases) EXPECT_EQ(Value(IniUtil::parseString(c.text, defaults)).toString(), c.values) << c.text;
  // The result starts from the defaults but must not write into them.
  EXPECT_EQ(defaults.length(), 1);
  EXPECT_EQ(IniUtil::parseString("").length(), 0);
  EXPECT_THROW(IniUtil::parseAsset("no/such.ini"), Thrown);
}

TEST(SortedArrayUtil, FindsAndInserts) {
  Function key([](const Value& item) { return item; });
  auto search = [&](const Array<Value>& array, double at) { return SortedArrayUtil::binarySearch(array, at, key); };
  Array<Value> odd{1, 3, 5, 7};
  // A value that is missing gives the index where it belongs: 4 goes to 2, between 3 and 5, and 8
  // to the end.
  int wanted[][2] = {{0, 0}, {1, 0}, {4, 2}, {7, 3}, {8, 4}};
  for (auto [at, index] : wanted) EXPECT_EQ(search(odd, at), index);
  EXPECT_EQ(search(Array<Value>::make(), 5), 0);
  // Among equals the search stops at the first hit, the middle one, not at the leftmost.
  EXPECT_EQ(search({2, 2, 2, 2, 2}, 2), 2);
  // The null is not inserted, so four calls add three items.
  for (const Value& item : {Value(4), Value(9), Value(0), Value()}) SortedArrayUtil::addSorted(odd, item, key);
  EXPECT_EQ(Value(odd).toString(), "[0,1,3,4,5,7,9]");
}

TEST(SortedArrayUtil, KeepsTheOrderOfEqualOnes) {
  Array<String> words{"bb", "a", "cc", "", "d"};
  // The negative length puts long words first. "bb" stays before "cc" and "a" before "d", which
  // needs a stable sort.
  SortedArrayUtil::sort(words.object().get(), [](const Value& word) { return -word.toString().length(); });
  EXPECT_EQ(words.join(","), "bb,cc,a,d,");
}

TEST(DominantColour, WeighsOpacityAndSaturation) {
  // Two pixels at 127 of 255 add up to 254, just short of one full white, so white stays the most
  // present. White has no saturation, so blue wins the other count. Clear pixels weigh nothing for
  // the first result but can still win the second, and black alone gives 0 there.
  struct {
    std::vector<int> pixels;
    uint32_t present, saturated;
  } cases[] = {{{}, 0, 0},
               {{0x40102030}, 0xFF102030, 0xFF102030},
               {{-1, 0x7F0000FF, 0x7F0000FF}, 0xFFFFFFFF, 0xFF0000FF},  // half shown counts half
               {{0x00112233, 0x00112233, 0x20445566}, 0xFF445566, 0xFF112233},
               {{-0x1000000, -0x1000000, -1}, 0xFF000000, 0xFFFFFFFF},
               {{-0x1000000}, 0xFF000000, 0}};
  for (auto& c : cases) {
    // Without pixels the height is 0 too, so the empty picture is covered.
    auto bitmap = make<BitmapData>(static_cast<int>(c.pixels.size()), c.pixels.empty() ? 0 : 1);
    for (size_t i = 0; i < c.pixels.size(); ++i) bitmap->setPixel32(static_cast<int>(i), 0, c.pixels[i]);
    EXPECT_EQ(static_cast<uint32_t>(BitmapUtil::getMostPresentColor(bitmap)), c.present);
    EXPECT_EQ(static_cast<uint32_t>(BitmapUtil::getMostPresentSaturatedColor(bitmap)), c.saturated);
  }
}

TEST(XmlText, LosesItsIndentationOnly) {
  EXPECT_EQ(XMLUtil::fixXMLText("  a \n\n   b\t"), "a\nb");
  struct {
    const char* source;
    const char* expected;
  } cases[] = {{"<t>\n\t  one\n\t  two \n\t</t>", "<t>one\ntwo</t>"},
               {"<t>  a <format/> b\n  c <format/>\n d </t>", "<t>a <format/> b\nc <format/>\nd</t>"}};
  // Spaces go only at the ends of a line; those beside an element within the line separate words
  // and stay.
  for (auto& c : cases)
    EXPECT_EQ(XMLUtil::fixSpacingInNode(Xml::parse(c.source)->firstElement())->toString(), c.expected);
  // A bare text is no element and is refused.
  EXPECT_THROW(XMLUtil::fixSpacingInNode(Xml::createPCData("a")), Thrown);
}

TEST(XmlText, SplitsIntoFormattedParts) {
  Ref<Xml> line = Xml::parse(
      "<t>a<format color='red'>b<format bold='1' "
      "color='blue'>c</format></format><other>d</other></t>");
  std::string all;
  // Formats add up inwards: "c" takes bold from its own element and replaces the red around it by
  // blue. Text within any other element, here "d", gives no part.
  for (const Record& part : XMLUtil::getTextFormats(line->firstElement())) {
    auto format = part.get<Record>("format");
    all += (part.get<String>("text") + "(" + format["color"].toString() + "," + format["bold"].toString() + ")").view();
  }
  EXPECT_EQ(all, "a(null,null)b(red,null)c(blue,1)");
}

}  // namespace
