// Time to open each menu, from the switch to the end of its first frame, and frame times in a list of a thousand songs:
// while it scrolls, and afterwards, when the selected song starts to play.
#include <SDL2/SDL_keycode.h>

#include <algorithm>
#include <cstdio>
#include <vector>

#include "../Game.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/MusicBeatState.h"
#include "runtime/Class.h"

namespace {

using flixel::FlxG;
using flixel::FlxState;

constexpr int kSongs = 1000;

void writeSongs(const std::filesystem::path& mod) {
  const auto music = std::filesystem::absolute("assets/songs/gust/song/Inst.ogg");
  for (int i = 0; i < kSongs; ++i) {
    const auto folder = mod / "songs" / ("a song number " + std::to_string(i));
    std::filesystem::create_directories(folder / "song");
    std::filesystem::create_symlink(music, folder / "song/Inst.ogg");
    std::ofstream(folder / "meta.json") << R"({"icon":")" << (i % 2 ? "dad" : "gf")
                                        << R"(","color":"#2FB5A8","difficulties":["easy","normal","hard"]})";
  }
}

Ref<FlxState> screen(const String& name) {
  Class* type = Class::byName("jivo."_s + name);
  return type ? type->create(nullptr, 0).to<Ref<FlxState>>() : nullptr;
}

// Shortest time of several openings. The first isn't counted, because it fills the caches.
double opening(bench::Game& game, const String& name) {
  double best = 1e9;
  for (int i = 0; i < 5; ++i) {
    game.open(make<FlxState>());
    game.frame(8);
    jivo::backend::MusicBeatState::skipTransIn = true;
    const double before = bench::wallTime();
    game.open(screen(name));
    game.frame(8);
    if (i > 0) best = std::min(best, bench::wallTime() - before);
  }
  return best;
}

void report(const char* what, std::vector<double> frames) {
  std::sort(frames.begin(), frames.end());
  std::printf("%-32s median %.2f ms, slowest %.2f ms\n", what, frames[frames.size() / 2], frames.back());
}

// Keeps the shortest time of each frame over several visits, because other load on the machine can only add time.
void scroll(bench::Game& game) {
  std::vector<double> moving(600, 1e9), starting(200, 1e9);
  for (int visit = 0; visit < 3; ++visit) {
    game.open(screen("menus.FreeplayState"));
    game.frame(8);
    for (size_t i = 0; i < moving.size(); ++i) {
      if (i % 4 == 0) game.stage->key(SDLK_DOWN, 0, i % 8 == 0);
      moving[i] = std::min(moving[i], game.frame(8));
    }
    const auto before = FlxG::sound->music.get();
    for (double& cost : starting) cost = std::min(cost, game.frame(8));
    if (FlxG::sound->music.get() == before) std::printf("No song was played\n");
  }
  report("A frame while scrolling", moving);
  report("A frame while a song starts", starting);
}

}  // namespace

int main() {
  bench::Game game(writeSongs);
  for (const char* name : {"menus.TitleState", "menus.MainMenuState", "menus.FreeplayState", "menus.StoryMenuState",
                           "options.OptionsMenu", "options.keybinds.KeybindsOptions"})
    std::printf("%-32s opens in %.0f ms\n", name, opening(game, name));
  scroll(game);
}
