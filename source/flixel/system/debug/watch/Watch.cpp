/*
 * Reads and writes the values of a debug view, and lets the user edit text in place. An entry
 * fetches its value anew at each call, while the text field switches between display and input.
 */
#include "flixel/system/debug/watch/Watch.h"

#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"
#include "openfl/ui/Keyboard.h"
#include "runtime/Reflect.h"

namespace flixel::system::debug::watch {

void EditableTextField::construct(const Function& submit) {
  TextField::construct();
  onSubmit = submit;
}

void EditableTextField::startEditing(const String& given) {
  before_ = given;
  text = given;
  type = openfl::text::TextFieldType::INPUT;
  isEditing = true;
  if (stage) stage->focus = this;
}

void EditableTextField::cancel() {
  // Clears the flag at once, so that a later call, such as from the loss of focus after Return,
  // changes nothing.
  if (!std::exchange(isEditing, false)) return;
  type = openfl::text::TextFieldType::DYNAMIC;
  text = before_;
}

void EditableTextField::keyInput(const openfl::events::KeyboardEvent& event) {
  if (event.keyCode != openfl::ui::Keyboard::ENTER || !isEditing) return TextField::keyInput(event);
  // Makes the new text the one that cancel() restores; otherwise leaving input mode would bring
  // back the old text.
  before_ = text;
  cancel();
  if (onSubmit) onSubmit(before_);
}

void EditableTextField::focusInput(bool gained) {
  TextField::focusInput(gained);
  if (!gained) cancel();
}

void WatchEntry::construct(const String& name, const Value& source, const String& member) {
  displayName = name;
  data = source;
  field = member;
}

Value WatchEntry::getValue() {
  if (field) return Reflect::getProperty(data, field);
  // Without a member name, a function is called at each read, and other data is returned as it is.
  const auto function = data.to<Function>();
  return function ? function() : data;
}

void WatchEntry::setValue(const Value& value) {
  if (field) Reflect::setProperty(data, field, value);
}

}  // namespace flixel::system::debug::watch
