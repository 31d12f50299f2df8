// One character of the menu font: an animation from the sheet of its face. What the face lacks, such as a
// space, is a gap of 40 pixels.
#pragma once

#include "flixel/FlxSprite.h"

namespace jivo::menus::ui {

class AlphaCharacter : public flixel::FlxSprite {
 public:
  using Self = AlphaCharacter;
  void construct(double x, double y);

  // The font's description, which Alphabet reads.
  static inline String __alphaPath;
  static inline String letterAlphabetPath;
  static inline String boldAlphabetPath;
  static inline Map<String, String> boldAnims = Map<String, String>::make();
  static inline Map<String, String> letterAnims = Map<String, String>::make();
  static inline Map<String, String> otherSheets = Map<String, String>::make();  // by animation, if not the face's

  int row = 0;  // the line, for createLetter

  // Bold ones are multiplied by the colour; the others are black and take it as it is.
  virtual void setColor(int color, bool isBold);
  virtual void createBold(const String& letter);
  virtual void createLetter(const String& letter);
};

}  // namespace jivo::menus::ui
