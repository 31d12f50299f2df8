#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::ui {

// Widget that receives keyboard input while it has the focus (UIState::currentFocus).
class IUIFocusable {
 public:
  virtual void onKeyDown(int keyCode, int modifier) = 0;  // lime's KeyCode and KeyModifier
  virtual void onKeyUp(int keyCode, int modifier) = 0;
  virtual void onTextInput(const String& text) = 0;
  virtual void onTextEdit(const String& text, int start, int length) = 0;  // text that an input method is composing

 protected:
  ~IUIFocusable() = default;
};

}  // namespace jivo::editors::ui
