// Writes a file of the mod that is played, or of the game where none is: "data/characters/bf.xml". When that fails it
// says why, and the old file is as it was.
#pragma once

#include "runtime/runtime.h"

namespace jivo::editors {

// An archive or an add-on may stand in front of the folder that is written to; else null.
String whyHidden(const String& asset);
bool saveAsset(const String& path, const Value& content);

}  // namespace jivo::editors
