/*
 * Hands each clock event to the group's members through one shared helper; the three calls differ
 * in the IBeatReceiver method pointer they pass.
 */
#include "jivo/backend/MusicBeatGroup.h"

#include "jivo/backend/ScriptedScreen.h"

namespace jivo::backend {

using screen::notifyMembers;

void MusicBeatGroup::beatHit(int curBeat) { notifyMembers(get_members(), &IBeatReceiver::beatHit, curBeat); }
void MusicBeatGroup::stepHit(int curStep) { notifyMembers(get_members(), &IBeatReceiver::stepHit, curStep); }
void MusicBeatGroup::measureHit(int curMeasure) {
  notifyMembers(get_members(), &IBeatReceiver::measureHit, curMeasure);
}

}  // namespace jivo::backend
