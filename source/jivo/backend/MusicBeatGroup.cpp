#include "jivo/backend/MusicBeatGroup.h"

#include "jivo/backend/ScriptedScreen.h"

namespace jivo::backend {

using screen::tellMembers;

void MusicBeatGroup::beatHit(int curBeat) { tellMembers(get_members(), &IBeatReceiver::beatHit, curBeat); }
void MusicBeatGroup::stepHit(int curStep) { tellMembers(get_members(), &IBeatReceiver::stepHit, curStep); }
void MusicBeatGroup::measureHit(int curMeasure) { tellMembers(get_members(), &IBeatReceiver::measureHit, curMeasure); }

}  // namespace jivo::backend
