// Dates, regular expressions, text buffers and loops over anything, as scripts use them.
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "runtime/DateTools.h"
#include "runtime/EReg.h"
#include "runtime/Lambda.h"
#include "runtime/StringBuf.h"
#include "runtime/Sys.h"

namespace {

// The zone belongs to the whole process, so the destructor sets UTC again for the tests that
// follow. tzset makes the C library take notice of the changed variable.
class DateTest : public testing::Test {
 protected:
  DateTest() { setZone("Europe/Berlin"); }
  ~DateTest() override { setZone("UTC"); }
  static void setZone(const char* name) {
    setenv("TZ", name, 1);
    tzset();
  }
};

TEST_F(DateTest, TellsTheTimeOfTheUsersZone) {
  struct {
    // Texts with a date are read in the user's zone. A time alone counts from the start of 1970 in
    // UTC, so one second shows as 01:00:01 in Berlin.
    const char *text, *shown;
  } cases[] = {
      {"2024-02-29 13:05:09", "2024-02-29 13:05:09"},
      {"2024-07-01", "2024-07-01 00:00:00"},
      {"00:00:01", "1970-01-01 01:00:01"},
      {"1969-12-31 23:59:59", "1969-12-31 23:59:59"},
  };
  for (auto& c : cases) EXPECT_EQ(Date::fromString(c.text)->toString(), c.shown);
  for (const char* wrong : {"", "x", "2024-02", "2024-02-29 13:05", "2024-02-29x"})
    EXPECT_THROW(Date::fromString(wrong), Thrown) << wrong;

  // Months count from 0, so 1 is February. Berlin is an hour ahead in winter: 13:05 there is 12:05
  // in UTC, and the offset is -60 minutes.
  Ref<Date> date = make<Date>(2024, 1, 29, 13, 5, 9);
  EXPECT_EQ(date->getTime(), 1709208309000);
  EXPECT_EQ(date->getDay(), 4);
  EXPECT_EQ(date->getUTCHours(), 12);
  EXPECT_EQ(date->getTimezoneOffset(), -60);
  EXPECT_EQ(DateTools::format(date, "%m-%d_%H-%M"), "02-29_13-05");
  EXPECT_EQ(DateTools::format(date, ""), "");
  EXPECT_EQ(DateTools::delta(date, DateTools::days(1))->toString(), "2024-03-01 13:05:09");
  EXPECT_EQ(DateTools::getMonthDays(date), 29);
  // 93784005 ms are 1 day, 2 hours, 3 minutes, 4 seconds and 5 ms.
  EXPECT_EQ(DateTools::make(DateTools::parse(93784005)), 93784005);
  // A millisecond before 1970 belongs to second 59 of the minute before. Rounding towards zero
  // would give 0.
  EXPECT_EQ(Date::fromTime(-1)->getSeconds(), 59);
  EXPECT_NE(Date::fromTime(1e300)->toString(), "");
}

TEST(EReg, FindsAndReplaces) {
  struct {
    // The pieces are what split returns, joined with bars. Without the option g only the first
    // match is replaced or split at. In the replacement $$ is a dollar sign, a group that took no
    // part is empty, and a group that doesn't exist, like $3, stays as written.
    const char *pattern, *options, *text, *by, *replaced, *pieces;
  } cases[] = {
      {"a", "g", "banana", "-", "b-n-n-", "b|n|n|"},
      {"a", "", "banana", "-", "b-nana", "b|nana"},
      {"", "g", "aé😀", "-", "-a-é-😀-", "a|é|😀"},
      {"(b)|(x)", "gi", "aBc", "[$1$2$$$3]", "a[B$$3]c", "a|c"},
      {"^.$", "gm", "a\nb", "x", "x\nx", "|\n|"},
      {"a.b", "s", "a\nb", "x", "x", "|"},
      {"z", "g", "", "x", "", ""},
      {"\\w+", "u", "Ünï ", "x", "x ", "| "},
  };
  for (auto& c : cases) {
    Ref<EReg> expression = make<EReg>(c.pattern, c.options);
    for (int round = 0; round < 8; ++round) {  // the later ones run as machine code
      EXPECT_EQ(expression->replace(c.text, c.by), c.replaced) << c.pattern;
      EXPECT_EQ(expression->split(c.text).join("|"), c.pieces) << c.pattern;
    }
  }

  Ref<EReg> date = make<EReg>("(\\d+)-(\\d+)(x)?", "");
  EXPECT_THROW(date->matched(0), Thrown);
  ASSERT_TRUE(date->match("é 12-34!"));
  EXPECT_EQ(date->matched(2), "34");
  // The optional third group took no part and is null, while there is no fourth one to ask for,
  // which is an error.
  EXPECT_TRUE(date->matched(3).isNull());
  EXPECT_THROW(date->matched(4), Thrown);
  EXPECT_EQ(date->matchedLeft() + date->matchedRight(), "é !");
  EXPECT_EQ(date->matchedPos().get<int>("pos"), 2);  // in characters, not bytes
  EXPECT_EQ(date->matchedPos().get<int>("len"), 5);
  // A failed match also forgets the one before it, so asking for its position throws.
  EXPECT_FALSE(date->match("none"));
  EXPECT_THROW(date->matchedPos(), Thrown);

  Ref<EReg> digit = make<EReg>("\\d", "g");
  Function other([&](Ref<EReg> found) {
    // The text has to be read first, since the match below replaces what the expression remembers.
    // map must still go on through its own text.
    String digits = found->matched(0);
    found->match("9");  // a script may use the same expression meanwhile
    return digits + digits;
  });
  EXPECT_EQ(digit->map("a1b2", other), "a11b22");
}

TEST(EReg, RefusesInsteadOfHanging) {
  EXPECT_THROW(make<EReg>("(", ""), Thrown);
  EXPECT_THROW(make<EReg>("a", "q"), Thrown);
  // Forty letters can be divided among the nested repeats in a number of ways that doubles with
  // each letter, and without a b or c at the end none of them fits. The match has to give up with
  // an error.
  String hard(std::string(40, 'a'));
  EXPECT_THROW(make<EReg>("(a+)+[bc]", "")->match(hard), Thrown);
}

TEST(StringBuf, JoinsWhatItIsGiven) {
  Ref<StringBuf> text = make<StringBuf>();
  text->add(1.5);
  text->add(nullptr);
  // Positions are UTF-16 units, so the emoji is the two units from 1 on. The two halves added
  // below one by one have to join into the same character.
  text->addSub("x😀y", 1, 2);
  text->addChar(0xD83D);
  text->addChar(0xDE00);
  EXPECT_EQ(text->toString(), "1.5null😀😀");
  // Three for 1.5, four for null and two for each emoji.
  EXPECT_EQ(text->get_length(), 11);
}

TEST(Lambda, WalksWhateverCanBeWalked) {
  auto numbers = Array<int>{3, 1, 2};
  Map<String, int> map{{"a", 3}, {"b", 1}, {"c", 2}};
  // The counter is its own iterator and gives 3, 2, 1 just once. The list makes a new iterator
  // whenever it is asked. Maps are walked by their values, so all four add up to 6.
  int left = 3;
  Record counter{{"hasNext", Function([&] { return left > 0; })}, {"next", Function([&] { return left--; })}};
  Record list{{"iterator", Function([&] { return numbers.object()->iterator(); })}};
  Function sum([](int item, int total) { return item + total; });
  for (const Value& it : {Value(numbers), Value(map), Value(counter), Value(list)})
    EXPECT_EQ(Lambda::fold(it, sum, 0), Value(6)) << it;

  Function big([](int item) { return item > 1; });
  EXPECT_EQ(Value(Lambda::filter(numbers, big)).toString(), "[3,2]");
  EXPECT_EQ(Lambda::count(map, big), 2);
  EXPECT_EQ(Lambda::findIndex(numbers, Function([](int item) { return item == 1; })), 1);
  EXPECT_TRUE(Lambda::has(map, 2) && !Lambda::has(map, 5) && !Lambda::foreach (map, big) && Lambda::exists(map, big));
  EXPECT_EQ(Value(Lambda::flatten(Array<Value>{numbers, map})).toString(), "[3,1,2,3,1,2]");
  EXPECT_THROW(Lambda::count(nullptr), Thrown);
  EXPECT_THROW(Lambda::count(5), Thrown);
}

TEST(Sys, RunsOtherPrograms) {
  EXPECT_EQ(Sys::command("exit 3"), 3);
  // A command without a list goes through the shell, as the exit above does. With a list each
  // argument arrives whole, so the two texts are equal and test returns 0.
  EXPECT_EQ(Sys::command("test", Array<String>{"a b; false", "=", "a b; false"}), 0);  // no shell reads these
  EXPECT_EQ(Sys::command("no-such-program", Array<String>::make()), 127);
  Sys::putEnv("VANTOR_TEST", "é=1");
  EXPECT_EQ(Sys::getEnv("VANTOR_TEST"), "é=1");
  EXPECT_EQ(Sys::environment().get("VANTOR_TEST"), "é=1");
  // Null removes the variable instead of leaving it empty.
  Sys::putEnv("VANTOR_TEST", nullptr);
  EXPECT_TRUE(Sys::getEnv("VANTOR_TEST").isNull());
  EXPECT_THROW(Sys::setCwd("no/such/folder"), Thrown);
}

}  // namespace
