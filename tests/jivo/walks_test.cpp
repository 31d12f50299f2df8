// Walks through lists that change meanwhile.
#include "jivo/backend/utils/Walks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

namespace jivo::backend::utils {
namespace {

// Meeting 4 leaves 0, 2 and 3 in the list. The inner walk writes a for 0, loses 2 to its own
// callback, then writes d for 3.
TEST(Walks, MeetEachOnceWhileTheListChanges) {
  std::vector<int> list{0, 1, 2, 3, 4, 5};
  Walks walks;
  std::string met;
  auto remove = [&](int number) {
    int at = std::find(list.begin(), list.end(), number) - list.begin();
    list.erase(list.begin() + at);
    walks.removed(at);
  };
  walks.down(static_cast<int>(list.size()), [&](int at) {
    int number = list[at];
    met += std::to_string(number);
    if (number == 4) {
      remove(4);  // itself, one that was met, one to come
      remove(5);
      remove(1);
      walks.up(0, static_cast<int>(list.size()), [&](int inner) {
        met += "abcdef"[list[inner]];
        if (list[inner] == 0) remove(2);
        return true;
      });
      // The outer walk still has 3 and 0 to meet. The new 9 pushes both up a place, and it ends at
      // 0, where the callback returns false, before it gets to 9.
      list.insert(list.begin(), 9);
      walks.inserted(0);
    }
    return number != 0;
  });
  EXPECT_EQ(met, "54ad30");
  EXPECT_FALSE(walks.running());
}

}  // namespace
}  // namespace jivo::backend::utils
