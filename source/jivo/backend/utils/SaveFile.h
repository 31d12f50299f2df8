// Saves files and returns errors, which the caller must show to the player. CoolUtil::safeSaveFile does that for
// scripts.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// "content" is a text or bytes. Returns null, or an error with the file's name; then the old file is unchanged.
String saveFile(const String& path, const Value& content);
// Returns the error that saveFile would return, without writing: if several files belong together, check all of them
// first, so that all are saved or none.
String checkWritable(const String& path);
// Logs an error of saveFile. "showBox" also shows it in a system message box, for callers that have no screen.
void logUnsaved(const String& why, bool showBox);

}  // namespace jivo::backend::utils
