/*
 * Looks up a character in the animation map of its font face and plays that animation, or leaves a
 * gap. The static maps and sheets must be filled first, which Alphabet does before it creates
 * glyphs.
 */
#include "jivo/menus/ui/AlphaCharacter.h"

#include "jivo/backend/assets/Paths.h"
#include "openfl/geom/ColorTransform.h"

namespace jivo::menus::ui {
namespace {

void leaveGap(AlphaCharacter& glyph) {
  glyph.visible = glyph.active = false;
  glyph.scale->set(0, 0);
  // Alphabet places the next glyph by this width.
  glyph.width = 40;
}

void show(AlphaCharacter& glyph, const String& letter, const String& sheet, const String& prefix) {
  const String other = AlphaCharacter::otherSheets.get(prefix);
  glyph.frames = backend::assets::Paths::getFrames(other ? other : sheet);
  glyph.animation->addByPrefix(letter, prefix, 24);
  glyph.animation->play(letter);
  // Needs the playing animation, since the size comes from its frame.
  glyph.updateHitbox();
}

}  // namespace

void AlphaCharacter::construct(double x, double y) {
  FlxSprite::construct(x, y);
  antialiasing = true;
}

void AlphaCharacter::createBold(const String& letter) {
  // Falls back to the capital: "a" uses "A" if the face has no "a".
  String known = boldAnims.exists(letter) ? letter : letter.toUpperCase();
  if (!boldAnims.exists(known)) return leaveGap(*this);
  show(*this, known, boldAlphabetPath, boldAnims.get(known));
}

void AlphaCharacter::createLetter(const String& letter) {
  if (!letterAnims.exists(letter)) return leaveGap(*this);
  show(*this, letter, letterAlphabetPath, letterAnims.get(letter));
  // Puts the bottom of each glyph at 110 in row 0: a height of 70 gives y = 40.
  y = 110 - height + row * 60;
}

void AlphaCharacter::setColor(int color, bool isBold) {
  if (isBold) {
    this->color = color;  // colorTransform's multipliers wouldn't last: the sprite recomputes them when alpha changes
  } else {
    colorTransform->redOffset = color >> 16 & 0xff;
    colorTransform->greenOffset = color >> 8 & 0xff;
    colorTransform->blueOffset = color & 0xff;
  }
}

}  // namespace jivo::menus::ui
