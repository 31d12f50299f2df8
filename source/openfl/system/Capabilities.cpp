/*
 * Reads the display, platform and language anew on each call; nothing is cached here.
 */
#include "openfl/system/Capabilities.h"

#include <cctype>
#include <cstdlib>

#include "lime/system/Display.h"
#include "lime/system/System.h"

namespace openfl::system {

using lime::system::System;

static double sideOf(const char* name) {
  const auto display = System::getDisplay(0);
  return display ? display->bounds.get<double>(name) : 0;
}
double Capabilities::get_screenResolutionX() { return sideOf("width"); }
double Capabilities::get_screenResolutionY() { return sideOf("height"); }

// 72 stands in if there is no display or it reports no usable density, so callers can divide by
// the result.
double Capabilities::get_screenDPI() {
  const auto display = System::getDisplay(0);
  return display && display->dpi > 0 ? display->dpi : 72;
}

String Capabilities::get_os() { return System::get_platformLabel(); }

String Capabilities::get_language() {
  // The first variable that names a language wins: with only LANG set to "de_DE.UTF-8", the result
  // is "de". "C" drops out because its second character is the terminator, "POSIX" by name.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = std::getenv(name); value && std::isalpha(static_cast<unsigned char>(value[0])) &&
                                               std::isalpha(static_cast<unsigned char>(value[1])) &&
                                               std::string_view(value) != "POSIX")
      return String(std::string_view(value, 2)).toLowerCase();
  return "en"_s;
}

}  // namespace openfl::system
