/*
 * Turns keys, typed text and clicks into changes of label->text and of the caret index "position".
 * While the box has the focus, update() makes the caret blink and scrolls the label to keep it
 * visible; without the focus, it scrolls back and reports the text through commitText(). Text from
 * an input method is provisional: composed_ counts its characters before the caret, and the next
 * input replaces them. Moving the caret sets composed_ to 0, which makes them permanent.
 */
#include "jivo/editors/ui/UITextBox.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxMath.h"
#include "jivo/editors/ui/UIUtil.h"
#include "lime/ui/KeyCode.h"
#include "openfl/desktop/Clipboard.h"
#include "openfl/geom/Rectangle.h"
#include "openfl/text/TextField.h"

namespace jivo::editors::ui {

using flixel::FlxG;
using lime::ui::KeyCode;
using lime::ui::KeyModifier;
using openfl::desktop::Clipboard;
using openfl::desktop::ClipboardFormats;

void UITextBox::construct(double x, double y, const String& text, int width, int height, bool multiline) {
  UISliceSprite::construct(x, y, width, height, "editors/ui/inputbox");
  members.push(label = make<UIText>(0, 0, width, text ? text : ""_s));
  // Leaves 4 pixels free on each side; update() places such a label at x = 4.
  if (!multiline && width > 8) label->keepOneLine(width - 8);
  caretSpr = make<flixel::FlxSprite>();
  caretSpr->makeGraphic(1, 1);
  caretSpr->scale->set(1, label->size);
  caretSpr->updateHitbox();
  caretSpr->alpha = 0;
  members.push(caretSpr);
  this->multiline = multiline;
  position = label->text.length();
  cursor = "ibeam";
}

void UITextBox::update(double elapsed) {
  if (selectable && hovered && FlxG::mouse->justReleased && ownsPress()) caretToMouse();
  UISliceSprite::update(elapsed);
  if (autoAlpha) alpha = label->alpha = selectable ? 1 : 0.4;
  const double left = label->autoSize ? (bWidth - label->textField->width) * 0.5 : 4;
  const double top = multiline ? 4 : (bHeight - label->height) * 0.5;
  UIUtil::follow(label, this, left, top);

  if (selectable && focused) {
    framesOffset = 18;
    __wasFocused = true;
    // The ticks are milliseconds: the caret is hidden for 333 ms, then visible for 333 ms.
    caretSpr->alpha = FlxG::game->ticks % 666 < 333 ? 0 : 1;
    placeCaret(left, top);
    return;
  }
  framesOffset = hovered ? 9 : 0;
  caretSpr->alpha = 0;
  composed_ = 0;
  label->scrollTo(0);
  // Runs in each update without the focus; __wasFocused lets only the first of them through.
  commitText();
}

void UITextBox::commitText() {
  // The flag is cleared before the handler runs, so a handler that calls commitText() again
  // doesn't start a second onChange.
  if (std::exchange(__wasFocused, false) && onChange) onChange(label->text.get());
}

void UITextBox::caretToMouse() {
  const UIUtil::Point mouse = UIUtil::mouseOn(this);
  const double x = mouse.x - label->x;
  position = x < 0 ? 0 : label->textField->getCharIndexAtPoint(x, mouse.y - label->y);
  composed_ = 0;
  // No character is at this point, for example behind the end of the text.
  if (position < 0) {
    position = label->text.length();
  } else if (auto letter = label->textField->getCharBoundaries(position); letter && x > letter->x + letter->width / 2) {
    changeSelection(1);  // the right half of a character was clicked: the caret moves after the character
  }
}

// Returns the caret's x position in the label, and sets "cacheRect".
double UITextBox::findCaret() {
  const int length = label->text.length();
  const bool behind = position >= length;
  cacheRect = nullptr;
  // No character follows a caret at the end, so the right edge of the last one is used. Without
  // any bounds, the caret goes to the start of the line, which scrolling has moved left by
  // scrollH.
  if (position > 0 && length > 0) cacheRect = label->textField->getCharBoundaries(behind ? length - 1 : position);
  return cacheRect ? cacheRect->x + (behind ? cacheRect->width : 0) : -label->textField->scrollH;
}

void UITextBox::placeCaret(double left, double top) {
  const double x = findCaret(), width = label->textField->width;
  const int scrolled = label->textField->scrollH, step = 40;
  // Scrolls 40 pixels further than necessary, so that the view doesn't move again with the next
  // character. With width 312 and no scrolling yet, a caret at x = 330 gives 0 + 18 + 40 = 58.
  label->scrollTo(x < 0           ? scrolled + static_cast<int>(x) - step
                  : x > width - 2 ? scrolled + static_cast<int>(x - width) + step
                                  : scrolled);
  // Scrolling has moved the characters, so the caret must be measured again.
  left += findCaret();
  UIUtil::follow(caretSpr, this, left, top + (cacheRect ? cacheRect->y : 0));
}

// Whether the index is inside a surrogate pair: characters above U+FFFF take two UTF-16 units.
static bool isSecondHalf(const String& text, int index) {
  return index > 0 && (text.unitAt(index) & 0xfc00) == 0xdc00 && (text.unitAt(index - 1) & 0xfc00) == 0xd800;
}

void UITextBox::changeSelection(int change) {
  const String text = label->text;
  // Both ends are valid positions: in "abc", moving left from 0 gives 3, and moving right from 3
  // gives 0.
  position = flixel::math::FlxMath::wrap(position + change, 0, text.length());
  // Steps over the rest of a surrogate pair in the same direction. If the text is one emoji,
  // moving right from 0 reaches 1, which is inside the pair, and goes on to 2.
  if (isSecondHalf(text, position)) position += change < 0 ? -1 : 1;
  composed_ = 0;
}

void UITextBox::erase(int count) {
  const String text = label->text;
  // The label is public, so its text may have become shorter since the caret was placed.
  position = std::min(position, text.length());
  int from = std::max(position - count, 0);
  // Deletes the whole pair, because half of one isn't a valid character.
  if (isSecondHalf(text, from)) --from;
  label->text = text.substring(0, from) + text.substring(position);
  position = from;
}

void UITextBox::onKeyDown(int keyCode, int modifier) {
  switch (keyCode) {
    case KeyCode::LEFT: return changeSelection(-1);
    case KeyCode::RIGHT: return changeSelection(1);
    case KeyCode::HOME: position = composed_ = 0; break;
    case KeyCode::END:
      position = label->text.length();
      composed_ = 0;
      break;
    case KeyCode::BACKSPACE:
      if (position <= 0) break;
      erase(1);
      ++position;  // changeSelection() reverts this; the call runs the overrides of subclasses
      changeSelection(-1);
      break;
    case KeyCode::RETURN:
      focused = false;
      if (onChange) onChange(label->text.get());
      break;
    case KeyCode::V:
      // The comparison is exact: with Shift held as well, V doesn't paste.
      if (modifier != KeyModifier::LEFT_CTRL && modifier != KeyModifier::RIGHT_CTRL) break;
      if (String pasted = Clipboard::generalClipboard->getData(ClipboardFormats::TEXT_FORMAT).to<String>())
        onTextInput(pasted);
      break;
  }
}

// Inserts the text at the caret, in place of the provisional characters. If "ni" was composed,
// composed_ is 2; a following "nih" erases these two characters and inserts three.
void UITextBox::replaceComposed(const String& text) {
  if (composed_ > 0) erase(std::exchange(composed_, 0));
  const String old = label->text;
  label->text = old.substring(0, position) + text + old.substring(position);
  position += text.length();
}

void UITextBox::onTextInput(const String& text) { replaceComposed(text); }

void UITextBox::onTextEdit(const String& text, int, int) {
  replaceComposed(text);
  // Set after the replacement, which still needs the old count.
  composed_ = text.length();
}

}  // namespace jivo::editors::ui
