#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::ui {

// A widget that one can type into. The editor's window tells only the focused one: UIState::currentFocus.
class IUIFocusable {
 public:
  virtual void onKeyDown(int keyCode, int modifier) = 0;  // lime's KeyCode and KeyModifier
  virtual void onKeyUp(int keyCode, int modifier) = 0;
  virtual void onTextInput(const String& text) = 0;
  virtual void onTextEdit(const String& text, int start, int length) = 0;  // being composed by an input method

 protected:
  ~IUIFocusable() = default;
};

}  // namespace jivo::editors::ui
