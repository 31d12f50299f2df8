#pragma once

#include "jivo/editors/ui/IUIFocusable.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace openfl::geom {
class Rectangle;
}

namespace jivo::editors::ui {

// A field for text, which is that of its label. "onChange" comes when somebody is done: with Return, or by clicking
// elsewhere.
class UITextBox : public UISliceSprite, public IUIFocusable {
 public:
  using Self = UITextBox;
  void construct(double x, double y, const String& text = "", int width = 320, int height = 32, bool multiline = false);

  Ref<UIText> label;
  int position = 0;        // of the caret, in front of this character
  bool multiline = false;  // the text stands at the top
  Ref<flixel::FlxSprite> caretSpr;
  Function onChange;  // (text)
  bool __wasFocused = false;
  Ref<openfl::geom::Rectangle> cacheRect;  // the character at the caret

  void update(double elapsed) override;
  void onKeyDown(int keyCode, int modifier) override;
  virtual void changeSelection(int change);  // from one end to the other
  void onKeyUp(int, int) override {}
  void onTextInput(const String& text) override;
  void onTextEdit(const String& text, int start, int length) override;
  HIDDEN void commitText();  // tells what was typed, once

 private:
  void caretToMouse();
  void placeCaret(double left, double top);
  double findCaret();
  void erase(int count);
  void replaceComposed(const String& text);
  int composed_ = 0;  // characters before the caret that an input method may still change
};

}  // namespace jivo::editors::ui
