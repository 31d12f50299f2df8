/*
 * Finds the user's folders and the system's name from environment variables, /proc and small
 * configuration files, keeps the program's clock, and passes files and addresses to the desktop.
 * The lookups have fallbacks, so a missing file or variable leads to a usual folder or a more
 * general name. Opening something runs in the background and reports failure only in the log.
 */
#include "lime/system/System.h"

#include <SDL2/SDL.h>
#include <sys/utsname.h>
#include <time.h>
#include <unistd.h>

#include <climits>
#include <cstdio>
#include <cstdlib>

#include "lime/app/Application.h"
#include "lime/app/MainThread.h"
#include "lime/system/Child.h"
#include "lime/utils/Log.h"
#include "runtime/Files.h"

namespace lime::system {
namespace {

// Monotonic, so that setting the system's time doesn't make the timers jump.
double clockNow() noexcept {
  timespec now;
  clock_gettime(CLOCK_MONOTONIC, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}
// Zero point of seconds() and getTimer(), taken while the program's static objects are
// initialised.
const double start = clockNow();

using files::home;

// Returns the value of a key in /etc/os-release.
std::string osRelease(std::string_view key) {
  std::string text = files::readText("/etc/os-release").value_or("");
  for (size_t at = 0; at < text.size();) {
    // A last line without a line break ends at the end of the text; "at" then lies beyond it and
    // ends the loop.
    size_t end = std::min(text.find('\n', at), text.size());
    std::string_view line = std::string_view(text).substr(at, end - at);
    at = end + 1;
    // Compares the whole part before "=", so "NAME" doesn't match PRETTY_NAME. A line that is just
    // the key, without "=", has no value to cut out and is skipped.
    if (line.substr(0, line.find('=')) != key || line.size() == key.size()) continue;
    line.remove_prefix(key.size() + 1);
    // Drops the quotes: NAME="Some Linux" gives Some Linux.
    if (line.size() >= 2 && line.front() == '"') line = line.substr(1, line.size() - 2);
    return std::string(line);
  }
  return {};
}

// Returns one of the user's base folders: the environment variable's value, or else the folder "usual" in the home
// folder. Ignores relative paths in the variable, as the standard (XDG) requires.
std::string baseFolder(const char* variable, const char* usual) {
  const char* folder = std::getenv(variable);
  return folder && *folder == '/' ? folder : home() + "/" + usual;
}

// Path of one of the user's folders, such as "Documents", from the desktop's configuration.
std::string desktopFolder(std::string_view key, const char* usual) {
  std::string text = files::readText(baseFolder("XDG_CONFIG_HOME", ".config") + "/user-dirs.dirs").value_or("");
  std::string mark = std::string(key) + "=\"";
  if (size_t at = text.find(mark); at != std::string::npos) {
    at += mark.size();
    std::string folder = text.substr(at, text.find('"', at) - at);
    // The file writes folders relative to the home folder: with the home /home/me, "$HOME/Texts"
    // becomes /home/me/Texts.
    if (folder.rfind("$HOME", 0) == 0) folder.replace(0, 5, home());
    return folder;
  }
  return home() + "/" + usual;
}

void openWithDesktop(const String& target) {
  std::string address = target.str();
  // xdg-open would take a leading "-" as the start of an option.
  if (address.empty() || address[0] == '-') return;
  // runChild() blocks until xdg-open ends, so it mustn't run on the calling thread. Both functions
  // hold their own copy of the address, because they may outlive "target".
  app::inBackground([address] { return runChild({"xdg-open", address}); },
                    [address](const ChildResult& result) {
                      if (!result.started || result.exitCode != 0)
                        utils::Log::warn("Nothing on this system opens " + String(address), "lime.system.System");
                    });
}

}  // namespace

String System::get_applicationDirectory() {
  static const std::string folder = [] {
    char path[PATH_MAX];
    // readlink() adds no terminating zero and returns -1 on failure, hence the explicit length.
    // The path /opt/game/run gives /opt/game/, and a failure gives "./".
    ssize_t length = readlink("/proc/self/exe", path, sizeof path);
    std::string program(path, length > 0 ? static_cast<size_t>(length) : 0);
    return program.empty() ? std::string("./") : program.substr(0, program.rfind('/') + 1);
  }();
  return folder;
}

String System::get_desktopDirectory() { return desktopFolder("XDG_DESKTOP_DIR", "Desktop"); }
String System::get_documentsDirectory() { return desktopFolder("XDG_DOCUMENTS_DIR", "Documents"); }
String System::get_userDirectory() { return home(); }

String System::get_applicationStorageDirectory() {
  std::string folder = baseFolder("XDG_DATA_HOME", ".local/share");
  if (app::Application::current) {
    // Empty parts are left out, so that no double slash arises. With "a" and "b", the folder ends
    // in /a/b/; without an application, it is just the base folder.
    for (const char* key : {"company", "file"}) {
      String part = app::Application::current->meta.get(key);
      if (!part.isEmpty()) folder += "/" + part.str();
    }
  }
  return folder + "/";
}

String System::get_platformLabel() {
  std::string name = osRelease("NAME"), version = osRelease("VERSION_ID");
  if (name.empty()) return get_platformName();
  return version.empty() ? name : name + " " + version;
}

String System::get_platformName() { return "Linux"; }

String System::get_platformVersion() {
  std::string version = osRelease("VERSION_ID");
  // Some distributions have no VERSION_ID; the kernel's release stands in for it.
  if (!version.empty()) return version;
  utsname names;
  return uname(&names) == 0 ? String(names.release) : String();
}

// Goes through 64 bits because converting a double that is too large for int is undefined. After
// 2^31 ms, about 24.8 days, the result wraps around to negative numbers.
int System::getTimer() { return static_cast<int>(static_cast<int64_t>(seconds() * 1000)); }

double System::seconds() noexcept { return clockNow() - start; }

void System::exit(int code) {
  if (app::Application::current) {
    app::Application::current->exit(code);
    return;
  }
  // Runs no destructors, because threads of mods may still run and use the objects.
  std::fflush(nullptr);
  std::_Exit(code);
}

void System::openFile(const String& path) { openWithDesktop(path); }

void System::openURL(const String& url, const String&) { openWithDesktop(url); }

void System::__registerEntryPoint(const String& name, const Function& entry) {
  // The map is created at the first registration.
  if (!entryPoints_) entryPoints_ = Map<String, Function>::make();
  entryPoints_.set(name, entry);
}

}  // namespace lime::system
