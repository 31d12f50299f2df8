/*
 * Creates windows with OpenGL through SDL and keeps their stored properties in step with the
 * desktop. construct() reads the attributes and createNative() opens the window; from then on
 * handle() turns SDL's events into dispatches, and render() draws a frame and shows it. Setters
 * change the native window and store the value, while window events write back what the user or
 * the window manager has changed. Windows share one OpenGL context. native_ is null if creation
 * failed or after destroy(), so methods that need the window test it first.
 */
#include "lime/ui/Window.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <map>

#include "lime/app/Application.h"
#include "lime/graphics/Image.h"
#include "lime/graphics/RenderContext.h"
#include "lime/system/Display.h"
#include "lime/system/System.h"
#include "lime/ui/Keys.h"
#include "lime/ui/X11Window.h"
#include "lime/utils/Log.h"

namespace lime::ui {
namespace {

// Upper limit for both sides of a window; the lower limit is 1, so a width of 0 becomes 1 and
// 20000 becomes 16384.
constexpr int kMaxSize = 16384;

constexpr double kAnswerTime = 0.1;  // seconds that a window manager may take to answer a move()

// Weak, so that the windows alone own the context: it is deleted with the last one, and a window
// opened later makes a new one.
std::weak_ptr<void> sharedContext;

SDL_SystemCursor systemCursor(const String& name) {
  static const std::map<std::string_view, SDL_SystemCursor> kinds = {
      {"arrow", SDL_SYSTEM_CURSOR_ARROW},         {"button", SDL_SYSTEM_CURSOR_HAND},
      {"ibeam", SDL_SYSTEM_CURSOR_IBEAM},         {"hand", SDL_SYSTEM_CURSOR_SIZEALL},
      {"crosshair", SDL_SYSTEM_CURSOR_CROSSHAIR}, {"wait", SDL_SYSTEM_CURSOR_WAIT},
      {"move", SDL_SYSTEM_CURSOR_SIZEALL},        {"resize_ns", SDL_SYSTEM_CURSOR_SIZENS},
      {"resize_we", SDL_SYSTEM_CURSOR_SIZEWE},    {"resize_nesw", SDL_SYSTEM_CURSOR_SIZENESW},
      {"resize_nwse", SDL_SYSTEM_CURSOR_SIZENWSE}};
  // An unknown name gives the arrow.
  auto kind = kinds.find(name.view());
  return kind == kinds.end() ? SDL_SYSTEM_CURSOR_ARROW : kind->second;
}

// Returns the key's code, which is the same on release as on press, even if the layout has changed meanwhile.
int keyCodeOf(const SDL_KeyboardEvent& event, SDL_Window* window) {
  static std::map<int, int> known;  // key codes by scancode
  const auto [key, isNew] = known.try_emplace(event.keysym.scancode);
  // A first press asks the layout; repeats and the release reuse the stored code. If "a" is
  // pressed in the US layout and the layout changes to French before the release, the release
  // still reports "a", not "q". A release whose press was never seen is looked up, too.
  if (isNew || (event.type == SDL_KEYDOWN && !event.repeat)) key->second = keyOf(event.keysym, symbolsOn(window));
  return key->second;
}

}  // namespace

void Window::construct(const Record& given) {
  // With an empty Record, the lookups below give their defaults.
  Record attributes = given ? given : Record::make();
  title.value = attributes.get<String>("title", "Lime Application");
  width.value = std::clamp(attributes.get<int>("width", 1280), 1, kMaxSize);
  height.value = std::clamp(attributes.get<int>("height", 720), 1, kMaxSize);
  frameRate.value = attributes.get<double>("frameRate", 60);
  createNative(attributes);
}

void Window::createNative(const Record& attributes) {
  Record wanted = attributes.get<Record>("context");
  if (!wanted) wanted = Record::make();
  // Null if no window holds a context; this window then counts as the first.
  gl_ = sharedContext.lock();
  int samples = 0;
  if (!gl_) {  // only for the first window: the other windows share its context, so they need the same attributes
    // If no version is requested, drivers return the newest version with the compatibility profile.
    SDL_GL_ResetAttributes();
    // SDL applies these attributes when it creates a window, so they must be set before create()
    // runs.
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, wanted.get<bool>("depth", true) ? 24 : 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, wanted.get<bool>("stencil", true) ? 8 : 0);
    // Stays 0 for windows that share a context, so the second attempt without antialiasing is made
    // only for a first window.
    samples = std::clamp(wanted.get<int>("antialiasing", 0), 0, 16);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  }

