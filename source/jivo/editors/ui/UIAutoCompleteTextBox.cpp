/*
 * Shows a grey suggestion behind the typed text and lets the keyboard choose or accept it. The
 * input handlers first let the text box change its text, then call updateSuggestion(), which
 * collects the items that begin with that text. The matches stay in _suggestions until the text or
 * the items change, so Up and Down only move suggestIndex through them.
 */
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"

#include "flixel/math/FlxMath.h"
#include "jivo/editors/ui/UIUtil.h"
#include "lime/ui/KeyCode.h"
#include "openfl/text/TextField.h"
#include "runtime/StringTools.h"

namespace jivo::editors::ui {

using lime::ui::KeyCode;

void UIAutoCompleteTextBox::construct(double x, double y, const String& text, int width, int height, bool multiline) {
  UITextBox::construct(x, y, text, width, height, multiline);
  suggestionText = make<UIText>(0, 0, width, "");
  if (!multiline && width > 8) suggestionText->keepOneLine(width - 8);
  suggestionText->color = 0xff888888;
  suggestionText->visible = false;
  // Inserted before the label to be drawn beneath it: the typed text covers the equal beginning of
  // the suggestion, and only the rest appears grey.
  members.insert(members.indexOf(label), suggestionText);
}

void UIAutoCompleteTextBox::update(double elapsed) {
  UITextBox::update(elapsed);
  suggestionText->exists = selectable && focused;
  UIUtil::follow(suggestionText, label);
  // Long text scrolls sideways in the box, and the suggestion must scroll equally to stay aligned
  // with it.
  suggestionText->scrollTo(label->textField->scrollH);
}

void UIAutoCompleteTextBox::onKeyDown(int keyCode, int modifier) {
  UITextBox::onKeyDown(keyCode, modifier);
  switch (keyCode) {
    case KeyCode::TAB:
      if (!_suggestions.length()) return;
      label->text = suggestionText->text;
      position = label->text.length();
      return updateSuggestion();
    case KeyCode::BACKSPACE: return updateSuggestion();
    // The index may leave the range here; updateSuggestion() brings it back.
    case KeyCode::DOWN: ++suggestIndex; return updateSuggestion(false);
    case KeyCode::UP: --suggestIndex; return updateSuggestion(false);
  }
}

void UIAutoCompleteTextBox::onTextInput(const String& text) {
  UITextBox::onTextInput(text);
  updateSuggestion();
}

void UIAutoCompleteTextBox::onTextEdit(const String& text, int start, int length) {
  UITextBox::onTextEdit(text, start, length);
  updateSuggestion();
}

void UIAutoCompleteTextBox::updateSuggestion(bool textChanged) {
  if (textChanged) {
    _suggestions = Array<String>::make();
    const String typed = label->text;
    // Text that equals an item gets no suggestion, even if longer items begin with it. With "face"
    // and "face-old", "fac" suggests "face" first, but "face" suggests nothing.
    if (!typed.isEmpty() && !suggestItems.value.contains(typed))
      for (const String& item : suggestItems.value)
        if (StringTools::startsWith(item, typed) && !_suggestions.contains(item)) _suggestions.push(item);
    _suggestions.sort([](const String& a, const String& b) { return a.length() < b.length(); });
  }
  suggestionText->visible = _suggestions.length() > 0;
  if (!suggestionText->visible) return;
  // Past the end, or after the list has shrunk, the first match is chosen. Up from the first match
  // gives -1, which wrap() turns into the last index, 2 of 3 matches.
  if (suggestIndex >= _suggestions.length()) suggestIndex = 0;
  suggestIndex = flixel::math::FlxMath::wrap(suggestIndex, 0, _suggestions.length() - 1);
  suggestionText->text = _suggestions[suggestIndex];
}

Array<String> UIAutoCompleteTextBox::set_suggestItems(const Array<String>& value) {
  suggestItems.value = value ? value : Array<String>::make();
  updateSuggestion();
  return value;
}

}  // namespace jivo::editors::ui
