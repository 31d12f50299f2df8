/*
 * Carries out Windows-style system calls with SDL, POSIX functions and terminal escape codes. The
 * attribute functions resolve the path with files::find and then judge the file by its stat mode
 * and its name. Console functions do nothing unless stdout is a terminal. A message box takes one
 * of three routes, depending on the calling thread and on whether zenity starts.
 */
#include "jivo/backend/utils/native/Windows.h"

#include <SDL.h>
#include <sys/stat.h>
#include <unistd.h>

#include <condition_variable>
#include <cstdio>
#include <mutex>

#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/ConsoleColor.h"
#include "jivo/backend/utils/FileAttribute.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "lime/app/MainThread.h"
#include "lime/system/Child.h"
#include "runtime/Files.h"

namespace jivo::backend::utils::native {
namespace {

bool isTerminal() {
  static const bool terminal = isatty(STDOUT_FILENO);
  return terminal;
}

// A file is hidden if its name begins with a dot. "." and ".." aren't names.
bool hasHiddenName(std::string_view path) {
  while (path.ends_with('/')) path.remove_suffix(1);
  // Without a slash, rfind gives npos, and npos + 1 is 0, so the whole path is the name.
  std::string_view name = path.substr(path.rfind('/') + 1);
  return name.starts_with('.') && name != "." && name != "..";
}

// Breaks long lines. Otherwise the message box would be as wide as its longest line, even wider than the screen.
std::string wrapped(std::string text) {
  size_t column = 0;
  for (char& c : text) {
    // Only spaces turn into breaks, so a word is never split: the first space with more than 100
    // bytes before it on its line ends that line.
    if (c == ' ' && column > 100) c = '\n';
    column = c == '\n' ? 0 : column + 1;
  }
  return text;
}

void show(const std::string& caption, const std::string& message, int icon) {
  Uint32 flags = icon == MessageBoxIcon::MSG_ERROR     ? SDL_MESSAGEBOX_ERROR
                 : icon == MessageBoxIcon::MSG_WARNING ? SDL_MESSAGEBOX_WARNING
                                                       : SDL_MESSAGEBOX_INFORMATION;
  SDL_ShowSimpleMessageBox(flags, caption.c_str(), wrapped(message).c_str(), SDL_GL_GetCurrentWindow());
}

// Shows the box in a separate process, so that the game continues meanwhile.
bool showBeside(const std::string& caption, const std::string& message, int icon) {
  const char* kind = icon == MessageBoxIcon::MSG_ERROR     ? "--error"
                     : icon == MessageBoxIcon::MSG_WARNING ? "--warning"
                                                           : "--info";
  return lime::system::runChild({"zenity", kind, "--no-markup", "--title=" + caption, "--text=" + message}).started;
}

}  // namespace

void Windows::clearScreen() {
  if (!isTerminal()) return;
  std::fputs("\e[H\e[2J\e[3J", stdout);
  std::fflush(stdout);
}

int Windows::getFileAttributes(const String& path) {
  std::string found = files::find(path.view());
  struct stat status;
  if (found.empty() || stat(found.c_str(), &status) != 0) return -1;
  int flags = 0;
  if (S_ISDIR(status.st_mode)) flags |= FileAttribute::DIRECTORY;
  if (!(status.st_mode & 0222)) flags |= FileAttribute::READONLY;
  if (hasHiddenName(found)) flags |= FileAttribute::HIDDEN_;
  return flags ? flags : FileAttribute::NORMAL;
}

int Windows::setFileAttributes(const String& path, int attributes) {
  std::string found = files::find(path.view());
  struct stat status;
  if (found.empty() || stat(found.c_str(), &status) != 0) return 0;
  // A file can't become hidden without a new name, so this request fails before any mode bit is
  // changed.
  if ((attributes & FileAttribute::HIDDEN_) && !hasHiddenName(found)) return 0;
  bool readOnly = attributes & FileAttribute::READONLY;
  if (readOnly == !(status.st_mode & 0222)) return 1;
  // Read-only takes the write bits from everybody, but the way back gives one only to the owner:
  // 0664 becomes 0444, then 0644.
  return chmod(found.c_str(), readOnly ? status.st_mode & ~0222 : status.st_mode | 0200) == 0;
}

double Windows::getTotalRam() {
  // Dividing the page size first keeps the product small: 2097152 pages of 4 KiB are 8388608 KiB,
  // which the shift turns into 8192.
  return static_cast<double>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGESIZE) / 1024) >> 10);
}

void Windows::registerAudio() { system::Main::audioDisconnected = false; }

void Windows::setConsoleColors(int attribute) {
  if (!isTerminal()) return;
  // LIGHTGRAY on BLACK stands for the terminal's own colours, which may be dark on light.
  int foreground = attribute & 15;
  int background = attribute >> 4 & 15;
  // Starts with a reset, so that colours of an earlier call don't linger where no code is added
  // below.
  std::fputs("\e[0", stdout);
  if (foreground != ConsoleColor::LIGHTGRAY) std::printf(";%d", NativeAPI::consoleColorToANSI(foreground));
  if (background != ConsoleColor::BLACK) std::printf(";%d", NativeAPI::consoleColorToANSI(background) + 10);
  std::fputc('m', stdout);
}

void Windows::showMessageBox(const String& caption, const String& message, int icon) {
  std::string title = caption.str();
  std::string text = message.str();
  World::Unlock unlock;  // other threads go on while the player reads the message
  std::fprintf(stderr, "%s\n%s\n", title.c_str(), text.c_str());
  if (lime::app::isMainThread()) return show(title, text, icon);
  if (showBeside(title, text, icon)) return;
  std::mutex mutex;
  std::condition_variable changed;
  bool read = false;
  std::unique_lock lock(mutex);
  // Last resort: queue the SDL box for the main thread and wait. The lambda may capture locals by
  // reference because this function doesn't return before "read" is set.
  lime::app::onMainThread([&] {
    {
      World::Unlock unlock;
      show(title, text, icon);
    }
    // Notifying under the mutex keeps the waiting thread from returning, and so destroying both
    // objects, while notify_one still uses them.
    std::lock_guard lock(mutex);
    read = true;
    changed.notify_one();
  });
  changed.wait(lock, [&] { return read; });
}

}  // namespace jivo::backend::utils::native
