// Programs that run beside the game.
#include "jivo/backend/utils/native/HiddenProcess.h"

#include <gtest/gtest.h>

namespace jivo::backend::utils::native {
namespace {

TEST(HiddenProcess, TalksThroughPipes) {
  // A single text is run as a shell line, so it can hold several commands, a redirection and an
  // exit code.
  Ref<HiddenProcess> echo = make<HiddenProcess>("cat; echo done >&2; exit 7");
  echo->stdin->writeString("é\nb");
  echo->stdin->close();
  // Closing twice is allowed.
  echo->stdin->close();
  EXPECT_EQ(echo->stdout->readLine(), "é");
  EXPECT_EQ(echo->stdout->readAll()->toString(), "b");
  EXPECT_EQ(echo->stderr->readAll()->toString(), "done\n");
  EXPECT_EQ(echo->exitCode(false), 7);
  EXPECT_EQ(echo->exitCode(), 7);
  // At the end of the output a read gives 0 and doesn't throw.
  EXPECT_EQ(echo->stdout->readBytes(Bytes::alloc(2), 1, 2), 0);

  // Arguments in an array pass no shell: the space, $HOME and the quotes arrive as they are.
  // printf repeats its format for each of them.
  Ref<HiddenProcess> plain = make<HiddenProcess>("printf", Array<String>{"%s|", "a b", "$HOME; \"x\""});
  EXPECT_EQ(plain->stdout->readAll()->toString(), "a b|$HOME; \"x\"|");
}

TEST(HiddenProcess, EndsAsItShould) {
  Ref<HiddenProcess> sleeper = make<HiddenProcess>("sleep", Array<String>{"100"});
  EXPECT_GT(sleeper->getPid(), 0);
  // A killed process has the exit code -1, and killing it again does no harm.
  sleeper->kill();
  EXPECT_EQ(sleeper->exitCode(), -1);
  sleeper->kill();

  Ref<HiddenProcess> deaf = make<HiddenProcess>("true", Array<String>::make());
  // Waits for the end, so nobody is left to read what is written next.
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
}  // namespace jivo::backend::utils::native
