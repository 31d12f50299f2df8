/*
 * Declares the format and transfer constants and the clipboard object that callers share through
 * generalClipboard.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::desktop {

struct ClipboardFormats : Abstract {
  static constexpr int HTML_FORMAT = 0, RICH_TEXT_FORMAT = 1, TEXT_FORMAT = 2;
};
struct ClipboardTransferMode : Abstract {
  static constexpr int CLONE_ONLY = 0, CLONE_PREFERRED = 1, ORIGINAL_ONLY = 2, ORIGINAL_PREFERRED = 3;
};

// The system's clipboard. Only plain text is supported.
class Clipboard : public Object {
 public:
  STATIC_READER(Ref<Clipboard>, generalClipboard);
  static Ref<Clipboard> get_generalClipboard();

  void clear();
  // Null for formats other than TEXT_FORMAT. The transfer mode has no effect on the result.
  Value getData(int format, int transferMode = ClipboardTransferMode::ORIGINAL_PREFERRED);
  bool hasFormat(int format);
  // Returns whether the format was accepted; serializable has no effect.
  bool setData(int format, const Value& data, bool serializable = true);
};

}  // namespace openfl::desktop
