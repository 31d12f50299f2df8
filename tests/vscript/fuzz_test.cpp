// Scripts with damage of all kinds: the parser may only answer with a tree or an Error, and soon.
#include <gtest/gtest.h>

#include <chrono>
#include <random>

#include "Samples.h"
#include "vscript/Parser.h"

using namespace vscript;

namespace {

// Mostly pieces that open something, close it or expect more to follow, so that one of them in the
// wrong place upsets what comes after it.
constexpr const char* kPieces[] = {
    "(",        ")",         "{",     "}",        "[",       "]",      "<",       ">",       ">>=",       "->",
    "=>",       "=",         "?",     "?.",       "??",      ":",      ";",       ",",       ".",         "...",
    "|",        "-",         "!",     "++",       "is",      "@m",     "@:m(",    "#if ",    "#if (",     "#elseif ",
    "#else ",   "#end ",     "//",    "/*",       "*/",      "'",      "\"",      "\\",      "\\u",       "1e",
    "0x",       "1.",        "\n",    "\0",       "ü",       "😀",     "var ",    "final ",  "function ", "class ",
    "extends ", "switch ",   "case ", "default:", "for (",   "in ",    "while ",  "do ",     "if (",      "else ",
    "try ",     "catch (e:", "new ",  "import ",  "return ", "throw ", "public ", "static ", "override "};

// Makes one to six changes: takes a stretch out, puts a piece in, copies a stretch to another
// place or cuts off the rest. It counts in bytes, so a character of several bytes can be torn
// apart.
std::string damaged(std::string text, std::mt19937& random) {
  // Zero for a limit of zero, which comes up once a cut has left the text empty; the remainder
  // would be undefined there.
  auto below = [&](size_t limit) { return limit ? random() % limit : 0; };
  for (size_t changes = 1 + below(6); changes--;) {
    size_t at = below(text.size()), length = below(std::min<size_t>(text.size() - at, 40));
    switch (below(4)) {
      case 0: text.erase(at, length); break;
      case 1: text.insert(at, kPieces[below(std::size(kPieces))]); break;
      case 2: text.insert(below(text.size()), text.substr(at, length)); break;
      default: text.resize(at); break;
    }
  }
  return text;
}

TEST(Fuzz, DamagedScriptsEndInATreeOrAnError) {
  // The fixed seed gives the same scripts on each run, so a failure can be repeated.
  std::mt19937 random(1);
  auto start = std::chrono::steady_clock::now();
  for (int round = 0; round < 4000; ++round) {
    // On a slow machine fewer rounds are run instead of the test taking longer.
    if (std::chrono::steady_clock::now() - start > std::chrono::seconds(10)) break;
    std::string text = damaged(kSampleScripts[round % std::size(kSampleScripts)], random);
    auto parser = make<Parser>();
    // The remainders by 8, 3 and 5 choose the settings. These numbers share no factor, so each
    // combination comes up within 120 rounds.
    parser->allowJSON = parser->allowTypes = parser->allowMetadata = round % 8 != 0;
    parser->resumeErrors = round % 3 == 0;
    parser->preprocesorValues = {{"windows", "1"}};
    try {
      if (round % 5 == 0)
        parser->parseModule(text);
      else
        parser->parseString(text);
    } catch (const Thrown& thrown) {
      // An exception of another type isn't caught here and fails the test by itself. A Thrown has
      // to carry the parser's own Error, and the script is printed if it doesn't.
      ASSERT_TRUE(thrown.value.to<Ref<Error>>()) << thrown.value.toString().view() << "\n" << text;
    }
  }
}

}  // namespace
