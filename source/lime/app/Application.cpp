#include "lime/app/Application.h"

#include <SDL2/SDL.h>
#include <langinfo.h>
#include <locale.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <thread>

#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/app/MainThread.h"
#include "lime/media/AudioManager.h"
#include "lime/system/System.h"
#include "lime/ui/Gamepad.h"
#include "lime/ui/Touch.h"
#include "lime/ui/Window.h"
#include "lime/ui/X11Window.h"
#include "lime/utils/Assets.h"
#include "lime/utils/Log.h"
#include "lime/utils/Preloader.h"
#include "lime/utils/Timer.h"
#include "runtime/Std.h"
#include "runtime/Sys.h"

namespace lime::app {
namespace {

constexpr const char* kName = "lime.app.Application";

// Selects a UTF-8 locale for text input and dialogs, if the user's locale has another encoding or isn't installed.
void ensureUtf8Locale() {
  const locale_t own = newlocale(LC_CTYPE_MASK, "", nullptr);
  const bool does = own && std::string_view(nl_langinfo_l(CODESET, own)) == "UTF-8";
  if (own) freelocale(own);
  if (does) return;
  unsetenv("LC_ALL");
  setenv("LC_CTYPE", "C.UTF-8", 1);
}

// Command-line arguments override the attributes of the main window: --window-width=800 --window-fullscreen
Record withArguments(const Record& given) {
  constexpr std::string_view kMark = "--window-";
  Record attributes = given ? given.copy() : Record::make();
  Record context = attributes.get<Record>("context");
  for (const String& argument : Sys::args()) {
    std::string_view text = argument.view();
    if (text.substr(0, kMark.size()) != kMark) continue;
    text.remove_prefix(kMark.size());
    String name = text.substr(0, text.find('='));
    Value value = true;
    if (name.view().size() < text.size()) {
      String word = text.substr(name.view().size() + 1);
      Null<int> number = Std::parseInt(word);
      value = number ? Value(*number) : word == "true" || word == "false" ? Value(word == "true") : Value(word);
    }
    (context && context.has(name) ? context : attributes).set(name, value);
  }
  return attributes;
}

// Ctrl+C or closing the terminal closes the game like the close button of its window. If the game doesn't react, for
// example because a script hangs, the next signal ends it immediately. Signals within one second after the first one
// don't count, because shells and terminals send the same signal several times in a row. On SIGTERM (end of the session
// or service) the game exits without a question to the user, because it would soon be killed.
volatile std::sig_atomic_t askedToClose = 0;
volatile std::time_t askedAt = 0;

void installSignalHandlers() {
  for (int each : {SIGINT, SIGTERM, SIGHUP}) {
    auto before = std::signal(each, [](int signal) {
      const std::time_t now = std::time(nullptr);
      if (!askedToClose) {
        askedAt = now;
      } else if (now > askedAt + 1) {
        std::signal(signal, SIG_DFL);
        std::raise(signal);
      }
      askedToClose = signal;
    });
    if (before == SIG_IGN) std::signal(each, SIG_IGN);  // started with nohup: keep running
  }
}

// Lets the listeners of onExit save the user's work after a fatal error in the middle of a frame. Drawing and cleaning
// up are no longer possible. Takes the global lock, because this thread may have released it.
void saveAfterFatalError(const std::string& reason) {
  World::Lock lock;
  std::fputs((reason + "\n").c_str(), stderr);
  if (const Ref<Application> program = Application::current) program->announceEnd(1);
  std::fflush(nullptr);
}

void leaveWithoutScreen() {
  saveAfterFatalError("The X server is gone");
  std::_Exit(1);
}

// Handles exceptions that can't be caught, such as one from a destructor (std::terminate).
void onTerminate() {
  alarm(10);  // kills the process after 10 s: the next call waits for the global lock, which may never be released
  saveAfterFatalError("The game can't go on: " +
                      (std::current_exception() ? currentErrorText().str() : "it was told to end"));
  std::abort();
}

}  // namespace

void Application::construct() {
  if (!current) current = this;
  preloader = make<utils::Preloader>();
  Array<String> arguments = Sys::args();
  if (arguments.contains("-v") || arguments.contains("-verbose")) utils::Log::level = utils::LogLevel::VERBOSE;
  ensureUtf8Locale();
  // Window::close() handles clicks on the close button, and a listener may cancel it. SDL must not send SDL_QUIT as
  // well, which would call close() again.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  installSignalHandlers();
  std::set_terminate(onTerminate);
  Sys::beforeExit = saveBeforeExit;
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0)
    utils::Log::error(String("No video: ") + SDL_GetError(), kName);
  else if (!std::getenv("SDL_VIDEODRIVER") && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
    utils::Log::warn("No display: the game runs unseen", kName);
  ui::onServerGone(leaveWithoutScreen);
  SDL_StopTextInput();  // windows start text input when they need it
  utils::Assets::start();
  ui::Gamepad::start();
  media::AudioManager::init();
}

Ref<ui::Window> Application::createWindow(const Record& attributes) {
  Ref<ui::Window> created = make<ui::Window>(window ? attributes : withArguments(attributes));
  windows_.push(created);
  if (!window) window = created;
  onCreateWindow->dispatch(created);
  return created;
}

void Application::forget(ui::Window* closed) {
  if (window.get() == closed) {
    exit(0);  // finish() destroys the window, after it has called the listeners of onExit
    return;
  }
  Ref<ui::Window> held(closed);
  windows_.remove(held);
  held->destroy();
}

int Application::exec() {
  World::Lock lock;
  const char* limit = std::getenv("VANTOR_FRAMES");
  long frames = limit ? std::atol(limit) : 0;
  running_ = !window || window->isOpen();  // if the window didn't open, the user could neither see nor end the game
  exitCode_ = running_ ? 0 : 1;
  prctl(PR_SET_TIMERSLACK, 10000);  // timer slack: sleeps are at most 10 µs too long, instead of 50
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
  system::System::exit(code);
}

bool Application::isAskedToClose() {
  bool asked = askedToClose != 0;
  const auto look = [](void* found, SDL_Event* event) {
    const bool closes = event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_CLOSE;
    *static_cast<bool*>(found) |= closes || event->type == SDL_QUIT;
    return 1;  // keeps the event in the queue
  };
  SDL_PumpEvents();
  SDL_FilterEvents(look, &asked);
  return asked;
}

void Application::handleEvents() {
  SDL_Event event;
  if (askedToClose) {
    if (std::exchange(askedToClose, 0) == SIGTERM) return exit(0);
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
  }
  while (SDL_PollEvent(&event)) {
    utils::guarded(kName, [&] {
      if (event.type == SDL_QUIT) {  // from the system at the end of the session, or from the code above
        for (const Ref<ui::Window>& one : get_windows()) one->close();
      } else if (!ui::Gamepad::handle(event) && !ui::Touch::handle(event)) {
        // All event types except SDL_DROPFILE have windowID at the same offset.
        Uint32 id = event.type == SDL_DROPFILE ? event.drop.windowID : event.window.windowID;
        for (const Ref<ui::Window>& one : windows_) {
          if (static_cast<Uint32>(one->id) == id) {
            one->handle(event);
            break;
          }
        }
      }
    });
  }
}

void Application::frame() {
  const double start = system::System::seconds();
  handleEvents();
  runMainThreadTasks();
  if (start >= nextDeviceCheck_) {
    nextDeviceCheck_ = start + 1;
    media::AudioManager::reopenIfLost();
  }
  utils::Timer::runAll();
  int now = system::System::getTimer();
  int passed = now - lastUpdate_;
  lastUpdate_ = now;
  if (!onUpdate) onUpdate = updates_;  // a script may have set onUpdate to null, but the game itself needs it
  utils::guarded(kName, [&] { onUpdate->dispatch(passed); });
  for (const Ref<ui::Window>& one : windows_) utils::guarded(kName, [&] { one->render(); });
  Heap::endFrame();
  Heap::step(0.8);
}

// Sleeps until the next frame is due. Wakes up for every event, so that input is handled when it arrives, not when the
// frame begins. The system sleeps a little too long, so the last 0.1 ms are a busy loop.
void Application::wait() {
  constexpr double kRest = 0.0001;
  double rate = window ? window->frameRate.value : 60;
  double period = rate > 0 ? 1 / rate : 0;
  double now = system::System::seconds();
  nextFrame_ += period;
  if (nextFrame_ < now - period) nextFrame_ = now;  // after a long delay, the missed frames are skipped
  if (nextFrame_ <= now) World::yield();
  while (running_) {
    bool came = false;
    {
      double left = nextFrame_ - system::System::seconds();
      if (left <= 0) return;
      World::Unlock unlock;
      if (left > 0.002)
        came = SDL_WaitEventTimeout(nullptr, static_cast<int>(left * 1000) - 1) != 0;
      else if (left > kRest)
        std::this_thread::sleep_for(std::chrono::duration<double>(left - kRest));
    }
    if (came) handleEvents();
  }
}

// Calls the listeners of onExit. Removes each listener before its call, so that none is called twice, even if a
// listener throws or ends the program itself.
void Application::announceEnd(int code) {
  const Value argument = code;
  while (const Function next = onExit ? onExit->takeFirst() : nullptr)
    utils::guarded(kName, [&] { next.pass(&argument, 1); });
}

// Called when a script ends the program with Sys.exit, on any thread. The program ends when this function returns.
void Application::saveBeforeExit(int code) {
  if (isMainThread()) {
    if (current) current->announceEnd(code);
    return;
  }
  static std::atomic<bool> begun = false;
  onMainThread([code] {
    begun = true;
    Sys::exit(code);
  });
  World::Unlock unlock;
  // The main thread ends the program during this loop. If the main thread hasn't begun after 5 s, it probably waits for
  // this thread. Then this function returns, and this thread ends the program.
  for (int i = 0; i < 50 || begun; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(100));
}

void Application::finish() {
  if (finished_) return;
  finished_ = true;
  running_ = false;
  announceEnd(exitCode_);
  utils::Timer::stopAll();
  dropBackgroundJobs();
  ui::Gamepad::stop();
  utils::Assets::stop();
  using _internal::backend::native::NativeAudioSource;
  for (const Ref<NativeAudioSource>& source : NativeAudioSource::initBuffers.copy()) source->dispose();
  Heap::endFrame();
  media::AudioManager::shutdown();
  // The windows are destroyed last, because freeing textures needs their graphics context.
  for (const Ref<ui::Window>& one : get_windows()) one->destroy();
  windows_.clear();
  window = nullptr;
  SDL_Quit();
  if (current.get() == this) current = nullptr;
}

}  // namespace lime::app
