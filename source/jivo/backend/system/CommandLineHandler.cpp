/*
 * Reads the arguments once from left to right and stores the results in static variables of Main
 * and ModsFolder. Options with a value also consume the argument after them. A missing value or
 * folder ends the program, while an unknown argument only prints a line and is skipped.
 */
#include "jivo/backend/system/CommandLineHandler.h"

#include <cstdio>
#include <cstdlib>

#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/system/Main.h"
#include "runtime/Files.h"
#include "runtime/StringTools.h"

namespace jivo::backend::system {
namespace {

using assets::ModsFolder;

constexpr const char* kHelp =
    "-- Vantor Engine Command Line help --\n"
    "-help                | Show this help\n"
    "-mod [mod name]      | Load a specific mod\n"
    "-modfolder [path]    | Sets the mod folder path\n"
    "-addonsfolder [path] | Sets the addons folder path\n"
    "-nocolor             | Disables colors in the terminal\n"
    "-nogpubitmap         | Forces GPU only bitmaps off";

// _Exit() runs no destructors or exit handlers and may drop buffered output, hence the flush
// before it.
[[noreturn]] void end(int code, const std::string& text) {
  std::puts(text.c_str());
  std::fflush(stdout);
  std::_Exit(code);
}

// Hands the path back unchanged, so that an assignment can check it on the way.
String existing(const String& path, const char* what) {
  if (files::find(path.view()).empty())
    end(1, std::string("[ERROR] ") + what + " folder at \"" + path.str() + "\" does not exist.");
  return path;
}

}  // namespace

void CommandLineHandler::parseCommandLine(const Array<String>& args) {
  for (int i = 0; i < args.length(); ++i) {
    String argument = args[i];
    // Advances the loop's own index, so the value isn't parsed as an option: in "-mod abc
    // -nocolor" the loop goes from index 0 to 2.
    auto value = [&](const char* what) {
      if (++i >= args.length()) end(1, std::string("[ERROR] You need to specify the ") + what);
      return args[i];
    };
    if (argument == "-h" || argument == "-help" || argument == "help")
      end(0, kHelp);
    else if (argument == "-m" || argument == "-mod" || argument == "-currentmod")
      Main::modToLoad = StringTools::trim(value("mod name"));
    else if (argument == "-modfolder")
      ModsFolder::modsPath = existing(value("mod folder path"), "Mod");
    else if (argument == "-addonsfolder")
      ModsFolder::addonsPath = existing(value("addon folder path"), "Addons");
    else if (argument == "-nocolor")
      Main::noTerminalColor = true;
    else if (argument == "-nogpubitmap")
      Main::forceGPUOnlyBitmapsOff = true;
    else if (argument != "-livereload")  // accepted for old start scripts
      std::puts("Unknown command");
  }
  std::fflush(stdout);
}

}  // namespace jivo::backend::system
