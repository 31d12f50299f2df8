// One glyph of the menu font: an animation from the sprite sheet of its font face, normal or bold. A character that the
// font face doesn't have, such as a space, is a gap of 40 pixels.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::menus::ui {

class AlphaCharacter : public flixel::FlxSprite {
 public:
  using Self = AlphaCharacter;
  void construct(double x, double y);

  // The next five fields describe the menu font. Alphabet reads them from "data/alphabet.xml": the path of that file, a
  // sprite sheet for the normal and the bold face, and for each face the animation names by character.
  static inline String __alphaPath;
  static inline String letterAlphabetPath;
  static inline String boldAlphabetPath;
  static inline Map<String, String> boldAnims = Map<String, String>::make();
  static inline Map<String, String> letterAnims = Map<String, String>::make();
  // Sprite sheets by animation name, for animations that aren't in the sheet of their font face.
  static inline Map<String, String> otherSheets = Map<String, String>::make();

  int row = 0;  // line number, used by createLetter()

  // Bold glyphs are multiplied by the colour. Normal glyphs are black, so the colour is added.
  virtual void setColor(int color, bool isBold);
  virtual void createBold(const String& letter);
  virtual void createLetter(const String& letter);
};

}  // namespace jivo::menus::ui
