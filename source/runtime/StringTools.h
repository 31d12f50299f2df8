// String functions that the class String doesn't have. White space means the space and the character codes 9 to 13.
#pragma once

#include "runtime/runtime.h"

class StringTools : public Object {
 public:
  static bool startsWith(const String& text, const String& start);
  static bool endsWith(const String& text, const String& end);
  static bool contains(const String& text, const String& part);
  static String trim(const String& text);
  static String ltrim(const String& text);
  static String rtrim(const String& text);
  // Pads the text on the left or right with "fill", until it has at least that length.
  static String lpad(const String& text, const String& fill, int length);
  static String rpad(const String& text, const String& fill, int length);
  static String replace(const String& text, const String& part, const String& by);  // replaces all occurrences
  static String hex(int number, int digits = 0);
  static String urlEncode(const String& text);
  static String urlDecode(const String& text);  // "+" becomes a space
  static String htmlEscape(const String& text, bool quotes = false);
  static String htmlUnescape(const String& text);
  static bool isSpace(const String& text, int index);
  static int fastCodeAt(const String& text, int index);  // -1 if the index is out of range
};
