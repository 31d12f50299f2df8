// What comes after its screen is gone, and what scripts say to an event.
#include <atomic>

#include "flixel/tweens/FlxTween.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/Screen.h"

namespace jivo {
namespace {

using flixel::FlxState;
using flixel::util::whileAlive;

TEST_F(ScreenTest, CallbacksThatComeLateFindADestroyedScreenHarmless) {
  int called = 0;
  for (bool leaves : {false, true}) {
    Ref<FlxState> screen = open(make<FlxState>());
    make<flixel::util::FlxTimer>()->start(0.1, whileAlive(screen, [&](Ref<flixel::util::FlxTimer>) { ++called; }));
    std::atomic<bool> loaded = false;
    auto slow = [&loaded] {  // or it is done before the screen is left
      std::this_thread::sleep_for(std::chrono::milliseconds(40));
      loaded = true;
      return 7;
    };
    flixel::util::load(screen, slow, [&](int seven) { called += seven; });
    if (leaves) open(make<FlxState>());
    for (int i = 0, after = 0; i < 5000 && after < 50; ++i) {
      frame(10);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      after += loaded;
    }
    EXPECT_EQ(called, 8);
  }
}

}  // namespace
}  // namespace jivo
