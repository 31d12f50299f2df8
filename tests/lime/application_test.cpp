/*
 * Runs the application's loop for a counted number of frames and checks what listeners, timers,
 * background jobs, dialogs and gamepads are told. The fixture holds the World lock and a window; a
 * test hangs listeners on the events, calls run, and compares what they wrote down. Input comes as
 * SDL events, queued or handed straight to the window, and from virtual joysticks. Environment
 * variables belong to the whole process, so tests that set them restore or remove them.
 */
#include "lime/app/Application.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>
#include <thread>

#include "lime/app/Future.h"
#include "lime/app/MainThread.h"
#include "lime/system/System.h"
#include "lime/ui/FileDialog.h"
#include "lime/ui/Gamepad.h"
#include "lime/ui/Window.h"
#include "lime/utils/Timer.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

using namespace lime::app;
using lime::system::System;
using lime::ui::FileDialog;
using lime::ui::FileDialogType;
using lime::ui::Gamepad;
using lime::ui::GamepadAxis;
using lime::ui::GamepadButton;
using lime::ui::Window;
using lime::utils::Timer;

namespace {

// The lock is declared first, so it is taken before the application is made and given up after
// window and application are let go.
class ApplicationTest : public testing::Test {
 protected:
  ApplicationTest() { window = app->createWindow(Record{{"width", 320}, {"height", 200}, {"frameRate", 200}}); }
  ~ApplicationTest() override { unsetenv("VANTOR_FRAMES"); }
  int run(int frames) {
    setenv("VANTOR_FRAMES", std::to_string(frames).c_str(), 1);
    return app->exec();
  }
  World::Lock lock;
  Ref<Application> app = make<Application>();
  Ref<Window> window;
};

// In the first dispatch, first runs ahead for its priority of 1. It removes once before its turn,
// and late, added during the walk, waits for the next dispatch. There the listener at -1 cancels,
// so the one at -2 is not reached.
TEST(Event, ListenersMayChangeTheListWhileItIsWalked) {
  World::Lock lock;
  Ref<Event> event = make<Event>();
  std::string heard;
  Function late = [&] { heard += "late "; };
  Function once = [&] { heard += "once "; };
  Function first = [&] {
    heard += "first ";
    event->remove(once);
    event->add(late);
  };
  event->add(once, true);
  event->add(first, false, 1);
  event->add([&](int a, const Value& b) { heard += std::to_string(a) + (b ? "b " : " "); });
  event->dispatch(7);
  EXPECT_EQ(heard, "first 7 ");
  heard.clear();
  event->remove(first);
  event->add([&] { event->cancel(); }, false, -1);
  event->add([&] { heard += "never"; }, false, -2);
  event->dispatch(8, "x");
  EXPECT_EQ(heard, "8b late ");
  EXPECT_TRUE(event->canceled);
}

// Right after the inner dispatch, canceled tells how that one ended, yet the outer goes on by its
// own state. With cancelsInner true the inner stops early, but the outer still reaches the second
// listener, and canceled is false at the end.
TEST(Event, NestedDispatchesAreCanceledSeparately) {
  World::Lock lock;
  for (const bool cancelsInner : {false, true}) {
    Ref<Event> event = make<Event>();
    std::string calls;
    event->add([&](bool isInner) {
      if (isInner == cancelsInner) event->cancel();
      if (isInner) return;
      event->dispatch(true);
      EXPECT_EQ(event->canceled, cancelsInner);
    });
    event->add([&](bool isInner) { calls += isInner ? "inner" : "outer"; });
    event->dispatch(false);
    EXPECT_EQ(event->canceled, !cancelsInner);
    EXPECT_EQ(calls, cancelsInner ? "outer" : "inner");
  }
}

TEST(Future, TellsListenersOnceWheneverTheyCome) {
  World::Lock lock;
  Ref<Promise> first = make<Promise>(), second = make<Promise>();
  std::string heard;
  // The callback hands back another future, so chained stays open after complete(5) and gets its
  // value from second. The complete(6) changes nothing.
  Ref<Future> chained = first->future->then([&](int value) {
    heard += std::to_string(value) + " ";
    return second->future;
  });
  chained->onComplete([&](const String& value) { heard += value.str(); });
  first->complete(5);
  first->complete(6);
  second->complete("!");
  EXPECT_EQ(heard, "5 !");
  Ref<Future> failed = Future::withError("bad");
  failed->onComplete([&] { heard = "wrong"; });
  failed->onError([&](const String& error) { heard = error.str(); });
  EXPECT_EQ(heard, "bad");
}

TEST_F(ApplicationTest, MemoryThatHoldsItselfIsFreedWhileTheGameRuns) {
  struct Witness : Object {
    explicit Witness(bool& gone) : gone(gone) {}
    ~Witness() override { gone = true; }
    bool& gone;
  };
  bool gone = false, kept = false, goneInTime = false;
  int frames = 0;
  auto ring = Array<Value>::make();
  // The array holds itself, so letting go of the last reference from outside doesn't free it or
  // the witness in it.
  ring.push(ring);
  ring.push(Ref<Object>(new Witness(gone)));
  ring = nullptr;
  constexpr ptrdiff_t pictures = 512 << 20;
  Heap::account(pictures);
  Heap::automatic = false;  // somebody has no time for it now
  // Frame 3 notes that nothing was freed while automatic was off, then turns it on. goneInTime is
  // written in each frame, so it ends with what frame 5 saw: freeing after the run would be too
  // late.
  app->onUpdate->add([&] {
    if (++frames == 3) {
      kept = !gone;
      Heap::automatic = true;
    }
    goneInTime = gone;
  });
  run(5);
  Heap::account(-pictures);
  EXPECT_TRUE(kept);
  EXPECT_TRUE(goneInTime);
}

TEST_F(ApplicationTest, KeepsThePaceAndTellsTheTimeThatPassed) {
  double start = System::seconds(), passed = 0;
  int told = 0, updates = 0, code = -1;
  app->onUpdate->add([&](int passed) {
    told += passed;
    if (++updates == 20) window->frameRate = 50;  // counts at once
  });
  app->onExit->add([&](int exitCode) {
    code = exitCode;
    passed = System::seconds() - start;
  });
  EXPECT_EQ(run(40), 0);
  EXPECT_GT(passed, 0.45);  // 20 / 200 + 20 / 50, less a frame or two that begin early after a late one
  EXPECT_GT(told, 440);
  // Listeners get whole milliseconds. Their sum may lag behind the clock but not run ahead of it,
  // save for 1 ms of rounding.
  EXPECT_LE(told, passed * 1000 + 1);
  EXPECT_EQ(updates, 40);
  EXPECT_EQ(code, 0);
  EXPECT_FALSE(Application::current);
}

TEST_F(ApplicationTest, ClosingCanBeRefused) {
  int asked = 0;
  window->onClose->add([&] {
    if (++asked == 1) window->onClose->cancel();
  });
  app->onUpdate->add([&] { window->close(); });
  EXPECT_EQ(run(100), 0);
  EXPECT_EQ(asked, 2);
}

// Those behind them may be about to save the player's settings.
TEST_F(ApplicationTest, ErrorsInListenersEndTheCallOnly) {
  int updates = 0;
  bool saved = false;
  // Stands before the counting listener, so the count gets to 3 only if an error ends this one
  // call and not the whole dispatch.
  app->onUpdate->add([&] { throwError("on purpose"); });
  app->onUpdate->add([&] {
    if (++updates == 3) app->exit(4);
  });
  app->onExit->add([] { throwError("on purpose"); });
  app->onExit->add([&] { saved = true; });
  EXPECT_EQ(run(100), 4);
  EXPECT_EQ(updates, 3);
  EXPECT_TRUE(saved);
}

TEST_F(ApplicationTest, WhatCantGoOnIsSavedFirst) {
  app->onExit->add([] { std::fputs("saved", stderr); });
  const auto strict = []() noexcept { throwError("on purpose"); };
  // An exception that leaves a noexcept function ends in std::terminate, and onExit has to run
  // even then. The pattern wants the message first and "saved" as the very last output.
  EXPECT_DEATH(strict(), "on purpose.*saved$");
}

TEST_F(ApplicationTest, TheGameGoesOnWithoutItsEvent) {
  int frames = 0;
  app->onUpdate->add([&] {
    ++frames;
    // Drops the event from within its own dispatch. The listener is still called in frames 2 and
    // 3, though the property is null by then.
    app->onUpdate = nullptr;
  });
  run(3);
  EXPECT_EQ(frames, 3);
}

// The run ends once three ticks, the delay, the job's result and the other thread's turn have all
// come. The fixture holds the World lock, so script gets in only when exec gives it up. The 10000
// frames, 50 s at this rate, are a limit against hanging.
TEST_F(ApplicationTest, TimersAndJobsReachTheMainThread) {
  int ticks = 0, result = 0;
  bool worker = false, main = false, late = false;
  Ref<Timer> timer = make<Timer>(10.0);
  timer->run = [&] {
    if (++ticks == 3) timer->stop();
  };
  Timer::delay([&] { late = true; }, 50);
  inBackground(
      [&] {
        worker = !isMainThread();
        return 42;
      },
      [&](int value) {
        main = isMainThread();
        result = value;
      });
  bool turn = false;
  std::thread script([&] {
    World::Lock theirs;  // while the main thread waits for its next frame
    turn = true;
  });
  app->onUpdate->add([&] {
    if (late && result && turn && ticks >= 3) app->exit();
  });
  run(10000);
  script.join();
  EXPECT_TRUE(turn);
  EXPECT_EQ(ticks, 3);
  EXPECT_TRUE(worker && main);
  EXPECT_EQ(result, 42);
}

TEST_F(ApplicationTest, EventsReachTheirWindow) {
  Ref<Window> second = app->createWindow(Record{{"width", 100}, {"height", 100}});
  std::string heard;
  window->onDropFile->add([&](const String& path) { heard += "drop " + path.str(); });
  window->onKeyDown->add(
      [&](int key, int modifier) { heard += "key " + std::to_string(key) + " " + std::to_string(modifier) + " "; });
  window->onMouseWheel->add([&](double, double y) { heard += "wheel " + std::to_string(y).substr(0, 4) + " "; });
  second->onKeyDown->add([&] { heard += "wrong"; });
  int id = window->id;
  auto push = [&](Uint32 type, auto fill) {
    SDL_Event event{};
    event.type = type;
    event.window.windowID = static_cast<Uint32>(id);
    fill(event);
    SDL_PushEvent(&event);
  };
  push(SDL_KEYDOWN, [](SDL_Event& event) {
    event.key.keysym.sym = SDLK_LEFT;
    event.key.keysym.mod = KMOD_LCTRL;
  });
  push(SDL_MOUSEWHEEL, [](SDL_Event& event) { event.wheel.preciseY = 0.25; });
  push(SDL_DROPFILE, [&](SDL_Event& event) {
    // Whoever takes a drop event frees the name with SDL_free, so it has to come from SDL's
    // allocator. Here the name stands before the window's number, unlike in key and wheel events,
    // so push hasn't set that number.
    event.drop.file = SDL_strdup("/a b.ogg");
    event.drop.windowID = static_cast<Uint32>(id);
  });
  run(2);
  EXPECT_EQ(heard, "key 1073741904 64 wheel 0.25 drop /a b.ogg");
}

TEST(System, UserFoldersComeFromTheDesktopsConfiguration) {
  const std::string folder = testing::TempDir() + "config";
  ASSERT_TRUE(files::write(folder + "/user-dirs.dirs", "XDG_DOCUMENTS_DIR=\"$HOME/Papers\"\n"));
  setenv("XDG_CONFIG_HOME", folder.c_str(), 1);
  EXPECT_EQ(System::get_documentsDirectory(), files::home() + "/Papers");
  EXPECT_EQ(System::get_desktopDirectory(), files::home() + "/Desktop");
  unsetenv("XDG_CONFIG_HOME");
}

TEST_F(ApplicationTest, FileDialogsAnswerExactlyOnce) {
  // Stands in for the desktop's program: chooses a file, or nothing when asked for "none".
  std::string folder = testing::TempDir() + "dialog/", path = std::getenv("PATH");
  ASSERT_TRUE(files::write(folder + "chosen.ogg", "sound"));
  // Fails when "none" is among its arguments, else writes them to asked in the script's own folder
  // and prints the path of chosen.ogg.
  ASSERT_TRUE(files::write(folder + "zenity",
                           "#!/bin/sh\ncase \"$*\" in *none*) exit 1;; esac\n"
                           "cd \"${0%/*}\" && echo \"$*\" > asked && echo \"$PWD/chosen.ogg\"\n"));
  chmod((folder + "zenity").c_str(), 0700);
  std::string heard;
  auto ask = [&](auto how) {
    Ref<FileDialog> dialog = make<FileDialog>();
    dialog->onCancel->add([&] { heard += "cancel "; });
    dialog->onOpen->add([&](const Ref<Bytes>& content) { heard += "open:" + content->toString().str() + " "; });
    dialog->onSelect->add([&](const String& chosen) { heard += "select:" + chosen.str() + " "; });
    how(*dialog.get());
    // Every answer ends with a space, which ends the wait. The World lock is given up for the
    // sleep, so that other threads can get in.
    while (heard.empty() || heard.back() != ' ') {
      runMainThreadTasks();
      World::Unlock unlock;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return std::exchange(heard, "");
  };
  setenv("PATH", (folder + ":" + path).c_str(), 1);
  EXPECT_EQ(ask([](FileDialog& dialog) { dialog.open("ogg"); }), "open:sound ");
  EXPECT_EQ(ask([](FileDialog& dialog) { dialog.open("ogg", "none"); }), "cancel ");
  // The $(b) has to arrive untouched, so no shell may expand it. The types become patterns for
  // either case: txt gives *.[tT][xX][tT].
  EXPECT_EQ(ask([](FileDialog& dialog) { dialog.browse(FileDialogType::SAVE, "json,txt", "a $(b).json"); }),
            "select:" + folder + "chosen.ogg ");
  EXPECT_EQ(files::readText(folder + "asked"),
            "--file-selection --modal --save --confirm-overwrite --title=Save As "
            "--file-filter=JSON, TXT files | *.[jJ][sS][oO][nN] *.[tT][xX][tT] --filename=a $(b).json\n");
  setenv("PATH", "/nowhere", 1);
  EXPECT_EQ(ask([](FileDialog& dialog) { dialog.open("ogg"); }), "cancel ");
  setenv("PATH", path.c_str(), 1);
}

TEST_F(ApplicationTest, ProgramsThatItStartsSpeakUtf8) {
  for (const char* locale : {"C", "xx_XX.UTF-8", "C.UTF-8"}) {
    setenv("LC_ALL", locale, 1);
    make<Application>();
    const char* const all = std::getenv("LC_ALL");
    // LC_ALL outranks LC_CTYPE, so LC_CTYPE is looked at only when the application has removed
    // LC_ALL.
    EXPECT_STREQ(all ? all : std::getenv("LC_CTYPE"), "C.UTF-8") << locale;
  }
  unsetenv("LC_ALL");
}

// An 'a' at the place of Q stays 'a', since the layout's own code counts if it is plain ASCII. But
// 0x444 at the place of A becomes 'a', and 0xe9 at the place of 2 becomes '2'. The arrow key stays
// as it is.
TEST_F(ApplicationTest, OtherAlphabetsHaveTheSameKeys) {
  const struct {
    int given, place, key;
  } cases[] = {
      {'a', SDL_SCANCODE_Q, 'a'},  // on a French keyboard
      {0x444, SDL_SCANCODE_A, 'a'}, {0x436, SDL_SCANCODE_SEMICOLON, ';'},     {0x5e9, SDL_SCANCODE_BACKSLASH, '\\'},
      {0xe9, SDL_SCANCODE_2, '2'},  {SDLK_LEFT, SDL_SCANCODE_LEFT, SDLK_LEFT}};
  int heard = 0;
  std::string typed;
  window->onKeyDown->add([&](int key) { heard = key; });
  window->onTextInput->add([&](const String& text) { typed += text.str(); });
  SDL_Event text{};
  text.type = SDL_TEXTINPUT;
  text.text.text[0] = 'x';
  for (const auto& [given, place, key] : cases) {
    // The same text follows each key. It is let through without modifiers and with Ctrl plus right
    // Alt, which is how AltGr can arrive, but not with Ctrl alone: 2 of 3 times for 6 keys makes
    // 12 letters.
    for (const int modifiers : {int{KMOD_NONE}, int{KMOD_LCTRL}, KMOD_LCTRL | KMOD_RALT}) {
      SDL_Event event{};
      event.type = SDL_KEYDOWN;
      event.key.keysym = {static_cast<SDL_Scancode>(place), given, static_cast<Uint16>(modifiers), 0};
      window->handle(event);
      EXPECT_EQ(heard, key);
      window->handle(text);
    }
  }
  EXPECT_EQ(typed, std::string(2 * std::size(cases), 'x')) << "Ctrl with a letter is no letter";
}

class GamepadTest : public ApplicationTest, public testing::WithParamInterface<bool> {};

TEST_P(GamepadTest, ComesAndGoesAndIsHeardInFront) {
  const bool inFront = GetParam();
  const auto attach = [] {
    return SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                     SDL_CONTROLLER_BUTTON_MAX, 0);
  };
  const int index = attach();
  ASSERT_GE(index, 0) << SDL_GetError();
  SDL_Joystick* stick = SDL_JoystickOpen(index);
  std::string heard;
  Gamepad::onConnect->add([&](const Ref<Gamepad>& gamepad) {
    heard += "connect ";
    gamepad->onButtonDown->add([&](int button) { heard += "down" + std::to_string(button) + " "; });
    gamepad->onButtonUp->add([&](int button) { heard += "up" + std::to_string(button) + " "; });
    gamepad->onAxisMove->add([&](int axis, double value) {
      if (axis == GamepadAxis::LEFT_X && value == -1) heard += "left ";
    });
    gamepad->onDisconnect->add([&] { heard += "gone "; });
  });
  int updates = 0;
  app->onUpdate->add([&] {
    // Some versions of SDL give the focus also to a window that nobody sees.
    if (SDL_Window* const focused = updates || inFront ? nullptr : SDL_GetKeyboardFocus()) SDL_HideWindow(focused);
    if (++updates == 2) SDL_JoystickSetVirtualButton(stick, GamepadButton::DPAD_UP, 1);
    if (updates == 4) SDL_JoystickSetVirtualButton(stick, GamepadButton::DPAD_UP, 0);
    if (updates == 6) SDL_JoystickSetVirtualAxis(stick, GamepadAxis::LEFT_X, -32768);
    // The new one is attached first, while index still names the old one; even so "gone" is
    // expected before the second "connect".
    if (updates == 8) {  // another one comes as it goes
      attach();
      SDL_JoystickClose(stick);
      SDL_JoystickDetachVirtual(index);
    }
    if (updates == 10) SDL_JoystickDetachVirtual(0);
  });
  // Without focus SDL drops joystick events unless this hint is 1, so with 1 the result doesn't
  // hang on whether the window gets the focus.
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, inFront ? "1" : "0");
  run(12);
  EXPECT_EQ(heard, inFront ? "connect down11 up11 left gone connect gone " : "connect gone connect gone ");
}

INSTANTIATE_TEST_SUITE_P(, GamepadTest, testing::Values(false, true));

}  // namespace
