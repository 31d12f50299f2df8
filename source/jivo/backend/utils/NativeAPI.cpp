/*
 * Offers file attributes, console, dark mode and message boxes to callers, and leaves the system
 * calls to native::Windows. What happens here is the preparation: paths are made absolute,
 * attributes are reduced to a bit mask, and console colours are looked up or combined. Adding and
 * removing attributes both go through change(), which reads the file's present bits before it
 * writes.
 */
#include "jivo/backend/utils/NativeAPI.h"

#include <cmath>
#include <filesystem>

#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/native/Windows.h"

namespace jivo::backend::utils {
namespace {

using native::Windows;

// One console colour, as an ANSI code and as ARGB for display.
struct Colors {
  int ansi;
  unsigned display;
};
// The index is the console colour, so the order must not change: 12 gives 91 and 0xffff0000.
constexpr Colors colors[] = {{30, 0xff000000}, {34, 0xff000088}, {32, 0xff008800}, {36, 0xff008888},
                             {31, 0xff880000}, {35, 0xff880088}, {33, 0xff888800}, {37, 0xffbbbbbb},
                             {90, 0xff888888}, {94, 0xff0000ff}, {92, 0xff00ff00}, {96, 0xff00ffff},
                             {91, 0xffff0000}, {95, 0xffff00ff}, {93, 0xffffff00}, {97, 0xffffffff}};
// Negative or too large numbers get the last entry, white.
const Colors& colorsOf(int color) { return colors[color >= 0 && color < 15 ? color : 15]; }

String absolute(const String& path, bool resolve) {
  // With an error code, absolute() doesn't throw; on failure the path is used as it was given.
  std::error_code failed;
  std::string full = resolve ? std::filesystem::absolute(path.str(), failed).string() : path.str();
  return failed ? path : String(full);
}

int flagsOf(const Value& attributes) {
  if (Ref<FileAttributeWrapper> wrapper = attributes.to<Ref<FileAttributeWrapper>>()) return wrapper->flags;
  double number = attributes.toFloat();
  // 33.0 is accepted and 1.5 throws. Null passes this check.
  if (!attributes.isNull() && (!attributes.isNumber() || std::trunc(number) != number))
    throwError("File attributes are a whole number or a FileAttributeWrapper");
  return attributes.toInt();
}

// Changes the file's current attributes. If they can't be read, writes nothing and returns 0.
template <class Change>
int change(const String& path, const Value& attributes, bool resolve, Change result) {
  // Comes first, so that unsuitable attributes throw even if the file can't be read.
  int flags = flagsOf(attributes);
  int present = NativeAPI::getFileAttributesRaw(path, resolve);
  // -1 has every bit set, so combining it with the flags would write nonsense.
  return present == -1 ? 0 : NativeAPI::setFileAttributes(path, result(present, flags), resolve);
}

}  // namespace

void NativeAPI::registerAsDPICompatible() { Windows::registerAsDPICompatible(); }
void NativeAPI::registerAudio() { Windows::registerAudio(); }

void NativeAPI::allocConsole() {
  Windows::allocConsole();
  Windows::clearScreen();
}

int NativeAPI::getFileAttributesRaw(const String& path, bool resolve) {
  return Windows::getFileAttributes(absolute(path, resolve));
}

Ref<FileAttributeWrapper> NativeAPI::getFileAttributes(const String& path, bool resolve) {
  // For a file that can't be read, the wrapper turns -1 into 0, so isNothing is true. Use
  // getFileAttributesRaw() to tell the cases apart.
  return make<FileAttributeWrapper>(getFileAttributesRaw(path, resolve));
}

int NativeAPI::setFileAttributes(const String& path, const Value& attributes, bool resolve) {
  return Windows::setFileAttributes(absolute(path, resolve), flagsOf(attributes));
}

int NativeAPI::addFileAttributes(const String& path, const Value& attributes, bool resolve) {
  // 0x20 with 0x1 added gives 0x21.
  return change(path, attributes, resolve, [](int present, int flags) { return present | flags; });
}

int NativeAPI::removeFileAttributes(const String& path, const Value& attributes, bool resolve) {
  // Bits that aren't present are ignored: 0x20 without 0x1 stays 0x20.
  return change(path, attributes, resolve, [](int present, int flags) { return present & ~flags; });
}

void NativeAPI::setDarkMode(const String& title, bool enable) { Windows::setDarkMode(title, enable); }

void NativeAPI::showMessageBox(const String& caption, const String& message, int icon) {
  Windows::showMessageBox(caption, message, icon);
}

void NativeAPI::setConsoleColors(int foreground, int background) {
  if (system::Main::noTerminalColor) return;
  // NONE must be replaced before the sum below, which needs real colour numbers.
  if (foreground == ConsoleColor::NONE) foreground = ConsoleColor::LIGHTGRAY;
  if (background == ConsoleColor::NONE) background = ConsoleColor::BLACK;
  // The background takes the upper four bits: foreground 7 on background 1 gives 23.
  Windows::setConsoleColors(background * 16 + foreground);
}

int NativeAPI::consoleColorToANSI(int color) { return colorsOf(color).ansi; }
// The cast keeps the bits, so opaque colours come out negative: 0xff000000 is -16777216.
int NativeAPI::consoleColorToOpenFL(int color) { return static_cast<int>(colorsOf(color).display); }

}  // namespace jivo::backend::utils
