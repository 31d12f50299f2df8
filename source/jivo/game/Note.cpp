#include "jivo/game/Note.h"

#include "jivo/game/Strum.h"
#include "jivo/game/StrumLine.h"

namespace jivo::game {

void Note::construct(const Ref<StrumLine>&, const Record&, bool, double, double, const Ref<Note>&) {}
bool Note::customTypePathExists(const String&) { return false; }
void Note::destroy() { FlxSprite::destroy(); }
void Note::draw() { FlxSprite::draw(); }
void Note::drawComplex(FlxCamera* camera) { FlxSprite::drawComplex(camera); }
Ref<FlxRect> Note::set_clipRect(const Ref<FlxRect>& value) { return FlxSprite::set_clipRect(value); }
Ref<StrumLine> Note::set_strumLine(const Ref<StrumLine>& value) { return strumLine.value = value; }
int Note::get_strumID() { return 0; }
String Note::get_noteType() { return nullptr; }
void Note::updateSustain(const Ref<Strum>&) {}
void Note::setClipRect(const Ref<FlxRect>& rect) { clipRect = rect; }
bool Note::set_useAntialiasingFix(bool value) {
  if (value != (gapFix > 0)) gapFix = value;
  return value;
}

}  // namespace jivo::game
