// The program: its windows and its loop. One turn of the loop is events, update, render, wait.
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
  Ref<ui::Window> window;  // the main one, with which the program ends; null until it was created
  PROPERTY_READER(Array<Ref<ui::Window>>, windows);
  Ref<utils::Preloader> preloader;

  Ref<Event> onUpdate = make<Event>();        // (milliseconds since the last one: Int)
  Ref<Event> onExit = make<Event>();          // (exit code: Int), on every orderly end
  Ref<Event> onCreateWindow = make<Event>();  // (window)

  void construct();
  Array<Ref<ui::Window>> get_windows() const { return windows_.copy(); }
  virtual Ref<ui::Window> createWindow(const Record& attributes = {});
  // Runs until the main window is closed, exit is called or, for automatic runs, the number of
  // frames in the environment variable VANTOR_FRAMES is over. Returns the exit code.
  virtual int exec();
  // Ends the loop after this frame. Without a loop the process ends here.
  void exit(int code = 0);

  HIDDEN void forget(ui::Window* window);  // it was closed
  HIDDEN void announceEnd(int code);       // to onExit, however the program ends
  // For what keeps a frame from ending: somebody has closed the window, or asked so otherwise. The next frame hears it.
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
  double nextLook_ = 0;  // for a sound device that was unplugged
  int lastUpdate_ = 0;
};

}  // namespace lime::app
