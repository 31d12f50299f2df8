#include "lime/ui/X11Window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/XKBlib.h>
#include <sys/wait.h>
#include <xcb/xcb.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <memory>
#include <string_view>
#include <thread>
#include <vector>

namespace lime::ui {
namespace {

// Calls "apply" with the X11 display and the window's id. Returns false without X11.
template <class Use>
bool use(SDL_Window* window, Use apply) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!window || !SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return false;
  apply(info.info.x11.display, info.info.x11.window);
  return true;
}

template <class Change>
bool change(SDL_Window* window, Change apply) {
  if (SDL_GetWindowFlags(window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_HIDDEN)) return false;
  return use(window, [&](Display* display, ::Window id) {
    apply(display, id);
    XFlush(display);
  });
}

template <class Answer>
auto owned(Answer* answer) {
  return std::unique_ptr<Answer, decltype(&std::free)>(answer, &std::free);
}

// A connection of our own to the X server. On SDL's connection, a request for a window that was just closed would end
// the program.
class Server {
 public:
  ~Server() { xcb_disconnect(connection_); }
  uint32_t root() const {
    const xcb_setup_t* const setup = xcb_get_setup(connection_);
    return setup ? xcb_setup_roots_iterator(setup).data->root : 0;
  }
  uint32_t atom(std::string_view name) const {
    const auto asked = xcb_intern_atom(connection_, 0, static_cast<uint16_t>(name.size()), name.data());
    const auto answer = owned(xcb_intern_atom_reply(connection_, asked, nullptr));
    return answer ? answer->atom : 0;
  }
  std::vector<uint32_t> property(uint32_t window, std::string_view name) const {
    const auto asked = xcb_get_property(connection_, 0, window, atom(name), XCB_ATOM_ANY, 0, 1 << 16);
    const auto answer = owned(xcb_get_property_reply(connection_, asked, nullptr));
    if (!answer || answer->format != 32) return {};
    const auto* const values = static_cast<const uint32_t*>(xcb_get_property_value(answer.get()));
    return {values, values + answer->value_len};
  }
  void setOwner(uint32_t window, uint32_t owner) const {
    // Waits for the answer, because requests that are still pending when the connection closes are lost.
    const auto asked = xcb_change_property_checked(connection_, XCB_PROP_MODE_REPLACE, window,
                                                   XCB_ATOM_WM_TRANSIENT_FOR, XCB_ATOM_WINDOW, 32, 1, &owner);
    owned(xcb_request_check(connection_, asked));
  }

 private:
  xcb_connection_t* connection_ = xcb_connect(nullptr, nullptr);
};

// Tracks which of the player's keyboard layouts is active. The X server reports changes, because a request at every key
// press could delay a frame. The reports need a connection of their own, because SDL discards events that it doesn't
// know.
class Layout {
 public:
  Layout() {
    XkbStateRec state{};
    if (!connection_ || XkbGetState(connection_, XkbUseCoreKbd, &state) != Success) return;
    now_ = state.group;
    XkbSelectEventDetails(connection_, XkbUseCoreKbd, XkbStateNotify, XkbGroupStateMask, XkbGroupStateMask);
  }
  int now() {
    while (connection_ && XPending(connection_)) {
      XkbEvent event;
      XNextEvent(connection_, &event.core);
      if (event.type != MappingNotify) now_ = event.state.group;
    }
    return now_;
  }

 private:
  Display* connection_ = XOpenDisplay(nullptr);  // stays open until the program ends
  int now_ = 0;
};

}  // namespace

bool moveAtOnce(SDL_Window* window, int x, int y) {
  int top = 0, left = 0;  // size of the window's frame: XMoveWindow positions the frame
  SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
  return change(window, [=](Display* display, ::Window id) { XMoveWindow(display, id, x - left, y - top); });
}

bool resizeAtOnce(SDL_Window* window, int width, int height) {
  // The size of a window that isn't resizable is fixed, and only SDL can change that.
  return (SDL_GetWindowFlags(window) & SDL_WINDOW_RESIZABLE) && change(window, [=](Display* display, ::Window id) {
           XResizeWindow(display, id, static_cast<unsigned>(width), static_cast<unsigned>(height));
         });
}

uint32_t x11Id(SDL_Window* window) {
  uint32_t result = 0;
  use(window, [&](Display*, ::Window id) { result = static_cast<uint32_t>(id); });
  return result;
}

bool fillsScreen(SDL_Window* window) {
  const uint32_t id = x11Id(window);
  if (!id) return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
  static const Server server;
  const std::vector<uint32_t> states = server.property(id, "_NET_WM_STATE");
  return std::find(states.begin(), states.end(), server.atom("_NET_WM_STATE_FULLSCREEN")) != states.end();
}

Symbols symbolsOn(SDL_Window* window) {
  Symbols symbols;
  use(window, [&](Display* display, ::Window) {
    static Layout layout;
    symbols = [display, now = layout.now()](int key, bool shift) {
      const auto code = static_cast<KeyCode>(key);
      const KeySym symbol = XkbKeycodeToKeysym(display, code, now, shift);
      // Keys that are equal in all layouts have symbols only in the first layout.
      return static_cast<uint32_t>(symbol ? symbol : XkbKeycodeToKeysym(display, code, 0, shift));
    };
  });
  return symbols;
}

void onServerGone(void (*leave)()) {
  static void (*last)() = leave;
  XSetIOErrorHandler([](Display*) {
    last();
    return 0;
  });
}

void keepInFront(int process, uint32_t owner) {
  constexpr int kTries = 100;
  if (!owner) return;
  const Server server;
  for (int i = 0; i < kTries; ++i) {
    for (const uint32_t window : server.property(server.root(), "_NET_CLIENT_LIST"))
      if (server.property(window, "_NET_WM_PID") == std::vector{static_cast<uint32_t>(process)})
        return server.setOwner(window, owner);
    siginfo_t end{};
    if (waitid(P_PID, static_cast<id_t>(process), &end, WEXITED | WNOHANG | WNOWAIT) != 0 || end.si_pid) return;
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
}

}  // namespace lime::ui