  Uint32 flags = SDL_WINDOW_OPENGL;
  // Reads a yes-or-no attribute, adds its bit to the flags if it is on, and returns it to be
  // stored.
  auto flag = [&](const char* name, bool fallback, Uint32 bit) {
    bool on = attributes.get<bool>(name, fallback);
    if (on) flags |= bit;
    return on;
  };
  fullscreen.value = flag("fullscreen", false, SDL_WINDOW_FULLSCREEN_DESKTOP);
  borderless.value = flag("borderless", false, SDL_WINDOW_BORDERLESS);
  resizable.value = flag("resizable", true, SDL_WINDOW_RESIZABLE);
  maximized.value = flag("maximized", false, SDL_WINDOW_MAXIMIZED);
  minimized.value = flag("minimized", false, SDL_WINDOW_MINIMIZED);
  // Stored the other way round: the attribute says "hidden", the property "visible".
  visible.value = !flag("hidden", false, SDL_WINDOW_HIDDEN);
  alwaysOnTop.value = flag("alwaysOnTop", false, SDL_WINDOW_ALWAYS_ON_TOP);
  flag("allowHighDPI", false, SDL_WINDOW_ALLOW_HIGHDPI);
  // SDL's constant is unsigned, hence the cast. Without a given position, the window is centred.
  int left = attributes.get<int>("x", static_cast<int>(SDL_WINDOWPOS_CENTERED));
  int top = attributes.get<int>("y", static_cast<int>(SDL_WINDOWPOS_CENTERED));

  auto create = [&] { return SDL_CreateWindow(title.value.c_str(), left, top, width.value, height.value, flags); };
  native_ = create();
  if (!native_ && samples > 0) {  // not every driver supports antialiasing
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, 0);
    native_ = create();
  }
  if (!native_) {
    utils::Log::error(String("No window: ") + SDL_GetError(), "lime.ui.Window");
    return;
  }
  id = static_cast<int>(SDL_GetWindowID(native_));
  if (!gl_) {
    // The deleter runs when the last window lets go of the context. Creating a context also makes
    // it current, which glGetString() below needs.
    if (SDL_GLContext made = SDL_GL_CreateContext(native_)) gl_ = {made, SDL_GL_DeleteContext};
    sharedContext = gl_;
  }
  if (gl_) {
    context = make<graphics::RenderContext>();
    context->attributes = wanted;
    context->window = this;
    context->version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    vsync = wanted.get<bool>("vsync", false);
  } else {
    utils::Log::error(String("No OpenGL: ") + SDL_GetError(), "lime.ui.Window");
  }
  // Replaces the request, which may have been the constant for "centred", by the real position.
  // The size is read back as well, because fullscreen ignores the requested one.
  SDL_GetWindowPosition(native_, &x.value, &y.value);
  updateSize();
}

Window::~Window() { destroy(); }

// The destructor calls this too, so it must be able to run twice: every pointer is null after the
// first time.
void Window::destroy() {
  // Others may still hold the RenderContext, so it must not keep pointing to this window.
  if (context) context->window = nullptr;
  context = nullptr;
  // Released before the window is destroyed, so that the last owner deletes the context while its
  // window still exists.
  gl_ = nullptr;
  if (native_) SDL_DestroyWindow(std::exchange(native_, nullptr));
  // Makes the main window's OpenGL context current again: textures may be created at any time, which needs a context.
  if (app::Application::current && app::Application::current->window) app::Application::current->window->makeCurrent();
}

void Window::makeCurrent() {
  if (gl_ && SDL_GL_GetCurrentWindow() != native_) SDL_GL_MakeCurrent(native_, gl_.get());
}

// Asks the listeners first: if one cancels onClose, the window stays open. Otherwise the
// Application forgets it, and it is freed later, because close() may have been called from one of
// the window's own events.
void Window::close() {
  if (!native_ || closing_) return;
  // Keeps the window alive to the end of this method, even if a listener or forget() drops the
  // last other reference.
  Ref<Window> held(this);
  closing_ = true;  // recursion guard: a listener may call close() again
  try {
    onClose->dispatch();
  } catch (...) {
    closing_ = false;
    throw;
  }
  closing_ = false;
  if (onClose->canceled) return;
  if (app::Application::current) app::Application::current->forget(this);
  freeAfterFrame();
}

