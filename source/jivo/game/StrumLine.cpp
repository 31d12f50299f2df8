#include "jivo/game/StrumLine.h"

#include "flixel/math/FlxPoint.h"
#include "flixel/sound/FlxSound.h"
#include "jivo/backend/scripting/events/NoteUpdateEvent.h"
#include "jivo/backend/system/Controls.h"

namespace jivo::game {

void StrumLine::construct(const Array<Ref<Character>>& characters, const Ref<FlxBasePoint>& startingPos,
                          double strumScale, bool cpu, bool opponentSide, const Ref<Controls>& controls,
                          const String&) {
  FlxTypedGroup::construct();
  this->characters = characters;
  this->startingPos = startingPos;
  this->strumScale = strumScale;
  this->cpu = cpu;
  this->opponentSide = opponentSide;
  this->controls = controls;
  notes = make<NoteGroup>();
  vocals = make<flixel::sound::FlxSound>();
}
void StrumLine::destroy() { FlxTypedGroup::destroy(); }
void StrumLine::update(double elapsed) { FlxTypedGroup::update(elapsed); }
void StrumLine::draw() { FlxTypedGroup::draw(); }
Null<bool> StrumLine::get_ghostTapping() { return ghostTapping.value; }
void StrumLine::generate(const Record&, Null<double>) {}
void StrumLine::updateNotes() {}
void StrumLine::updateNote(const Ref<Note>&) {}
void StrumLine::__inputProcessPressed(const Ref<Note>&) {}
void StrumLine::__inputProcessJustPressed(const Ref<Note>&) {}
void StrumLine::updateInput(int) {}
void StrumLine::addHealth(double) {}
void StrumLine::generateStrums(int) {}
Ref<Strum> StrumLine::createStrum(int, const String&) { return nullptr; }
void StrumLine::deleteNote(const Ref<Note>&) {}
bool StrumLine::set_cpu(bool value) { return cpu.value = value; }
bool StrumLine::set_altAnim(bool value) {
  animSuffix = value ? "-alt" : "";
  return value;
}
String StrumLine::set_animSuffix(const String& value) { return animSuffix.value = value; }

}  // namespace jivo::game
