// What a player sees and feels of the frame itself.
#include "flixel/FlxCamera.h"
#include "flixel/FlxSprite.h"
#include "jivo/Screen.h"

namespace jivo {
namespace {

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

}  // namespace
}  // namespace jivo
