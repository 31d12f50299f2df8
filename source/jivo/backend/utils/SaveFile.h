// How files are saved. The caller has to tell the player: a screen does so itself, and for scripts there is
// CoolUtil::safeSaveFile.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// A text or bytes. Returns null, or why it couldn't, with the file's name; then the old file is as it was.
String saveFile(const String& path, const Value& content);
// The same, before anything is written: of several files that belong together all are saved, or none.
String checkWritable(const String& path);
// Into the log, and for those who have no screen for it into a box of the system.
void logUnsaved(const String& why, bool showBox);

}  // namespace jivo::backend::utils
