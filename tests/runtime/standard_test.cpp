// The classes that scripts call in every line: results as scripts expect them.
#include <gtest/gtest.h>

#include "runtime/Json.h"
#include "runtime/JsonParser.h"
#include "runtime/Math.h"
#include "runtime/Reflect.h"
#include "runtime/Samples.h"
#include "runtime/StringTools.h"

namespace {

TEST(Std, ReadsTheNumberAtTheStartOfAText) {
  // Hexadecimal is read for ints only; as a float, 0x1F is the 0 before the x. Hexadecimal digits
  // wrap, so 0xFFFF0000 is 4294901760 - 4294967296 = -65536, while decimal ones stop at the int
  // range.
  struct {
    const char* text;
    // Empty means that no int starts the text, as for .5, which is still a valid float.
    Null<int> integer;
    double number;
  } cases[] = {
      {"12", 12, 12},
      {" \t-7px", -7, -7},
      {"+3.75e1x", 3, 37.5},
      {"0x1F", 31, 0},
      {"0xFFFF0000", -65536, 0},
      {"-0x10", -16, -0.0},
      {"0x", 0, 0},
      {"", {}, Math::NaN},
      {"x1", {}, Math::NaN},
      {"-", {}, Math::NaN},
      {".5", {}, .5},
      {"nan", {}, Math::NaN},
      {"99999999999", 2147483647, 99999999999},
      {"-99999999999999999999", -2147483647 - 1, -1e20},
      {"1e999", 1, Math::POSITIVE_INFINITY},
      {nullptr, {}, Math::NaN},
  };
  for (auto& c : cases) {
    EXPECT_EQ(Std::parseInt(c.text), c.integer) << c.text;
    double number = Std::parseFloat(c.text);
    // NaN equals nothing, not even itself, so two NaNs are matched by both being unequal to
    // themselves.
    EXPECT_TRUE(number == c.number || (number != number && c.number != c.number)) << c.text << " " << number;
  }
  EXPECT_EQ(Std::int_(-2.9), -2);
  EXPECT_EQ(Std::int_(Math::NaN), 0);
  EXPECT_EQ(Std::string(4.0), "4");
  EXPECT_EQ(Std::string(95.5), "95.5");
  EXPECT_EQ(Std::string(1e21), "1e+21");
  for (int i = 0; i < 1000; ++i) EXPECT_TRUE(Std::random(3) >= 0 && Std::random(3) < 3 && Std::random() < 1);
  // A limit below zero gives 0 rather than an error.
  EXPECT_EQ(Std::random(-5), 0);
}

TEST(Std, KnowsWhatAValueIs) {
  Value integer = Class::byName("Int"), number = Class::byName("Float"), text = Class::byName("String");
  Value dynamic = Class::byName("Dynamic"), array = Class::byName("Array"), boolean = Class::byName("Bool");
  Value animal = Class::byName("samples.Animal"), mood = Enum::byName("samples.Mood");
  Value dog = make<samples::Dog>("Rex");
  // What counts is the value, not how it is stored: 3.0 is an Int, 3.5 is not, and 1e20 is whole
  // but too large. Null is of no type, not even Dynamic, and an instance in place of a type
  // matches nothing.
  struct {
    Value value, type;
    bool is;
  } cases[] = {
      {3.0, integer, true},   {3.5, integer, false},     {3, number, true},
      {1e20, integer, false}, {true, boolean, true},     {true, integer, false},
      {nullptr, text, false}, {"a", text, true},         {"a", animal, false},
      {dog, animal, true},    {animal, dog, false},      {Array<int>{1}, array, true},
      {dog, dynamic, true},   {nullptr, dynamic, false}, {samples::Mood::HAPPY, mood, true},
      {1, nullptr, false},
  };
  for (auto& c : cases) EXPECT_EQ(Std::isOfType(c.value, c.type), c.is) << c.value << " is " << c.type;
}

TEST(Math, RoundsToInts) {
  EXPECT_EQ(Math::round(2.5), 3);
  // Halves round up, not away from zero: 2.5 gives 3 and -2.5 gives -2.
  EXPECT_EQ(Math::round(-2.5), -2);
  EXPECT_EQ(Math::floor(-0.1), -1);
  EXPECT_EQ(Math::ceil(1e300), 2147483647);
  // NaN must win from either side; a bare comparison would let the order of the arguments decide.
  EXPECT_TRUE(Math::isNaN(Math::max(1, Math::NaN)) && Math::isNaN(Math::min(Math::NaN, 1)));
  // The tag is compared because Value(2) equals Value(2.0), so equality would not notice a float.
  EXPECT_EQ(Reflect::callMethod(Class::byName("Math"), "floor", Array<Value>{2.9}).tag(), Tag::Int);
}

TEST(StringTools, AnswerAsScriptsExpect) {
  // Padding adds the whole filler until the length is reached: é needs 4 units, gets ab twice and
  // ends with 5. An empty filler can never get there, so the text comes back as it was. Replacing
  // goes from left to right without overlap, and unescaping goes over the text once, so &amp;gt;
  // ends as &gt;. Broken or unknown escapes stay as they are.
  struct {
    String got;
    const char* wanted;
  } cases[] = {
      {StringTools::trim("\t a b\r\n"), "a b"},
      {StringTools::ltrim(" a "), "a "},
      {StringTools::rtrim(" a "), " a"},
      {StringTools::lpad("7", "0", 3), "007"},
      {StringTools::rpad("é", "ab", 4), "éabab"},
      {StringTools::lpad("long", "", 9), "long"},
      {StringTools::replace("a.b.c", ".", ""), "abc"},
      {StringTools::replace("aaa", "aa", "b"), "ba"},
      {StringTools::replace("abc", "", "-"), "a-b-c"},
      {StringTools::hex(255), "FF"},
      {StringTools::hex(10, 4), "000A"},
      {StringTools::hex(-1), "FFFFFFFF"},
      {StringTools::urlEncode("a b&ü~"), "a%20b%26%C3%BC~"},
      {StringTools::urlDecode("a+b%26%C3%BC%2"), "a b&ü%2"},
      {StringTools::htmlEscape("<a href=\"x\">&'"), "&lt;a href=\"x\"&gt;&amp;'"},
      {StringTools::htmlEscape("\"'", true), "&quot;&#039;"},
      {StringTools::htmlUnescape("&lt;&amp;gt;&#039;&nbsp;"), "<&gt;'&nbsp;"},
  };
  for (auto& c : cases) EXPECT_EQ(c.got, c.wanted);
  EXPECT_TRUE(StringTools::startsWith("abc", "ab") && StringTools::endsWith("abc", "bc") &&
              StringTools::contains("abc", "b") && !StringTools::endsWith("c", "bc"));
  // Vertical tab counts as space, and an index beyond the end is answered with false.
  EXPECT_TRUE(StringTools::isSpace("a\v", 1) && !StringTools::isSpace("a", 5));
  EXPECT_EQ(StringTools::fastCodeAt("a", 1), -1);
  EXPECT_THROW(StringTools::trim(nullptr), Thrown);
}

// Gives the parsed value written out again, or the error's message, so that one table can hold
// both. The prefix is needed because 1 and 1.0 are written alike; it looks at the outermost value
// only.
String parsed(const String& text) {
  try {
    Value value = JsonParser::parse(text);
    return (value.isInt() ? "int "_s : value.isFloat() ? "float "_s : ""_s) + Json::stringify(value);
  } catch (const Thrown& error) {
    return error.value.toString();
  }
}

TEST(Json, ReadsStrictlyButWithComments) {
  // A key that comes twice keeps its first place and its last value. A number is an int if it is
  // whole, fits and was written without a point, so 1e2 is one and 1.0 is not. Columns count
  // UTF-16 units, the emoji being two, and \r\n ends one line. A high surrogate without its
  // partner reads as U+FFFD.
  struct {
    const char *text, *result;
  } cases[] = {
      {"{ /* a */ \"b\" // c\n : [1, 2.0, -3e2, {}, []] /**/ } // end", R"({"b":[1,2,-300,{},[]]})"},
      {R"({"z":1,"a":2,"z":{"k":null}})", R"({"z":{"k":null},"a":2})"},
      {"[true,false,null]", "[true,false,null]"},
      {"1 /* open", "int 1"},
      {"1 /", "Invalid char 47 ('/') at line 1 col 3"},
      {"", "Invalid char 0 ('') at line 1 col 1"},
      {"[1, // x", "Invalid char 0 ('') at line 1 col 9"},
      {"[1,]", "Invalid char 93 (']') at line 1 col 4"},
      {"[,1]", "Invalid char 44 (',') at line 1 col 2"},
      {"[1 2]", "Invalid char 50 ('2') at line 1 col 4"},
      {"{\"a\":1,}", "Invalid char 125 ('}') at line 1 col 8"},
      {"{\"a\" \"b\"}", "Invalid char 34 ('\"') at line 1 col 6"},
      {"{\"a\"}", "Invalid char 125 ('}') at line 1 col 5"},
      {"[\r\n \"😀\" tru]", "Invalid char 116 ('t') at line 2 col 7"},
      {"[é]", "Invalid char 233 ('é') at line 1 col 2"},
      {"10", "int 10"},
      {"-0", "int 0"},
      {"1e2", "int 100"},
      {"5e-1", "float 0.5"},
      {"1.0", "float 1"},
      {"-2147483648", "int -2147483648"},
      {"2147483648", "float 2147483648"},
      {"0.5e1", "float 5"},
      {"1e5-3", "int 100000"},
      {"01", "Invalid number at line 1 col 1: 01"},
      {"-01", "Invalid number at line 1 col 1: -01"},
      {" 0e5", "Invalid number at line 1 col 2: 0e"},
      {"0.0e5", "Invalid number at line 1 col 1: 0.0e"},
      {"1.", "Invalid number at line 1 col 1: 1."},
      {"-", "Invalid number at line 1 col 1: -"},
      {"-é", "Invalid number at line 1 col 1: -é"},
      {R"("a\"\\\/\n\u0041\ud83d\ude00é")", R"("a\"\\/\nA😀é")"},
      {R"("\ud83d")", "\"\xEF\xBF\xBD\""},
      {R"("\ud83dx\u0041")", "\"\xEF\xBF\xBDxA\""},
      {R"("\ud83d\u0041")",
       "\"\xEF\xBF\xBD"
       "A\""},
      {R"("\udc00")", R"("\udc00")"},
      {"\"tab\there\"", "\"tab\\there\""},
      {"\"open", "Unclosed string"},
      {"\"é\\x\"", "Invalid escape sequence \\x at position 3"},
      {"\"\\", "Invalid escape sequence \\ at position 2"},
      {"\"\\u12", "Unclosed string"},
  };
  for (auto& c : cases) EXPECT_EQ(parsed(c.text), c.result) << c.text;
  // The expected 2000 is every bracket written back, as lists get no prefix.
  EXPECT_EQ(parsed(String(std::string(1000, '[') + std::string(1000, ']'))).length(), 2000);
  // Nesting this deep must be refused with an error at a bracket before the parser's recursion
  // exhausts the stack.
  EXPECT_TRUE(StringTools::startsWith(parsed(String(std::string(100000, '['))), "Invalid char 91"));
}

TEST(Json, WritesWhatItIsGiven) {
  // NaN has no form in JSON and is written as null; a field that holds a function is left out.
  Record record{{"name", "x"}, {"list", Array<Value>{1, Math::NaN, Array<int>::make()}}, {"f", Function([] {})}};
  EXPECT_EQ(Json::stringify(record), R"({"name":"x","list":[1,null,[]]})");
  EXPECT_EQ(Json::stringify(record, nullptr, "\t"),
            "{\n\t\"name\": \"x\",\n\t\"list\": [\n\t\t1,\n\t\tnull,\n\t\t[]\n\t]\n}");
  // The replacer gets each key with its value, in a list the index: entry 0 becomes 4 * 2 = 8, and
  // entry 1 passes unchanged.
  Function doubled([](Value key, Value value) { return key == Value(0) ? Value(value.toInt() * 2) : value; });
  EXPECT_EQ(Json::stringify(Array<int>{4, 5}, doubled), "[8,5]");
  EXPECT_EQ(Json::stringify(Map<String, int>{{"b", 1}, {"a", 2}}), R"({"b":1,"a":2})");
  record.set("self", record);
  // A record that contains itself has no finite text, so this must throw instead of recursing.
  EXPECT_THROW(Json::stringify(record), Thrown);
  // Without this the record would go on holding itself after the test.
  record.remove("self");
}

}  // namespace
