// CPU time of sprites without rendering: creating them, and frames with ten thousand of them.
#include <algorithm>
#include <cstdio>
#include <ctime>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "lime/utils/Assets.h"

using namespace flixel;

namespace {

// Shortest CPU time of many runs in milliseconds, because other load on the machine can only add time.
template <class Work>
double best(int runs, Work work) {
  // Only the time this thread spends on the CPU counts. 2 s and 500,000,000 ns give 2500 ms.
  auto now = [] {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
  };
  double least = 1e9;
  for (int i = 0; i < runs; ++i) {
    const double before = now();
    work();
    least = std::min(least, now() - before);
  }
  return least;
}

}  // namespace

int main() {
  constexpr int kSprites = 10000;
  lime::utils::Assets::start();
  Ref<FlxGame> game = make<FlxGame>(1280, 720);
  Ref<FlxState> state = make<FlxState>();
  game->_requestedState = state;
  // Processes the requested state before sprites are made and added to it.
  game->update();

  for (int together : {10, 1000, 10000}) {
    const double made = best(100, [&] {
      // Nothing keeps the sprite, so its reference ends with the statement. The call to endFrame
      // belongs to the timed work, and its cost is spread over the sprites: 0.5 ms for 1,000 of
      // them is 500 ns each.
      for (int i = 0; i < together; ++i) make<FlxSprite>(i, i);
      Heap::endFrame();
    });
    std::printf("creating and dropping a sprite, %5d per frame %6.0f ns\n", together, made * 1e6 / together);
  }

  for (int i = 0; i < kSprites; ++i) {
    // Starts between -1499 and -1000, left of the screen. At one pixel a second, 400 frames of
    // 1/60 s move a sprite by under 7 pixels, so it stays outside.
    Ref<FlxSprite> sprite = make<FlxSprite>(-1000 - i % 500, i % 700);
    sprite->makeGraphic(4, 4);
    sprite->velocity->set(1, -1);
    sprite->animation->add("idle", {0, 0}, 24);
    sprite->animation->play("idle");
    state->add(sprite);
  }
  // Set by hand, because the measured frames call the state and draw() directly instead of
  // game->update().
  FlxG::elapsed = 1 / 60.0;
  const auto measure = [&](const char* where) {
    const double frame = best(400, [&] {
      state->tryUpdate(FlxG::elapsed);
      game->draw();
    });
    std::printf("a frame with 10,000 sprites, %-27s %5.2f ms without rendering\n", where, frame);
  };
  measure("off screen");
  for (const Ref<FlxBasic>& member : state->members) {
    Ref<FlxSprite> sprite = Value(member).to<Ref<FlxSprite>>();
    // Puts the sprites on a diagonal from about 0 to 700, which fits into 1280 x 720.
    sprite->x = sprite->y;
    sprite->angularVelocity = 90;
    sprite->color = 0xffcc88;
  }
  measure("on screen, turning, tinted");
}
