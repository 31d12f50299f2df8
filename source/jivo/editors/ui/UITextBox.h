#pragma once

#include "jivo/editors/ui/IUIFocusable.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace openfl::geom {
class Rectangle;
}

namespace jivo::editors::ui {

// Text box. Its text is label->text. "onChange" is called when the player presses Return or clicks elsewhere.
class UITextBox : public UISliceSprite, public IUIFocusable {
 public:
  using Self = UITextBox;
  void construct(double x, double y, const String& text = "", int width = 320, int height = 32, bool multiline = false);

  Ref<UIText> label;
  int position = 0;        // of the caret: index of the character after it
  bool multiline = false;  // true: the text begins at the top, and may have several lines
  Ref<flixel::FlxSprite> caretSpr;
  Function onChange;  // called with (text)
  bool __wasFocused = false;
  Ref<openfl::geom::Rectangle> cacheRect;  // bounds of the character at the caret

  void update(double elapsed) override;
  void onKeyDown(int keyCode, int modifier) override;
  virtual void changeSelection(int change);  // moves the caret; wraps around at both ends
  void onKeyUp(int, int) override {}
  void onTextInput(const String& text) override;
  void onTextEdit(const String& text, int start, int length) override;
  HIDDEN void commitText();  // calls onChange if the field had the focus since the last call

 private:
  void caretToMouse();
  void placeCaret(double left, double top);
  double findCaret();
  void erase(int count);
  void replaceComposed(const String& text);
  int composed_ = 0;  // number of characters before the caret that an input method may still change
};

}  // namespace jivo::editors::ui
