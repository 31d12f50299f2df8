// A line of text in the menu font, a bitmap font with a sprite for each character. "data/alphabet.xml" says which
// animation draws which character, in a normal and a bold face.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "jivo/menus/ui/AlphaCharacter.h"

namespace flixel::util {
class FlxTimer;
}

namespace jivo::menus::ui {

class Alphabet : public flixel::group::FlxTypedSpriteGroup {
 public:
  using Self = Alphabet;
  void construct(double x = 0, double y = 0, const String& text = "", bool bold = false, bool typed = false);

  double delay = 0.05;  // this, "paused" and "_curText" aren't used by the engine
  bool paused = false;
  double targetY = 0;       // row in a menu, relative to the selected row
  bool isMenuItem = false;  // moves smoothly to the row targetY
  String text;              // shown from the next update on
  String _finalText;        // shown now
  String _curText = "";
  double yMulti = 1;  // number of lines so far, when the text appears letter by letter
  Ref<AlphaCharacter> lastSprite;
  bool xPosResetted = false;
  Array<String> splitWords = Array<String>::make();  // the text, split into single characters
  bool isBold = false;

  HIDDEN static constexpr double kBoldMiddle = 45;  // centre of bold letters, in pixels from their top
  // Y position of normal text relative to bold text beside it, so that both are on one line.
  HIDDEN static constexpr double kBesideBold = -16;
  // Sets the maximum width: longer text is scaled down, now and after each change.
  HIDDEN void fitInto(double width);

  virtual void refreshAlphabetXML(const String& path);
  virtual void addText();
  virtual void doSplitWords();
  virtual void startTypedText();
  void update(double elapsed) override;
  void draw() override;
  int set_color(int value) override;
  void destroy() override;
  bool isFar();  // a menu row far outside the screen, which is neither updated nor drawn

 private:
  void addGlyph(const String& character, int row);
  void stopTyping();
  void shrink();
  double maxWidth_ = 0;  // 0: unlimited
  Ref<flixel::util::FlxTimer> typing_;
};

}  // namespace jivo::menus::ui