void Window::updateSize() {
  int pixels = 0;
  SDL_GetWindowSize(native_, &width.value, &height.value);
  SDL_GL_GetDrawableSize(native_, &pixels, nullptr);
  // Pixels per unit of window size: 2560 pixels on a width of 1280 give 2. The test avoids a
  // division by zero.
  scale = width.value > 0 ? static_cast<double>(pixels) / width.value : 1;
}

// Applies a change to or from fullscreen that the window manager has made, for example by a shortcut of its own.
void Window::updateFullscreen() {
  const bool fills = fillsScreen(native_);
  // Reacts only when the answer changes. After set_fullscreen(true), a size event may arrive while
  // the window doesn't fill the screen yet; comparing with the property instead would undo the
  // request.
  if (fills != std::exchange(fillsScreen_, fills)) set_fullscreen(fills);
}

void Window::updateTextInput() {
  // Text input is on if the program asked for it or if something listens for text. render() checks
  // this in each frame, so a new listener needs no extra call.
  bool wanted = textInputEnabled.value || !onTextInput->isEmpty() || !onTextEdit->isEmpty();
  if (wanted == textInput_) return;
  textInput_ = wanted;
  wanted ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::render() {
  if (!native_) return;
  // Comes before the test for minimized, so text input is kept up to date even when nothing is
  // drawn.
  updateTextInput();
  if (!gl_ || minimized.value) return;
  makeCurrent();
  onRender->dispatch(context);
  // A listener of onRender may have destroyed the window.
  if (!native_) return;
  World::Unlock unlock;  // because SDL_GL_SwapWindow may wait for vsync
  SDL_GL_SwapWindow(native_);
}

void Window::handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // Ctrl alone marks a shortcut. With Alt or AltGr it doesn't, because such combinations type
      // characters, such as "@" on a German keyboard. The text event that follows the key press
      // reads this.
      isCommand_ = (event.key.keysym.mod & KMOD_CTRL) && !(event.key.keysym.mod & (KMOD_ALT | KMOD_MODE));
      (event.type == SDL_KEYDOWN ? onKeyDown : onKeyUp)
          ->dispatch(keyCodeOf(event.key, native_), static_cast<int>(event.key.keysym.mod));
      break;
    case SDL_TEXTINPUT:
      if (isCommand_) break;  // a shortcut: on some layouts Ctrl+V types a letter, too
      onTextInput->dispatch(event.text.text);
      break;
    case SDL_TEXTEDITING: onTextEdit->dispatch(event.edit.text, event.edit.start, event.edit.length); break;
    case SDL_MOUSEMOTION:
      onMouseMove->dispatch(event.motion.x, event.motion.y);
      onMouseMoveRelative->dispatch(event.motion.xrel, event.motion.yrel);
      break;
    // SDL counts buttons from 1, the listeners get them from 0: left is 0, middle 1, right 2.
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // Captures the mouse, so that the release of the button is reported even if a drag ends outside of the window.
      SDL_CaptureMouse(event.type == SDL_MOUSEBUTTONDOWN ? SDL_TRUE : SDL_FALSE);
      (event.type == SDL_MOUSEBUTTONDOWN ? onMouseDown : onMouseUp)
          ->dispatch(event.button.x, event.button.y, event.button.button - 1);
      break;
    case SDL_MOUSEWHEEL: {
      // With reversed ("natural") scrolling SDL reports flipped values; the sign turns them back,
      // so listeners see one direction.
      int sign = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
      onMouseWheel->dispatch(static_cast<double>(event.wheel.preciseX) * sign,
                             static_cast<double>(event.wheel.preciseY) * sign);
      break;
    }
    case SDL_DROPFILE: {
      String path = event.drop.file;
      // SDL leaves the string to the receiver. It is freed before the dispatch, so an exception in
      // a listener can't leak it.
      SDL_free(event.drop.file);
      onDropFile->dispatch(path);
      break;
    }
    case SDL_WINDOWEVENT: handleWindow(event); break;
    default: break;
  }
}

