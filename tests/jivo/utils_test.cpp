/*
 * Checks how the main colour of a picture is found and how text in XML is cleaned and split into
 * formatted parts. Pictures are filled pixel by pixel and XML is parsed from short strings, so no
 * files are needed. The same cases stand in tests/jivo/utilities_test.cpp, so a changed rule has
 * to be changed in both.
 */
#include <gtest/gtest.h>

#include "jivo/backend/utils/BitmapUtil.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "openfl/display/BitmapData.h"

using namespace jivo::backend::utils;
using openfl::display::BitmapData;

namespace {

TEST(DominantColour, WeighsOpacityAndSaturation) {
  // Negative numbers are colours as signed integers: -1 is opaque white and -0x1000000 opaque
  // black. Results come back opaque, as 0x40102030 shows.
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
    auto bitmap = make<BitmapData>(static_cast<int>(c.pixels.size()), c.pixels.empty() ? 0 : 1);
    for (size_t i = 0; i < c.pixels.size(); ++i)
      bitmap->setPixel32(static_cast<int>(i), 0, c.pixels[i]);
    EXPECT_EQ(static_cast<uint32_t>(BitmapUtil::getMostPresentColor(bitmap)), c.present);
    EXPECT_EQ(static_cast<uint32_t>(BitmapUtil::getMostPresentSaturatedColor(bitmap)), c.saturated);
  }
}

TEST(XmlText, LosesItsIndentationOnly) {
  // Lines left empty by the trimming vanish along with their breaks.
  EXPECT_EQ(XMLUtil::fixXMLText("  a \n\n   b\t"), "a\nb");
  struct {
    const char* source;
    const char* expected;
  } cases[] = {
      {"<t>\n\t  one\n\t  two \n\t</t>", "<t>one\ntwo</t>"},
      {"<t>  a <format/> b\n  c <format/>\n d </t>", "<t>a <format/> b\nc <format/>\nd</t>"}};
  for (auto& c : cases)
    EXPECT_EQ(XMLUtil::fixSpacingInNode(Xml::parse(c.source)->firstElement())->toString(),
              c.expected);
  EXPECT_THROW(XMLUtil::fixSpacingInNode(Xml::createPCData("a")), Thrown);
}

TEST(XmlText, SplitsIntoFormattedParts) {
  Ref<Xml> line = Xml::parse(
      "<t>a<format color='red'>b<format bold='1' "
      "color='blue'>c</format></format><other>d</other></t>");
  std::string all;
  for (const Record& part : XMLUtil::getTextFormats(line->firstElement())) {
    // An attribute that no surrounding format sets reads as null, which is why "a" shows null
    // twice.
    auto format = part.get<Record>("format");
    all += (part.get<String>("text") + "(" + format["color"].toString() + "," +
            format["bold"].toString() + ")")
               .view();
  }
  EXPECT_EQ(all, "a(null,null)b(red,null)c(blue,1)");
}

}  // namespace
