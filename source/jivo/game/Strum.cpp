#include "jivo/game/Strum.h"

#include "jivo/game/StrumLine.h"

namespace jivo::game {

void Strum::construct(double x, double y, const Value& simpleGraphic) { FlxSprite::construct(x, y, simpleGraphic); }
bool Strum::__getPressed(const Ref<StrumLine>&) { return false; }
bool Strum::__getJustPressed(const Ref<StrumLine>&) { return false; }
bool Strum::__getJustReleased(const Ref<StrumLine>&) { return false; }
double Strum::getScrollSpeed(const Ref<Note>&) { return 1; }
double Strum::getNotesAngle(const Ref<Note>&) { return 0; }
void Strum::update(double elapsed) { FlxSprite::update(elapsed); }
void Strum::draw() { FlxSprite::draw(); }
void Strum::updateNotePosition(const Ref<Note>&) {}
void Strum::updateNotePos(const Ref<Note>&) {}
void Strum::updateSustain(const Ref<Note>&) {}
void Strum::updatePlayerInput(bool, bool, bool) {}
void Strum::press(double) {}
void Strum::playAnim(const String&, bool) {}
String Strum::getAnim() { return animation->name; }

}  // namespace jivo::game
