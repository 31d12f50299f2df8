#pragma once

#include "jivo/editors/ui/UITextBox.h"

namespace jivo::editors::ui {

// Text box with autocomplete: shows a matching suggestion in grey. The keys Up and Down switch to another suggestion,
// Tab accepts the suggestion.
class UIAutoCompleteTextBox : public UITextBox {
 public:
  using Self = UIAutoCompleteTextBox;
  void construct(double x, double y, const String& text = "", int width = 320, int height = 32, bool multiline = false);

  Ref<UIText> suggestionText;
  PROPERTY(Array<String>, suggestItems) = Array<String>::make();
  int suggestIndex = 0;
  Array<String> _suggestions = Array<String>::make();  // matching items, the shortest first

  void update(double elapsed) override;
  void onKeyDown(int keyCode, int modifier) override;
  void onTextInput(const String& text) override;
  void onTextEdit(const String& text, int start, int length) override;
  virtual void updateSuggestion(bool textChanged = true);
  virtual Array<String> set_suggestItems(const Array<String>& value);
};

}  // namespace jivo::editors::ui
