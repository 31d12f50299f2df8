// The program: its windows and the main loop, which handles events, updates, renders and waits.
//
//   auto app = make<Application>();
//   app->meta.set("name", "…");
//   app->createWindow(Record{{"title", "…"}, {"width", 1280}, {"height", 720}});
//   return app->exec();
#pragma once

#include "lime/app/Event.h"

namespace lime::ui {
class Window;
}
namespace lime::utils {
class Preloader;
}

namespace lime::app {

class Application : public Object {
 public:
  using Self = Application;
  static inline Ref<Application> current;

  Map<String, String> meta = Map<String, String>::make();
  Ref<ui::Window> window;  // the main window; closing it ends the program. Null until it is created
  PROPERTY_READER(Array<Ref<ui::Window>>, windows);
  Ref<utils::Preloader> preloader;

  Ref<Event> onUpdate = make<Event>();        // (milliseconds since the last update: Int)
  Ref<Event> onExit = make<Event>();          // (exit code: Int), also after fatal errors
  Ref<Event> onCreateWindow = make<Event>();  // (window)

  void construct();
  Array<Ref<ui::Window>> get_windows() const { return windows_.copy(); }
  virtual Ref<ui::Window> createWindow(const Record& attributes = {});
  // Runs until the main window is closed, exit is called or, for automatic runs, the number of
  // frames in the environment variable VANTOR_FRAMES is over. Returns the exit code.
  virtual int exec();
  // Ends the main loop after this frame. If the loop isn't running, ends the process at once.
  void exit(int code = 0);

  HIDDEN void forget(ui::Window* window);  // called by Window::close()
  HIDDEN void announceEnd(int code);       // calls each listener of onExit once
  // Whether the user has asked to close the game. The next frame handles the request. If a hanging script prevents that
  // frame, the watchdog for scripts checks this and ends the script.
  HIDDEN static bool isAskedToClose();

 private:
  void frame();
  void handleEvents();
  void wait();
  void finish();
  static void saveBeforeExit(int code);
  Ref<Event> updates_ = onUpdate;
  Array<Ref<ui::Window>> windows_ = Array<Ref<ui::Window>>::make();
  bool running_ = false;
  bool finished_ = false;
  int exitCode_ = 0;
  double nextFrame_ = 0;
  double nextDeviceCheck_ = 0;  // when to check next whether the audio device was lost
  int lastUpdate_ = 0;
};

}  // namespace lime::app
