// Memory use after an evening of play, simulated by many rounds through three songs and six menus.
//
//   bench-evening [rounds]
//
// Run it in the folder that holds "assets".
#include <unistd.h>

#include <cstdio>

#include "../Game.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/game/PlayState.h"
#include "runtime/Class.h"

namespace {

using jivo::game::PlayState;

double resident() {
  std::ifstream file("/proc/self/statm");
  long size, pages;
  file >> size >> pages;
  return pages * 4096.0 / (1 << 20);
}

// Opens a screen for 40 frames. Sleeps between them, so that worker threads can load the screen's assets.
void look(bench::Game& game, const Ref<flixel::FlxState>& state) {
  jivo::backend::MusicBeatState::skipTransIn = true;
  game.open(state);
  for (int i = 0; i < 40; ++i) {
    game.frame(8);
    World::Unlock unlock;
    usleep(2000);
  }
}

}  // namespace

int main(int argc, char** argv) {
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 60;
  bench::Game game([](const std::filesystem::path& mod) { std::filesystem::create_directories(mod); });
  for (int round = 1; round <= rounds; ++round) {
    for (const char* song : {"gust", "copper bell", "dusty wings"}) {
      PlayState::loadSong(song);
      look(game, make<PlayState>());
    }
    for (const char* name : {"menus.TitleState", "menus.MainMenuState", "menus.FreeplayState", "menus.StoryMenuState",
                             "options.OptionsMenu", "options.keybinds.KeybindsOptions"})
      look(game, Class::byName("jivo."_s + name)->create(nullptr, 0).to<Ref<flixel::FlxState>>());
    if (round == 1 || round == 10 || round % 30 == 0) std::printf("after %2d rounds %.0f MB\n", round, resident());
    std::fflush(stdout);
  }
}
