// The door through which engine and mods reach the operating system: console, message boxes and the
// attributes of files.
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

  // A relative path counts from the working folder, unless "resolve" is off.
  static int getFileAttributesRaw(const String& path, bool resolve = true);
  static Ref<FileAttributeWrapper> getFileAttributes(const String& path, bool resolve = true);
  // Attributes: a wrapper or a number. 0 when they could not be written.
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
