#include "lime/app/Application.h"

#include <SDL2/SDL.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "lime/app/MainThread.h"
#include "lime/media/AudioManager.h"
#include "lime/system/System.h"
#include "lime/ui/Gamepad.h"
#include "lime/ui/Window.h"
#include "lime/utils/Assets.h"
#include "lime/utils/Log.h"
#include "lime/utils/Preloader.h"
#include "lime/utils/Timer.h"

namespace lime::app {
namespace {

// Where the framework calls the game: an error there ends that call, never the program.
template <class Call>
void guarded(Call call) {
  try {
    call();
  } catch (...) {
    utils::Log::error(currentErrorText(), "lime.app.Application");
  }
}

}  // namespace

void Application::construct() {
  if (!current) current = this;
  preloader = make<utils::Preloader>();
  // Closing is asked about by the window; a second question from SDL would get past the answer.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0)
    utils::Log::error(String("No video: ") + SDL_GetError(), "lime.app.Application");
  utils::Assets::start();
  ui::Gamepad::start();
  media::AudioManager::init();
}

Ref<ui::Window> Application::createWindow(const Record& attributes) {
  Ref<ui::Window> created = make<ui::Window>(attributes);
  windows.push(created);
  if (!window) window = created;
  onCreateWindow->dispatch(created);
  return created;
}

void Application::forget(ui::Window* closed) {
  if (windows.length() == 1 && windows.first().get() == closed) {
    exit(0);  // which leaves the window to those who save something on exit
    return;
  }
  Ref<ui::Window> held(closed);
  windows.remove(held);
  if (window == held) window = windows.isEmpty() ? nullptr : windows.first();
  held->destroy();
}

int Application::exec() {
  World::Inside inside;
  const char* limit = std::getenv("VANTOR_FRAMES");
  long frames = limit ? std::atol(limit) : 0;
  running_ = true;
  nextFrame_ = system::System::seconds();
  lastUpdate_ = system::System::getTimer();
  while (running_) {
    frame();
    if (frames > 0 && --frames == 0) exit(0);
    if (running_) wait();
  }
  finish();
  return exitCode_;
}

void Application::exit(int code) {
  exitCode_ = code;
  if (running_) {
    running_ = false;
    return;
  }
  if (finished_) return;
  finish();
  std::exit(code);
}

void Application::handleEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    guarded([&] {
      if (event.type == SDL_QUIT) {  // the system ends the session or the user pressed Ctrl+C
        for (const Ref<ui::Window>& one : windows.copy()) one->close();
      } else if (!ui::Gamepad::handle(event)) {
        for (const Ref<ui::Window>& one : windows) {
          if (static_cast<Uint32>(one->id) == event.window.windowID) {
            one->handle(event);
            break;
          }
        }
      }
    });
  }
}

void Application::frame() {
  frameTime_ = system::System::seconds();
  handleEvents();
  runMainThreadTasks();
  if (frameTime_ >= nextLook_) {
    nextLook_ = frameTime_ + 1;
    media::AudioManager::follow();
  }
  utils::Timer::runAll();
  int now = system::System::getTimer();
  int passed = now - lastUpdate_;
  lastUpdate_ = now;
  guarded([&] { onUpdate->dispatch(passed); });
  for (const Ref<ui::Window>& one : windows) guarded([&] { one->render(); });
  Heap::endFrame();
}

// Sleeps until the next frame is due, but wakes for every event: input is handed on when it comes,
// not when the frame begins. The system oversleeps by a little, so the last half millisecond is spun.
void Application::wait() {
  double rate = window ? window->frameRate.value : 60;
  double now = system::System::seconds();
  nextFrame_ += rate > 0 ? 1 / rate : 0;
  if (nextFrame_ <= now) {
    nextFrame_ = now;  // late: no hurry to catch up
    World::breathe();
    return;
  }
  while (running_) {
    bool came = false;
    {
      World::Outside outside;
      double left = nextFrame_ - system::System::seconds();
      if (left <= 0) return;
      if (left > 0.002)
        came = SDL_WaitEventTimeout(nullptr, static_cast<int>(left * 1000) - 1) != 0;
      else if (left > 0.0005)
        std::this_thread::sleep_for(std::chrono::duration<double>(left - 0.0005));
    }
    if (came) handleEvents();
  }
}

void Application::finish() {
  if (finished_) return;
  finished_ = true;
  running_ = false;
  guarded([&] { onExit->dispatch(exitCode_); });
  for (const Ref<ui::Window>& one : windows.copy()) one->destroy();
  windows.clear();
  window = nullptr;
  utils::Timer::stopAll();
  dropBackgroundJobs();
  ui::Gamepad::stop();
  utils::Assets::stop();
  Heap::endFrame();
  media::AudioManager::shutdown();
  SDL_Quit();
  if (current.get() == this) current = nullptr;
}

}  // namespace lime::app
