// A line of text in the menu font, a sprite for each character. "data/alphabet.xml" says which animation
// draws which character, in a normal and a bold face.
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

  double delay = 0.05;  // this, "paused" and "_curText" are free for scripts
  bool paused = false;
  double targetY = 0;       // the place in a menu: 0 is the chosen one
  bool isMenuItem = false;  // glides to that place
  String text;              // shown from the next update on
  String _finalText;        // shown now
  String _curText = "";
  double yMulti = 1;  // lines of typed text
  Ref<AlphaCharacter> lastSprite;
  bool xPosResetted = false;
  Array<String> splitWords = Array<String>::make();  // single characters
  bool isBold = false;

  HIDDEN static constexpr double kBoldMiddle = 45;  // of bold letters, from their top
  // Where plain text begins beside bold text, measured from its top, so that both stand on one line.
  HIDDEN static constexpr double kBesideBold = -16;
  // From now on text that needs more room is drawn smaller.
  HIDDEN void fitInto(double width);

  virtual void refreshAlphabetXML(const String& path);
  virtual void addText();
  virtual void doSplitWords();
  virtual void startTypedText();
  void update(double elapsed) override;
  void draw() override;
  int set_color(int value) override;
  void destroy() override;
  bool isFar();  // a menu's row, well beyond the screen's edge

 private:
  void addGlyph(const String& character, int row);
  void stopTyping();
  void shrink();
  double room_ = 0;  // 0: any
  Ref<flixel::util::FlxTimer> typing_;
};

}  // namespace jivo::menus::ui
