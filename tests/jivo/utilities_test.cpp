// Small helpers that songs, charts and mods are read with, and programs that run beside us.
#include <gtest/gtest.h>

#include "jivo/backend/utils/IniUtil.h"
#include "jivo/backend/utils/SortedArrayUtil.h"
#include "jivo/backend/utils/native/HiddenProcess.h"

namespace jivo::backend::utils {
namespace {

TEST(IniUtil, ReadsKeysAndValues) {
  struct {
    const char *text, *values;
  } cases[] = {
      {"[Song]\r\nBPM = 150\r\n; tempo\r\nTimeSignature=3/4", "[BPM => 150, TimeSignature => 3/4]"},
      {"BPM=\n=x\n\n  \n[s]\nno sign", "[BPM => 100]"},
      {"a = \" b \"c \"\nb=\"\nc=\"\"\nd==x=", "[BPM => 100, a =>  b \"c , d => =x=]"},
      {"BPM=1\n[other]\nBPM=2\n#x=1", "[BPM => 2, #x => 1]"},
  };
  Map<String, String> defaults{{"BPM", "100"}};
  for (auto& c : cases)
    EXPECT_EQ(Value(IniUtil::parseString(c.text, defaults)).toString(), c.values) << c.text;
  EXPECT_EQ(defaults.length(), 1);
  EXPECT_EQ(IniUtil::parseString("").length(), 0);
  EXPECT_THROW(IniUtil::parseAsset("no/such.ini"), Thrown);
}

TEST(SortedArrayUtil, FindsAndInserts) {
  Function key([](const Value& item) { return item; });
  auto search = [&](const Array<Value>& array, double at) {
    return SortedArrayUtil::binarySearch(array, at, key);
  };
  Array<Value> odd{1, 3, 5, 7};
  int wanted[][2] = {{0, 0}, {1, 0}, {4, 2}, {7, 3}, {8, 4}};
  for (auto [at, index] : wanted) EXPECT_EQ(search(odd, at), index);
  EXPECT_EQ(search(Array<Value>::make(), 5), 0);
  EXPECT_EQ(search({2, 2, 2, 2, 2}, 2), 2);
  for (const Value& item : {Value(4), Value(9), Value(0), Value()})
    SortedArrayUtil::addSorted(odd, item, key);
  EXPECT_EQ(Value(odd).toString(), "[0,1,3,4,5,7,9]");
}

using native::HiddenProcess;

TEST(HiddenProcess, TalksThroughPipes) {
  Ref<HiddenProcess> echo = make<HiddenProcess>("cat; echo done >&2; exit 7");
  echo->stdin->writeString("é\nb");
  echo->stdin->close();
  echo->stdin->close();
  EXPECT_EQ(echo->stdout->readLine(), "é");
  EXPECT_EQ(echo->stdout->readAll()->toString(), "b");
  EXPECT_EQ(echo->stderr->readAll()->toString(), "done\n");
  EXPECT_EQ(echo->exitCode(false), 7);
  EXPECT_EQ(echo->exitCode(), 7);
  EXPECT_EQ(echo->stdout->readBytes(Bytes::alloc(2), 1, 2), 0);

  Ref<HiddenProcess> plain = make<HiddenProcess>("printf", Array<String>{"%s|", "a b", "$HOME; \"x\""});
  EXPECT_EQ(plain->stdout->readAll()->toString(), "a b|$HOME; \"x\"|");
}

TEST(HiddenProcess, EndsAsItShould) {
  Ref<HiddenProcess> sleeper = make<HiddenProcess>("sleep", Array<String>{"100"});
  EXPECT_GT(sleeper->getPid(), 0);
  sleeper->kill();
  EXPECT_EQ(sleeper->exitCode(), -1);
  sleeper->kill();

  Ref<HiddenProcess> deaf = make<HiddenProcess>("true", Array<String>::make());
  deaf->exitCode();
  EXPECT_THROW(deaf->stdin->writeByte(1), Thrown);  // and no signal ends us
  EXPECT_THROW(deaf->stdout->readByte(), Thrown);
  deaf->close();
  EXPECT_THROW(deaf->stdout->readByte(), Thrown);

  for (auto& start : {Function([] { make<HiddenProcess>("no-such-program", Array<String>::make()); }),
                      Function([] { make<HiddenProcess>("true", nullptr, true); })})
    EXPECT_THROW(start(), Thrown);
}

}  // namespace
}  // namespace jivo::backend::utils
