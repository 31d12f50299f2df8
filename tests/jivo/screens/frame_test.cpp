// What a player sees and feels of the frame itself.
#include "flixel/FlxCamera.h"
#include "flixel/FlxSprite.h"
#include "jivo/Screen.h"
#include "jivo/game/PlayState.h"

// Part of the address sanitizer. Debian's compiler doesn't come with its header.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*, size_t),
                                                         void (*onFree)(const volatile void*));

namespace jivo {
namespace {

thread_local int allocations = 0;

using flixel::FlxCamera;
using flixel::FlxState;

struct FrameTest : ScreenTest {};

TEST_F(FrameTest, ALongLoadIsNoLeap) {
  struct Heavy : FlxState {
    void create() override { clock += 5000; }
    void update(double elapsed) override { times.push_back(elapsed); }
    std::vector<double> times;
  };
  auto heavy = make<Heavy>();
  Main::game->_requestedState = heavy;
  frames(4);
  ASSERT_EQ(heavy->times.size(), 4u);
  for (double elapsed : heavy->times) EXPECT_LE(elapsed, 0.017);
}

TEST_F(FrameTest, AZoomedCameraFadesInItsWholePlaceAndNowhereElse) {
  FlxG::camera->bgColor = 0xff102030;
  auto camera = make<FlxCamera>(200, 100, 400, 200);
  camera->bgColor = 0xff00ff00;
  FlxG::cameras->add(camera);
  for (double zoom : {0.5, 1.0, 3.0}) {
    camera->zoom = zoom;
    camera->stopFX();
    frame();
    EXPECT_EQ(seen(210, 110), 0x00ff00);
    camera->fade(0xffff0000, 0.001);
    frames(2);
    for (auto [x, y] : {std::pair(202, 102), std::pair(400, 200), std::pair(598, 298)})
      EXPECT_EQ(seen(x, y), 0xff0000) << zoom << ": " << x << ", " << y;
    for (auto [x, y] : {std::pair(198, 98), std::pair(602, 302)})
      EXPECT_EQ(seen(x, y), 0x102030) << zoom << ": " << x << ", " << y;
  }
}

// A key is held, because each near note is then compared with it. Texts that change allocate now and then.
TEST_F(FrameTest, MostFramesOfASongAllocateNothing) {
  static const int hooks = __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
  ASSERT_GT(hooks, 0);
  game::PlayState::loadSong("tutorial");
  const auto song = open(make<game::PlayState>());
  ASSERT_TRUE(until([&] { return !song->startingSong; }));
  hold('d');
  frames(60);
  int without = 0;
  for (int i = 0; i < 100; ++i) {
    const int before = allocations;
    frame();
    without += allocations == before;
  }
  EXPECT_GT(without, 50);
}

}  // namespace
}  // namespace jivo
