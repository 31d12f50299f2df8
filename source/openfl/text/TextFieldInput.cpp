// Input of text fields: selection, mouse and keyboard.
#include <algorithm>
#include <cwctype>

#include "lime/system/Clipboard.h"
#include "lime/system/System.h"
#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"
#include "openfl/events/TextEvent.h"
#include "openfl/text/TextField.h"
#include "openfl/ui/Mouse.h"

namespace openfl::text {

using events::Event;
using events::TextEvent;
using ui::Keyboard;

// ---- Selection

int TextField::get_caretIndex() { return caret_; }
int TextField::get_selectionBeginIndex() { return std::min(anchor_, caret_); }
int TextField::get_selectionEndIndex() { return std::max(anchor_, caret_); }

// The second index becomes the caret, so the order matters: (8, 3) selects characters 3 to 7 with
// the caret at 3.
void TextField::setSelection(int beginIndex, int endIndex) {
  anchor_ = clampIndex(beginIndex);
  moveCaret(endIndex, true);
}

// If "select" is true, the anchor stays and the selection extends to the new caret; otherwise the
// selection collapses.
void TextField::moveCaret(int index, bool select) {
  caret_ = clampIndex(index);
  if (!select) anchor_ = caret_;
  caretShown_ = lime::system::System::getTimer();
  showCaret();
}

// Scrolls just far enough to show the caret.
void TextField::showCaret() {
  if (!focused_ || autoSize.value != TextFieldAutoSize::NONE) return;
  const size_t at = layout().lineOf(caret_);
  const int line = static_cast<int>(at) + 1;
  if (line < scrollV.value)
    set_scrollV(line);
  else
    while (line > get_bottomScrollV() && scrollV.value < get_maxScrollV()) set_scrollV(scrollV.value + 1);
  // Adds scrollH back, which caretX() has subtracted: x must stay valid when scrollH changes
  // below. Example: with width 100, no scrolling and x = 130, the new scrollH is 34, which puts
  // the caret at 96.
  const double x = caretX(at) + scrollH.value;
  if (x - scrollH.value > width_ - kGutter) set_scrollH(static_cast<int>(x - width_ + kGutter * 2));
  if (x - scrollH.value < kGutter) set_scrollH(static_cast<int>(x - kGutter * 2));
}

// The caret stands at the right edge of the character before it, or at the line's start if there
// is none. A caret beyond this line counts as being at its end.
double TextField::caretX(size_t at) {
  const TextLayout::Line& line = layout().lines()[at];
  const int last = std::min(caret_, line.end) - 1;
  return kGutter + line.x + (last >= line.begin ? layout_.x(last) + layout_.advance(last) : 0) - scrollH.value;
}

// Points above or below the text count as the first or last line. Within a line, the middle of a
// character decides: at x = 10 with an advance of 8, 13 gives the position before it and 15 the
// one after.
int TextField::indexAt(double x, double y) {
  const auto& lines = layout().lines();
  size_t at = 0;
  while (at + 1 < lines.size() && y >= lineTop(at + 1)) ++at;
  const TextLayout::Line& line = lines[at];
  const double inside = x - kGutter - line.x + scrollH.value;
  int index = line.begin;
  while (index < line.end && inside > layout_.x(index) + layout_.advance(index) / 2) ++index;
  return index;
}

// Skips characters between words, then one word. In "ab, cd", going right from 2 leads to 6, and
// going left from 4 leads to 0.
int TextField::wordEdge(int from, int direction) const {
  // All units above 127 count as parts of words, which also keeps the halves of surrogate pairs
  // together.
  const auto isWord = [&](int at) { return text_[at] == '_' || text_[at] > 127 || std::iswalnum(text_[at]); };
  const auto next = [&] { return direction < 0 ? from - 1 : from; };
  const auto inside = [&] { return next() >= 0 && next() < size(); };
  while (inside() && !isWord(next())) from += direction;
  while (inside() && isWord(next())) from += direction;
  return from;
}

// ---- Mouse

const String& TextField::hoverCursor() const {
  return takesFocus() ? ui::MouseCursor::IBEAM : InteractiveObject::hoverCursor();
}

// 0 clicks extend the selection from the anchor, 1 sets the caret and follows a link, 2 select a
// word, more select everything.
void TextField::mouseInput(double x, double y, int clicks) {
  if (!takesFocus()) return;
  const int index = indexAt(x, y);
  if (clicks == 0) {
    moveCaret(index, true);
  } else if (clicks == 1) {
    moveCaret(index, false);
    // indexAt() also returns a position for points beside the text, but a link needs a character
    // under the pointer.
    const int at = getCharIndexAtPoint(x, y);
    const String url = at < 0 ? String() : layout_.spans()[layout_.spanOf(at)].format->url;
    if (url.isEmpty()) return;
    // "event:help" dispatches a LINK event with the text "help"; any other address is opened by
    // the system.
    const bool isEvent = url.view().starts_with("event:");
    if (isEvent)
      dispatchEvent(make<TextEvent>(TextEvent::LINK, true, false, url.substr(6)));
    else
      lime::system::System::openURL(url);
  } else if (clicks == 2) {
    anchor_ = wordEdge(clampIndex(index + 1), -1);  // + 1: at the start of a word, select that word, not the one before
    moveCaret(wordEdge(anchor_, 1), true);
  } else {
    setSelection(0, size());
  }
}

void TextField::wheelInput(int steps) {
  if (mouseWheelEnabled && get_maxScrollV() > 1) set_scrollV(scrollV.value - steps);
}

void TextField::focusInput(bool gained) {
  focused_ = gained;
  caretShown_ = lime::system::System::getTimer();
}

// ---- Keyboard

// Syntax of "restrict": "A-Z 0-9" allows only these characters, "^a-z" all but these, "A-Z^Q" all of A-Z but Q.
bool TextField::allows(char16_t unit) const {
  if (!restrict) return true;
  const std::u16string rule = restrict.utf16();
  // The last matching entry decides. For "^a-z", everything is allowed at first, then the loop
  // meets the same "^" and removes a to z. An empty rule allows nothing, unlike null.
  bool allowed = !rule.empty() && rule[0] == '^', adding = true;
  for (size_t i = 0; i < rule.size(); ++i) {
    if (rule[i] == '^') {
      adding = !adding;
      continue;
    }
    // A backslash makes the next character literal, so that "^" can be listed too.
    if (rule[i] == '\\' && i + 1 < rule.size()) ++i;
    const char16_t first = rule[i];
    char16_t last = first;
    if (i + 2 < rule.size() && rule[i + 1] == '-') last = rule[i += 2];
    if (unit >= first && unit <= last) allowed = adding;
  }
  return allowed;
}

// Replaces the selection with the permitted part of the units; without units, it just deletes the
// selection. CHANGE is sent last, when text and caret are up to date.
void TextField::insert(std::u16string units) {
  std::erase_if(units, [&](char16_t unit) { return (unit == '\n' && !multiline.value) || !allows(unit); });
  const int begin = get_selectionBeginIndex(), end = get_selectionEndIndex();
  if (maxChars > 0) {
    // With a limit of 10, 8 units of text and 3 of them selected, there is room for 5. The limit
    // may be lower than the current length, hence the 0.
    size_t room = static_cast<size_t>(std::max(0, maxChars - size() + end - begin));
    // Leaves out a surrogate pair that would be cut in half by the limit.
    if (room < units.size() && room > 0 && (units[room - 1] & 0xFC00) == 0xD800) --room;
    units.resize(std::min(units.size(), room));
  }
  if (units.empty() && begin == end) return;
  replaceUnits(begin, end, units);
  moveCaret(begin + static_cast<int>(units.size()), false);
  dispatchEvent(make<Event>(Event::CHANGE, true));
}

// Unlike insert(), this applies neither "restrict" nor maxChars. The inserted length is taken from
// the change in size, not from newText.
void TextField::replaceSelectedText(const String& newText) {
  const int begin = get_selectionBeginIndex(), before = size() - (get_selectionEndIndex() - begin);
  replaceUnits(begin, get_selectionEndIndex(), newText.utf16());
  moveCaret(begin + size() - before, false);
}

// Typed text, pasted text and line breaks all pass through here, so a listener can cancel each of
// them.
void TextField::textInput(const String& text) {
  if (takesText() && dispatchEvent(make<TextEvent>(TextEvent::TEXT_INPUT, true, true, text))) insert(text.utf16());
}

void TextField::copySelection() {
  const int begin = get_selectionBeginIndex(), end = get_selectionEndIndex();
  if (begin < end && !displayAsPassword.value)
    lime::system::Clipboard::set_text(String::fromUtf16(text_.data() + begin, end - begin));
}

void TextField::keyInput(const events::KeyboardEvent& event) {
  const bool control = event.ctrlKey || event.commandKey, select = event.shiftKey;
  // Without a selection, selects up to "to" first, so that insert() has something to delete. At
  // the edge of the text nothing is selected and nothing happens.
  const auto remove = [&](int to) {
    if (anchor_ == caret_) anchor_ = clampIndex(to);
    insert({});
  };
  // The caret never stops inside a surrogate pair.
  const auto step = [&](int direction) {
    if (control) return wordEdge(caret_, direction);
    const int next = clampIndex(caret_ + direction);
    const bool halves = next > 0 && next < size() && (text_[next] & 0xFC00) == 0xDC00;
    return halves ? next + direction : next;
  };
  const auto onLine = [&](int direction) {
    const int line = static_cast<int>(layout().lineOf(caret_)), next = line + direction;
    if (next < 0) return 0;
    if (next >= get_numLines()) return size();
    // Aims one pixel below the top of the target line, at the caret's current x.
    return indexAt(caretX(line), lineTop(next) + 1);
  };
  const TextLayout::Line line = layout().lines()[layout().lineOf(caret_)];

  // Selecting all and copying come before the check below, so they also work in fields that can't
  // be edited.
  if (control && event.keyCode == Keyboard::A) setSelection(0, size());
  if (control && (event.keyCode == Keyboard::C || event.keyCode == Keyboard::X)) copySelection();
  if (!takesText()) return;
  switch (event.keyCode) {
    // Without Shift, an arrow key first collapses a selection: from 3 to 7, Left goes to 3 and
    // Right to 7.
    case Keyboard::LEFT: moveCaret(!select && anchor_ != caret_ ? get_selectionBeginIndex() : step(-1), select); break;
    case Keyboard::RIGHT: moveCaret(!select && anchor_ != caret_ ? get_selectionEndIndex() : step(1), select); break;
    case Keyboard::UP: moveCaret(onLine(-1), select); break;
    case Keyboard::DOWN: moveCaret(onLine(1), select); break;
    case Keyboard::HOME: moveCaret(control ? 0 : line.begin, select); break;
    case Keyboard::END: moveCaret(control ? size() : line.end, select); break;
    case Keyboard::BACKSPACE: remove(step(-1)); break;
    case Keyboard::DELETE: remove(step(1)); break;
    case Keyboard::ENTER:
    case Keyboard::NUMPAD_ENTER:
      if (multiline.value) textInput("\n");
      break;
    case Keyboard::X:
      // The text was copied above. Passwords aren't copied, so they aren't cut either.
      if (control && !displayAsPassword.value && anchor_ != caret_) insert({});
      break;
    case Keyboard::V:
      if (control)
        if (const String pasted = lime::system::Clipboard::get_text()) textInput(pasted);
      break;
    default: break;
  }
}

}  // namespace openfl::text
