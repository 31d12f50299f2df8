// A window of the desktop with its OpenGL context and its input events.
#pragma once

#include <memory>

#include "lime/app/Event.h"

struct SDL_Cursor;
struct SDL_Window;
union SDL_Event;

namespace lime::graphics {
class Image;
class RenderContext;
}  // namespace lime::graphics

namespace lime::system {
class Display;
}

namespace lime::ui {

class Window : public Object {
 public:
  using Self = Window;
  using Event = app::Event;

  Ref<graphics::RenderContext> context;  // null if OpenGL isn't available
  int id = 0;
  Ref<Object> stage;  // set by openfl::display::Stage; null if there is none

  PROPERTY(String, title) = "Lime Application";
  PROPERTY(int, width) = 0;  // in points; multiply by "scale" for pixels
  PROPERTY(int, height) = 0;
  PROPERTY(int, x) = 0;
  PROPERTY(int, y) = 0;
  PROPERTY(bool, fullscreen) = false;
  PROPERTY(bool, borderless) = false;
  PROPERTY(bool, resizable) = true;
  PROPERTY(bool, minimized) = false;
  PROPERTY(bool, maximized) = false;
  PROPERTY(bool, visible) = true;
  PROPERTY(bool, vsync) = false;
  PROPERTY(bool, mouseLock) = false;
  PROPERTY(bool, textInputEnabled) = false;  // also on while onTextInput or onTextEdit has listeners
  PROPERTY(String, cursor) = "arrow";        // see MouseCursor; null hides it
  PROPERTY(double, frameRate) = 60;          // 0: unlimited
  PROPERTY(bool, alwaysOnTop) = false;
  PROPERTY(double, opacity) = 1;
  PROPERTY_READER(Ref<system::Display>, display);  // the monitor that shows the window
  double scale = 1;
  bool focused = false;

  Ref<Event> onActivate = make<Event>(), onDeactivate = make<Event>();
  Ref<Event> onClose = make<Event>();                           // cancel() keeps the window open
  Ref<Event> onDropFile = make<Event>();                        // (path)
  Ref<Event> onEnter = make<Event>(), onLeave = make<Event>();  // the mouse enters or leaves the window
  Ref<Event> onExpose = make<Event>();
  Ref<Event> onFocusIn = make<Event>(), onFocusOut = make<Event>();
  Ref<Event> onFullscreen = make<Event>();
  Ref<Event> onHide = make<Event>(), onShow = make<Event>();
  Ref<Event> onKeyDown = make<Event>(), onKeyUp = make<Event>();  // (KeyCode, KeyModifier)
  Ref<Event> onMaximize = make<Event>(), onMinimize = make<Event>(), onRestore = make<Event>();
  Ref<Event> onMouseDown = make<Event>(), onMouseUp = make<Event>();  // (x, y, button: 0 left, 1 middle, 2 right)
  Ref<Event> onMouseMove = make<Event>();                             // (x, y)
  Ref<Event> onMouseMoveRelative = make<Event>();                     // (x, y)
  Ref<Event> onMouseWheel = make<Event>();                            // (x, y), up is positive
  Ref<Event> onMove = make<Event>();                                  // (x, y)
  Ref<Event> onRender = make<Event>();                                // (context), each frame
  Ref<Event> onResize = make<Event>();                                // (width, height)
  Ref<Event> onTextEdit = make<Event>();                              // (text, start, length) of unfinished IME input
  Ref<Event> onTextInput = make<Event>();                             // (text)

  // Attributes, all optional: title, width, height, x, y, fullscreen, borderless, resizable, hidden,
  // maximized, minimized, alwaysOnTop, allowHighDPI, frameRate, and context with antialiasing, depth,
  // stencil, vsync, colorDepth, background.
  void construct(const Record& attributes = {});
  // Like a click on the close button: a listener of onClose may cancel it.
  virtual void close();
  void focus();
  void move(int x, int y);
  void resize(int width, int height);
  void setIcon(const Ref<graphics::Image>& image);
  void warpMouse(int x, int y);
  void setMinSize(int width, int height);
  // Makes the window flash in the taskbar. With a message, shows it in a dialog and waits until the dialog is closed.
  virtual void alert(const String& message = nullptr, const String& title = nullptr);

  virtual String set_title(const String& value);
  virtual int set_width(int value);
  virtual int set_height(int value);
  virtual int set_x(int value);
  virtual int set_y(int value);
  virtual bool set_fullscreen(bool value);
  virtual bool set_borderless(bool value);
  virtual bool set_resizable(bool value);
  virtual bool set_minimized(bool value);
  virtual bool set_maximized(bool value);
  virtual bool set_visible(bool value);
  virtual bool set_vsync(bool value);
  virtual bool set_alwaysOnTop(bool value);
  virtual double set_opacity(double value);
  Ref<system::Display> get_display();
  virtual bool set_mouseLock(bool value);
  virtual bool set_textInputEnabled(bool value);
  virtual String set_cursor(const String& value);
  virtual double set_frameRate(double value);

  // Used by Application.
  HIDDEN void handle(const SDL_Event& event);
  HIDDEN void render();
  HIDDEN void makeCurrent();  // OpenGL then draws to this window
  HIDDEN bool isOpen() const noexcept { return native_ != nullptr; }
  HIDDEN SDL_Window* native() const noexcept { return native_; }
  HIDDEN void destroy();

 protected:
  ~Window() override;

 private:
  void createNative(const Record& attributes);
  void handleWindow(const SDL_Event& event);
  void updateSize();
  void updateFullscreen();
  void updateTextInput();
  SDL_Window* native_ = nullptr;
  std::shared_ptr<void> gl_;  // one context for all windows, so that they share textures
  std::vector<SDL_Cursor*> cursors_;
  bool textInput_ = false;
  bool isCommand_ = false;    // the last key was pressed with Ctrl, so it types no text
  bool fillsScreen_ = false;  // whether the window manager last reported fullscreen
  bool closing_ = false;
  double movedAt_ = -1;  // time of the last move(), in seconds
};

}  // namespace lime::ui