// Stored values change before the dispatch, so that listeners read the new state.
void Window::handleWindow(const SDL_Event& event) {
  switch (event.window.event) {
    case SDL_WINDOWEVENT_CLOSE: close(); break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      updateSize();
      // Needs the new size to be stored first, and runs before onResize, so its listeners see the
      // right fullscreen state.
      updateFullscreen();
      onResize->dispatch(width.value, height.value);
      break;
    case SDL_WINDOWEVENT_MOVED:
      // Shortly after a move(), this event may be the answer to an earlier move(). Its position must not replace the
      // latest position.
      if (system::System::seconds() - movedAt_ > kAnswerTime) {
        x.value = event.window.data1;
        y.value = event.window.data2;
      }
      // Listeners get the event's position even if the stored one was kept.
      onMove->dispatch(event.window.data1, event.window.data2);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      focused = true;
      updateFullscreen();  // a window restored from the taskbar becomes fullscreen only after its size event
      onFocusIn->dispatch();
      onActivate->dispatch();
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      focused = false;
      onFocusOut->dispatch();
      onDeactivate->dispatch();
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
      minimized.value = true;
      onMinimize->dispatch();
      break;
    case SDL_WINDOWEVENT_MAXIMIZED:
      maximized.value = true;
      minimized.value = false;
      onMaximize->dispatch();
      break;
    case SDL_WINDOWEVENT_RESTORED:
      // SDL has one event for the return from either state, so both flags are cleared.
      minimized.value = maximized.value = false;
      onRestore->dispatch();
      break;
    case SDL_WINDOWEVENT_ENTER: onEnter->dispatch(); break;
    case SDL_WINDOWEVENT_LEAVE: onLeave->dispatch(); break;
    case SDL_WINDOWEVENT_EXPOSED: onExpose->dispatch(); break;
    case SDL_WINDOWEVENT_SHOWN: onShow->dispatch(); break;
    case SDL_WINDOWEVENT_HIDDEN: onHide->dispatch(); break;
    default: break;
  }
}

void Window::focus() {
  if (!native_) return;
  if (minimized.value) {
    SDL_RestoreWindow(native_);  // also undoes maximizing
    // The flag still has its old value here, because it changes only when handleWindow() gets the
    // event for the restoring.
    if (maximized.value) SDL_MaximizeWindow(native_);
  }
  SDL_RaiseWindow(native_);
}

void Window::move(int left, int top) {
  if (native_ && moveAtOnce(native_, left, top))
    movedAt_ = system::System::seconds();
  else if (native_)
    SDL_SetWindowPosition(native_, left, top);
  // Stored at once, so that set_x() followed by set_y() builds on the new x instead of a position
  // reported late.
  x.value = left;
  y.value = top;
}

void Window::resize(int wide, int high) {
  width.value = std::clamp(wide, 1, kMaxSize);
  height.value = std::clamp(high, 1, kMaxSize);
  // SDL's own call is the fallback if resizeAtOnce() returns false.
  if (native_ && !resizeAtOnce(native_, width.value, height.value))
    SDL_SetWindowSize(native_, width.value, height.value);
}

void Window::setIcon(const Ref<graphics::Image>& image) {
  if (!native_ || !image || !image->pixels()) return;
  // The surface only borrows the image's pixels, with 4 bytes each: a row of a 32 pixel wide icon
  // has 128 bytes. SDL copies the icon, so the surface can be freed right away.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(image->pixels(), image->width, image->height, 32,
                                                            image->width * 4, SDL_PIXELFORMAT_BGRA32);
  if (surface) SDL_SetWindowIcon(native_, surface);
  SDL_FreeSurface(surface);
}

void Window::warpMouse(int left, int top) {
  if (native_) SDL_WarpMouseInWindow(native_, left, top);
}

void Window::setMinSize(int wide, int high) {
  if (native_) SDL_SetWindowMinimumSize(native_, std::clamp(wide, 1, kMaxSize), std::clamp(high, 1, kMaxSize));
}

void Window::alert(const String& message, const String& heading) {
  if (!native_) return;
  SDL_FlashWindow(native_, SDL_FLASH_UNTIL_FOCUSED);
  // Without a message, the window only flashes for attention.
  if (!message) return;
  const String shown = heading ? heading : title.value;
  bool seen;
  {
    // The message box blocks until the user closes it, so the lock is released for that time.
    World::Unlock unlock;
    seen = SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, shown.c_str(), message.c_str(), native_) == 0;
  }
  if (!seen) utils::Log::info(shown + ": "_s + message, "lime.ui.Window");  // the dialog couldn't be shown
}

