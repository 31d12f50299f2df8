/*
 * Keeps the connected controllers in "devices", by SDL's instance id, and passes their input on as
 * events. start() must run first; then handle() sends button and axis events to the gamepad with
 * that id, and answers plugging and unplugging with refresh(), which calls disconnect() and
 * connect().
 */
#include "lime/ui/Gamepad.h"

#include <SDL2/SDL.h>

#include <algorithm>

namespace lime::ui {

void Gamepad::start() {
  devices = Map<int, Ref<Gamepad>>::make();
  // An existing event object is kept, and its listeners with it.
  if (!onConnect) onConnect = make<Event>();
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) return;
  // Connects the controllers that are already plugged in, because SDL's events for them would come too late for the
  // first screen.
  SDL_FlushEvents(SDL_JOYDEVICEADDED, SDL_CONTROLLERDEVICEREMAPPED);
  refresh();
}

void Gamepad::stop() {
  if (devices)
    for (const auto& [id, gamepad] : devices) {
      SDL_GameControllerClose(gamepad->native_);
      // The program may still hold this gamepad; the null makes rumble() do nothing.
      gamepad->native_ = nullptr;
      gamepad->connected = false;
    }
  devices = nullptr;
  onConnect = nullptr;
}

// Compares all controllers with SDL's current list, because the index in an event may be outdated. Lost controllers are
// removed first, so that FlxGamepadManager gives a replacement the same id.
void Gamepad::refresh() {
  // Collected first, because disconnect() removes entries from the map that this loop walks
  // through.
  std::vector<Ref<Gamepad>> gone;
  for (const auto& [id, gamepad] : devices)
    if (!SDL_GameControllerGetAttached(gamepad->native_)) gone.push_back(gamepad);
  for (const Ref<Gamepad>& gamepad : gone) gamepad->disconnect();
  for (int i = 0; i < SDL_NumJoysticks(); ++i) connect(i);
}

void Gamepad::disconnect() {
  // The state changes before the dispatch, so listeners already find the gamepad gone.
  devices.remove(id);
  connected = false;
  SDL_GameControllerClose(std::exchange(native_, nullptr));
  onDisconnect->dispatch();
}

void Gamepad::connect(int index) {
  // An index shifts when another device is removed, but the instance id stays, so it tells whether
  // the controller is already open.
  if (!SDL_IsGameController(index) || devices.exists(SDL_JoystickGetDeviceInstanceID(index))) return;
  _SDL_GameController* native = SDL_GameControllerOpen(index);
  if (!native) return;
  Ref<Gamepad> gamepad = make<Gamepad>();
  SDL_Joystick* joystick = SDL_GameControllerGetJoystick(native);
  // 32 hexadecimal digits and the final zero.
  char guid[33];
  SDL_JoystickGetGUIDString(SDL_JoystickGetGUID(joystick), guid, sizeof guid);
  gamepad->native_ = native;
  gamepad->guid = guid;
  gamepad->id = SDL_JoystickInstanceID(joystick);
  gamepad->name = SDL_GameControllerName(native);
  devices.set(gamepad->id, gamepad);
  onConnect->dispatch(gamepad);
}

bool Gamepad::handle(const SDL_Event& event) {
  // Claims the whole range of joystick and controller events, including those that the switch
  // ignores.
  if (event.type < SDL_JOYAXISMOTION || event.type > SDL_CONTROLLERSENSORUPDATE) return false;
  if (!devices) return true;
  auto with = [](int id, auto call) {
    if (Ref<Gamepad> gamepad = devices.get(id)) call(*gamepad.get());
  };
  switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
    case SDL_CONTROLLERDEVICEREMOVED: refresh(); break;
    case SDL_CONTROLLERBUTTONDOWN:
      with(event.cbutton.which, [&](Gamepad& g) { g.onButtonDown->dispatch(int(event.cbutton.button)); });
      break;
    case SDL_CONTROLLERBUTTONUP:
      with(event.cbutton.which, [&](Gamepad& g) { g.onButtonUp->dispatch(int(event.cbutton.button)); });
      break;
    case SDL_CONTROLLERAXISMOTION:
      with(event.caxis.which, [&](Gamepad& g) {
        // The raw range is -32768 to 32767, so the lowest value would give slightly less than -1
        // without the limit.
        g.onAxisMove->dispatch(int(event.caxis.axis), std::max(event.caxis.value / 32767.0, -1.0));
      });
      break;
    default: break;
  }
  return true;
}

void Gamepad::rumble(double strength, int milliseconds) {
  // Strength 0.5 gives 32767 of 65535; values outside 0 to 1 are limited first.
  auto force = static_cast<Uint16>(std::clamp(strength, 0.0, 1.0) * 65535);
  if (native_) SDL_GameControllerRumble(native_, force, force, static_cast<Uint32>(std::max(milliseconds, 0)));
}

}  // namespace lime::ui
