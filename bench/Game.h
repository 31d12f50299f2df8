// Runs the whole game in a tiny window, with a clock that the benchmark controls. Frames are measured in CPU time of
// the main thread, which other load on the machine affects only a little.
#pragma once

#include <ctime>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "flixel/FlxG.h"
#include "jivo/backend/system/JivoGame.h"
#include "jivo/backend/system/Main.h"
#include "lime/app/Application.h"
#include "lime/app/MainThread.h"
#include "lime/ui/Window.h"
#include "openfl/display/Stage.h"

namespace bench {

inline double milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}
inline double processorTime() { return milliseconds(CLOCK_THREAD_CPUTIME_ID); }
inline double wallTime() { return milliseconds(CLOCK_MONOTONIC); }

// Must be created in the folder that contains "assets". Starts the game in a temporary folder, with one mod: "fill"
// writes its files into "mods/bench".
class Game {
 public:
  template <class Fill>
  explicit Game(Fill fill) {
    using jivo::backend::system::Main;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("ALSOFT_DRIVERS", "null", 0);
    setenv("VANTOR_STATE", "flixel.FlxState", 1);
    char home[] = "/tmp/vantor-bench-XXXXXX";
    folder_ = mkdtemp(home);
    setenv("HOME", home, 1);
    unsetenv("XDG_DATA_HOME");
    std::filesystem::create_directory_symlink(std::filesystem::current_path() / "assets", folder_ / "assets");
    std::filesystem::current_path(folder_);
    fill(std::filesystem::path("mods/bench"));

    World::enter();
    Main::modToLoad = "bench";
    program_ = make<lime::app::Application>();
    Ref<lime::ui::Window> window = program_->createWindow(Record{{"width", 64}, {"height", 36}});
    stage = make<openfl::display::Stage>(window, 0);
    stage->addChild(make<Main>());
    for (int i = 0; i < 3; ++i) frame(8);
    Main::game->getTimer = Function([this] { return now_; });
    Main::game->_startTime = 0;
    Main::game->ticks = Main::game->_total = now_;
  }
  ~Game() {
    std::fflush(stdout);
    std::filesystem::remove_all(folder_);
    std::_Exit(0);
  }
  Game(const Game&) = delete;

  // Advances the game's clock, runs one frame and returns its CPU time in milliseconds.
  double frame(int milliseconds) {
    const double before = processorTime();
    now_ += milliseconds;
    lime::app::runMainThreadTasks();
    stage->nextFrame(milliseconds);
    stage->drawWindow();
    Heap::endFrame();
    Heap::step(0.8);
    return processorTime() - before;
  }
  static void open(const Ref<flixel::FlxState>& state) { jivo::backend::system::Main::game->_requestedState = state; }

  Ref<openfl::display::Stage> stage;

 private:
  std::filesystem::path folder_;
  Ref<lime::app::Application> program_;
  int now_ = 0;
};

}  // namespace bench
