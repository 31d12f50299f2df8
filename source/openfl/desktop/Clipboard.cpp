/*
 * Maps the clipboard interface to the system's text clipboard; other formats are refused or
 * answered with null.
 */
#include "openfl/desktop/Clipboard.h"

#include "lime/system/Clipboard.h"

namespace openfl::desktop {

using System = lime::system::Clipboard;

Ref<Clipboard> Clipboard::get_generalClipboard() {
  // Created at the first call, then shared by all callers.
  static const Ref<Clipboard> one = make<Clipboard>();
  return one;
}

void Clipboard::clear() { System::set_text(""); }

Value Clipboard::getData(int format, int) {
  return format == ClipboardFormats::TEXT_FORMAT ? Value(System::get_text()) : Value();
}

bool Clipboard::hasFormat(int format) {
  return format == ClipboardFormats::TEXT_FORMAT && !System::get_text().isEmpty();
}

bool Clipboard::setData(int format, const Value& data, bool) {
  // The result false tells the caller that the clipboard was left as it was.
  if (format != ClipboardFormats::TEXT_FORMAT) return false;
  System::set_text(data.to<String>());
  return true;
}

}  // namespace openfl::desktop
