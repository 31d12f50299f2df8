// Functions of the operating system for the engine and mods: console, message boxes and file attributes.
#pragma once

#include "jivo/backend/utils/ConsoleColor.h"
#include "jivo/backend/utils/FileAttributeWrapper.h"
#include "jivo/backend/utils/MessageBoxIcon.h"

namespace jivo::backend::utils {

class NativeAPI : public Object {
 public:
  static void registerAsDPICompatible();
  static void registerAudio();
  static void allocConsole();

  // "resolve": make a relative path absolute first.
  static int getFileAttributesRaw(const String& path, bool resolve = true);
  static Ref<FileAttributeWrapper> getFileAttributes(const String& path, bool resolve = true);
  // "attributes" is a FileAttributeWrapper or a number. Returns 0 if they can't be written.
  static int setFileAttributes(const String& path, const Value& attributes, bool resolve = true);
  static int addFileAttributes(const String& path, const Value& attributes, bool resolve = true);
  static int removeFileAttributes(const String& path, const Value& attributes, bool resolve = true);

  static void setDarkMode(const String& title, bool enable);
  static void showMessageBox(const String& caption, const String& message, int icon = MessageBoxIcon::MSG_WARNING);
  static void setConsoleColors(int foregroundColor = ConsoleColor::NONE, int backgroundColor = ConsoleColor::NONE);
  static int consoleColorToANSI(int color);
  static int consoleColorToOpenFL(int color);
};

}  // namespace jivo::backend::utils
