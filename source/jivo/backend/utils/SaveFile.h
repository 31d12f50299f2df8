// Saves files and returns errors, which the caller must show to the player. Scripts use CoolUtil::safeSaveFile, which
// shows errors itself.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Atomic write: after an error the old file is unchanged. "content" is a string or bytes. Returns null, or an error
// with the file's name.
String saveFile(const String& path, const Value& content);
// Returns an error if the file can't be opened for writing, without changing the file. If several files belong
// together, check all of them before saving the first one. A full disk is noticed only by saveFile.
String checkWritable(const String& path);
// Logs an error of saveFile. "showBox" also shows it in a system message box, for callers that have no screen.
void logUnsaved(const String& why, bool showBox);

}  // namespace jivo::backend::utils
