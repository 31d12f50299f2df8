// How scripts begin and end, for all who have some.
//
// What a script hears meanwhile is up to its owner: call("update"_s, OneArgument(elapsed)) and the like.
#pragma once

#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/ScriptPack.h"

namespace jivo::backend {
class MusicBeatSubstate;
}

namespace jivo::backend::scripting {

// Adds and runs the one of this name that each mod has, such as "data/global".
void addFromMods(const Ref<ScriptPack>& pack, const String& name);
// One that another script has chosen: where "owner" names a file that isn't there, the log says so.
Ref<Script> chosenScript(const String& owner, const String& path);
// Whether there is nothing to run: no file, nothing in it, or what can't be read.
bool isBlank(const Ref<Script>& script);
// Whether something else is about to be seen: who has asked for it has led the player on, though he may fail after
// that.
bool leadsOn();
// Nobody runs this screen of a mod's own. Whoever waits for it has failed, and until F5 or the next screen who asks for
// it again has asked for nothing.
void giveUp(MusicBeatSubstate& screen);
void forgetDead();
// Whether a script has just done so. Then what it refused for that goes on.
bool dropsDead();
// Whether it has failed since that error and the player needs another way out.
bool strands(const Ref<Script>& script, int error);
// For one that reads the keys itself. False where it has no "update" or failed in it: the player needs another way out.
bool update(const Ref<Script>& script, double elapsed);
// Its function "destroy" is the last that it hears. Null is nobody.
void endScript(const Ref<Script>& script);

}  // namespace jivo::backend::scripting
