// How scripts begin and end, for all that have some.
//
// What a script hears meanwhile is up to its owner: call("update"_s, OneArgument(elapsed)) and the like.
#pragma once

#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/ScriptPack.h"

namespace jivo::backend::scripting {

// Adds and runs the one of this name that each mod has, such as "data/global".
void addFromMods(const Ref<ScriptPack>& pack, const String& name);
// One that another script has chosen: where "owner" names a file that isn't there, the log says so.
Ref<Script> chosenScript(const String& owner, const String& path);
// Whether there is nothing to run: no file, nothing in it, or what can't be read.
bool isBlank(const Ref<Script>& script);
// Its function "destroy" is the last that it hears. Null is nobody.
void endScript(const Ref<Script>& script);

}  // namespace jivo::backend::scripting
