#include "jivo/backend/MusicBeatGroup.h"

#include "jivo/backend/ScriptedScreen.h"

namespace jivo::backend {

void MusicBeatGroup::beatHit(int curBeat) { screen::tellMembers(get_members(), &screen::IBeatReceiver::beatHit, curBeat); }
void MusicBeatGroup::stepHit(int curStep) { screen::tellMembers(get_members(), &screen::IBeatReceiver::stepHit, curStep); }
void MusicBeatGroup::measureHit(int curMeasure) {
  screen::tellMembers(get_members(), &screen::IBeatReceiver::measureHit, curMeasure);
}

}  // namespace jivo::backend
