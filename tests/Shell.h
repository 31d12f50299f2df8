// Words for a shell's command: folders may hold blanks.
#pragma once

#include <string>

inline std::string shellWord(const std::string& word) {
  std::string all = "'";
  for (const char letter : word) all += letter == '\'' ? "'\\''" : std::string(1, letter);
  return all + "'";
}
