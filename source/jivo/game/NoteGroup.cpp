#include "jivo/game/NoteGroup.h"

namespace jivo::game {

double NoteGroup::__getSongPos() { return __forcedSongPos.value_or(0); }
void NoteGroup::preallocate(int count) { members = Array<Ref<FlxBasic>>::make(), members.resize(count); }
void NoteGroup::addNotes(const Array<Ref<Note>>&) {}
void NoteGroup::sortNotes() {}
void NoteGroup::update(double) {}
void NoteGroup::draw() {}
Ref<FlxBasic> NoteGroup::remove(const Ref<FlxBasic>& note, bool splice) { return FlxTypedGroup::remove(note, splice); }
void NoteGroup::forEach(const Function&, bool) {}
void NoteGroup::forEachAlive(const Function&, bool) {}
Ref<Note> NoteGroup::get(int) { return nullptr; }

}  // namespace jivo::game
