// For tests of whole screens: the real game in a window without a display, whose clock the test turns.
//
//   TEST_F(ScreenTest, PauseMenuOpens) {
//     open(make<game::PlayState>());
//     songAt(12000);
//     press(SDLK_RETURN);
//     expectPicture("pause");  // tests/jivo/screens/pause.png
//   }
//
// All tests of the program share one game; each begins with an empty screen and untouched settings.
#pragma once

#include <SDL2/SDL_keycode.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxSave.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/JivoGame.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/editors/Rescue.h"
#include "jivo/options/Options.h"
#include "lime/app/Application.h"
#include "lime/app/MainThread.h"
#include "lime/ui/Window.h"
#include "lime/utils/Timer.h"
#include "openfl/Lib.h"
#include "openfl/Picture.h"
#include "openfl/display/Stage.h"

namespace jivo {

class ScreenTest : public testing::Test {
 protected:
  using Main = backend::system::Main;
  using Conductor = backend::system::Conductor;
  using FlxG = flixel::FlxG;

  static void SetUpTestSuite() {
    if (stage) return;
    char home[] = "/tmp/vantor-home-XXXXXX";  // a new player's settings
    setenv("HOME", mkdtemp(home), 1);
    flixel::util::FlxSave::folder = home;
    unsetenv("XDG_DATA_HOME");
    setenv("VANTOR_STATE", "flixel.FlxState", 1);
    World::enter();
    program = make<lime::app::Application>();
    Ref<lime::ui::Window> window = program->createWindow(Record{{"width", 1280}, {"height", 720}});
    ASSERT_TRUE(window && window->context);
    stage = make<openfl::display::Stage>(window, 0);
    stage->addChild(make<Main>());
    step(16);  // all services start here
    Main::game->getTimer = Function([] { return clock; });
    Main::game->_startTime = 0;
    Main::game->ticks = Main::game->_total = clock;
    testing::AddGlobalTestEnvironment(new Closing);
    options::Options::__flush();
    settings = options::Options::__save->data.copy();
    resetSettings();
  }
  void SetUp() override { open(make<flixel::FlxState>()); }
  void TearDown() override {
    FlxG::keys->onFocusLost();        // lets go of what the test still holds
    editors::Rescue::save = nullptr;  // what is left unsaved in an editor
    open(make<flixel::FlxState>());
    if (auto& music = FlxG::sound->music) music->stop();  // a menu's plays on
    FlxG::sound->music = nullptr;
    for (int i = Main::instance->numChildren; i-- > 0;)  // they would stay for some seconds
      if (const auto notice = Main::instance->getChildAt(i).as<backend::system::Notice>())
        Main::instance->removeChild(notice);
    resetSettings();
  }

  // Into this screen, without the wipe.
  template <class State>
  static Ref<State> open(const Ref<State>& state) {
    Main::game->_requestedState = state;
    frames(2);
    return state;
  }
  // The next change of screens is without it, too.
  static void skipCurtain() { backend::MusicBeatState::skipTransIn = backend::MusicBeatState::skipTransOut = true; }
  // The screen that is open, if it is one of these, and what lies above all others on it.
  template <class State>
  static Ref<State> now() {
    return Ref<flixel::FlxState>(FlxG::state).as<State>();
  }
  static Ref<flixel::FlxState> top() {
    Ref<flixel::FlxState> top = FlxG::state;
    while (top->subState) top = top->subState;
    return top;
  }
  static void frame(int milliseconds = 16) { step(milliseconds); }
  static void frames(int count, int milliseconds = 16) {
    while (count-- > 0) step(milliseconds);
  }
  // Until it is true, for 10 seconds of the game at most.
  template <class Condition>
  static bool until(Condition condition) {
    for (int i = 0; i < 600 && !condition(); ++i) step(16);
    return condition();
  }
  // The same for what takes its time outside the game: threads, servers, programs, sound.
  template <class Condition>
  static bool wait(Condition condition, int milliseconds = 16) {
    for (int i = 0; i < 2000 && !condition(); ++i) {
      lime::utils::Timer::runAll();
      step(milliseconds);
      World::Unlock unlock;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return condition();
  }

  // As the window reports them: 'a', SDLK_RETURN, SDLK_LEFT …
  static void hold(int key) { program->window->onKeyDown->dispatch(key, 0); }
  static void release(int key) { program->window->onKeyUp->dispatch(key, 0); }
  static void press(int key) {
    hold(key);
    step(16);
    release(key);
    step(16);
  }
  static void click(double x, double y, int button = 0) {
    stage->mouseMove(x, y);
    step(16);
    stage->mouseButton(button, true);
    step(16);
    stage->mouseButton(button, false);
    step(16);
  }
  static void rightClick(double x = 640, double y = 360) { click(x, y, 2); }
  static void turnWheel(double notches) {  // up is positive
    stage->mouseWheel(notches);
    step(16);
  }

  // The song stands still at this millisecond, and everything is drawn as it is then.
  static void songAt(double milliseconds) {
    if (FlxG::sound->music) FlxG::sound->music->pause();
    Conductor::songPosition = milliseconds;
    step(0);
  }

  // Red, green and blue of the window.
  static int seen(int x, int y) {
    stage->drawWindow();
    return static_cast<int>(openfl::screen(1280, 720)->pixels()[y * 1280 + x] & 0xffffff);
  }
  static void expectPicture(const std::string& name) {
    stage->drawWindow();
    openfl::expectPicture(openfl::screen(1280, 720), "tests/jivo/screens/" + name + ".png");
  }
  // For whoever wants to look: build/pictures/NAME.png.
  static void takePicture(const std::string& name) {
    stage->drawWindow();
    std::filesystem::create_directories("build/pictures");
    files::write("build/pictures/" + name + ".png", openfl::screen(1280, 720)->encode()->view());
  }

  static inline int clock = 0;  // in milliseconds
  static inline Ref<lime::app::Application> program;
  static inline Ref<openfl::display::Stage> stage;

 private:
  static void resetSettings() {
    options::Options::__save->data = settings.copy();
    options::Options::__load();
    options::Options::applySettings();
  }
  static void step(int milliseconds) {
    clock += milliseconds;
    lime::app::runMainThreadTasks();
    program->onUpdate->dispatch(milliseconds);
    Heap::endFrame();
  }
  static inline Record settings;  // a new player's
  struct Closing : testing::Environment {
    void TearDown() override {
      program->onExit->dispatch(0);
      program->window->destroy();
      stage = nullptr;
      settings = nullptr;
    }
  };
};

}  // namespace jivo
