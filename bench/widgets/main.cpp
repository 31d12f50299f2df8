// Frame time of an editor while a list of a thousand rows scrolls.
#include <algorithm>
#include <cstdio>
#include <vector>

#include "../Game.h"
#include "flixel/FlxCamera.h"
#include "flixel/math/FlxPoint.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIState.h"

using namespace jivo::editors::ui;

int main() {
  bench::Game game([](const std::filesystem::path& mod) { std::filesystem::create_directories(mod); });
  Ref<UIState> editor = make<UIState>();
  game.open(editor);
  // Lets the editor run a few frames before the list is built.
  for (int i = 0; i < 3; ++i) game.frame(8);
  Ref<UIButtonList> list = make<UIButtonList>(10, 50, 400, 600, "Rows", flixel::math::FlxPoint::get(380, 35));
  for (int i = 0; i < 1000; ++i) list->add(make<UIButton>(0, 0, "Row "_s + Value(i).toString(), Function(), 380, 35));
  editor->add(list);
  for (int i = 0; i < 10; ++i) game.frame(8);

  // The high start value makes sure that the first round replaces each entry.
  std::vector<double> frames(500, 1e9);
  for (int round = 0; round < 3; ++round)
    for (size_t i = 0; i < frames.size(); ++i) {
      // Moves by the height of two buttons per frame, from 0 to 34,930, so that other rows come
      // into view all the time.
      list->buttonCameras->scroll->y = static_cast<double>(i) * 70;
      // Each round repeats the same scroll positions, and the fastest time for each one counts. A
      // disturbance in a single round therefore doesn't show up as a slow frame.
      frames[i] = std::min(frames[i], game.frame(8));
    }
  std::sort(frames.begin(), frames.end());
  std::printf("%-32s median %.2f ms, slowest %.2f ms\n", "A frame while scrolling", frames[frames.size() / 2],
              frames.back());
}