bool Window::set_alwaysOnTop(bool value) {
  if (native_) SDL_SetWindowAlwaysOnTop(native_, value ? SDL_TRUE : SDL_FALSE);
  return alwaysOnTop.value = value;
}

double Window::set_opacity(double value) {
  opacity.value = std::clamp(value, 0.0, 1.0);
  if (native_) SDL_SetWindowOpacity(native_, static_cast<float>(opacity.value));
  return opacity.value;
}

Ref<system::Display> Window::get_display() {
  // SDL returns a negative index on failure; the first display is used then, as it is without a
  // window.
  return system::System::getDisplay(native_ ? std::max(SDL_GetWindowDisplayIndex(native_), 0) : 0);
}

String Window::set_title(const String& value) {
  if (native_ && !(title.value == value)) SDL_SetWindowTitle(native_, value.c_str());
  return title.value = value;
}

int Window::set_width(int value) {
  // The other side keeps its size. The result is the limited value, which may differ from the
  // requested one.
  resize(value, height.value);
  return width.value;
}

int Window::set_height(int value) {
  resize(width.value, value);
  return height.value;
}

int Window::set_x(int value) {
  move(value, y.value);
  return value;
}

int Window::set_y(int value) {
  move(x.value, value);
  return value;
}

bool Window::set_fullscreen(bool value) {
  if (native_ && value != fullscreen.value) {
    // If SDL refuses, the property keeps its old value and no event is dispatched.
    if (SDL_SetWindowFullscreen(native_, value ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0) return fullscreen.value;
    fullscreen.value = value;
    // Dispatched only on entering fullscreen; the property is already set, so a listener reads
    // true.
    if (value) onFullscreen->dispatch();
  }
  return fullscreen.value = value;
}

bool Window::set_borderless(bool value) {
  if (native_) SDL_SetWindowBordered(native_, value ? SDL_FALSE : SDL_TRUE);
  return borderless.value = value;
}

bool Window::set_resizable(bool value) {
  if (native_) SDL_SetWindowResizable(native_, value ? SDL_TRUE : SDL_FALSE);
  return resizable.value = value;
}

bool Window::set_minimized(bool value) {
  // A call without a change is skipped, because SDL_RestoreWindow() would also undo maximizing.
  if (native_ && value != minimized.value) value ? SDL_MinimizeWindow(native_) : SDL_RestoreWindow(native_);
  return minimized.value = value;
}

bool Window::set_maximized(bool value) {
  if (native_ && value != maximized.value) value ? SDL_MaximizeWindow(native_) : SDL_RestoreWindow(native_);
  return maximized.value = value;
}

bool Window::set_visible(bool value) {
  if (native_) value ? SDL_ShowWindow(native_) : SDL_HideWindow(native_);
  return visible.value = value;
}

bool Window::set_vsync(bool value) {
  // The result is true only if vsync was requested and the driver accepted it, so the property
  // shows what is really in effect.
  if (gl_) value = SDL_GL_SetSwapInterval(value ? 1 : 0) == 0 && value;
  return vsync.value = value;
}

bool Window::set_mouseLock(bool value) {
  // SDL has one relative mode for the whole program, not one for each window.
  SDL_SetRelativeMouseMode(value ? SDL_TRUE : SDL_FALSE);
  return mouseLock.value = value;
}

bool Window::set_textInputEnabled(bool value) {
  textInputEnabled.value = value;
  if (native_) updateTextInput();
  return value;
}

String Window::set_cursor(const String& value) {
  if (cursor.value == value) return value;  // checked first, because the cursor is set in every frame
  if (native_) {
    // A null name hides the cursor and leaves its shape as it was.
    if (!value.isNull()) {
      cursors_.resize(SDL_NUM_SYSTEM_CURSORS);  // SDL frees the cursors when it ends
      // A reference to the slot, so that a shape created below is kept and reused the next time.
      SDL_Cursor*& shape = cursors_[systemCursor(value)];
      if (!shape) shape = SDL_CreateSystemCursor(systemCursor(value));
      if (shape) SDL_SetCursor(shape);
    }
    SDL_ShowCursor(value.isNull() ? SDL_DISABLE : SDL_ENABLE);
  }
  return cursor.value = value;
}

// Negative values and NaN become 0, because the comparison is false for them.
double Window::set_frameRate(double value) { return frameRate.value = value > 0 ? value : 0; }

}  // namespace lime::ui
