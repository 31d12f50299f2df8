// Game controllers. SDL maps the buttons and axes of all models to one layout.
#pragma once

#include "lime/app/Event.h"

union SDL_Event;
struct _SDL_GameController;

namespace lime::ui {

struct GamepadButton : Abstract {
  static constexpr int A = 0, B = 1, X = 2, Y = 3, BACK = 4, GUIDE = 5, START = 6;
  static constexpr int LEFT_STICK = 7, RIGHT_STICK = 8, LEFT_SHOULDER = 9, RIGHT_SHOULDER = 10;
  static constexpr int DPAD_UP = 11, DPAD_DOWN = 12, DPAD_LEFT = 13, DPAD_RIGHT = 14;
};

// Values of sticks: -1 to 1, right and down are positive. Values of triggers: 0 to 1.
struct GamepadAxis : Abstract {
  static constexpr int LEFT_X = 0, LEFT_Y = 1, RIGHT_X = 2, RIGHT_Y = 3;
  static constexpr int TRIGGER_LEFT = 4, TRIGGER_RIGHT = 5;
};

class Gamepad : public Object {
 public:
  using Event = app::Event;
  static inline Map<int, Ref<Gamepad>> devices;  // by id; null while there is no Application
  static inline Ref<Event> onConnect;            // (gamepad)

  bool connected = true;
  String guid;
  int id = 0;
  String name;
  Ref<Event> onAxisMove = make<Event>();                                // (axis, value)
  Ref<Event> onButtonDown = make<Event>(), onButtonUp = make<Event>();  // (button)
  Ref<Event> onDisconnect = make<Event>();

  void construct() {}
  void rumble(double strength, int milliseconds);

  // Called by Application.
  HIDDEN static void start();
  HIDDEN static void stop();
  HIDDEN static bool handle(const SDL_Event& event);

 private:
  static void refresh();
  static void connect(int index);
  void disconnect();
  _SDL_GameController* native_ = nullptr;
};

}  // namespace lime::ui
