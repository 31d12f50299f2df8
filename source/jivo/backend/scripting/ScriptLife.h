// Functions to create and end scripts, for all objects that own scripts.
//
// In between, the owner calls the script's functions itself: call("update"_s, OneArgument(elapsed)).
#pragma once

#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/ScriptPack.h"

namespace jivo::backend::scripting {

// Adds and loads the scripts of this name from all mods, such as "data/global".
void addFromMods(const Ref<ScriptPack>& pack, const String& name);
// Creates a script whose path was chosen by another script. If the file is missing, a warning with the name "owner" is
// logged.
Ref<Script> chosenScript(const String& owner, const String& path);
// Whether there is nothing to run: the file is missing, empty, or can't be parsed.
bool isBlank(const Ref<Script>& script);
// Calls the script's function "destroy", then destroys the script. Null is ignored.
void endScript(const Ref<Script>& script);

}  // namespace jivo::backend::scripting
