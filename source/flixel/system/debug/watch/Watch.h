// Parts of a debug view that shows the current values of variables.
#pragma once

#include "openfl/text/TextField.h"

namespace flixel::system::debug::watch {

// Text field that reports when editing is finished.
class EditableTextField : public openfl::text::TextField {
 public:
  using Self = EditableTextField;
  void construct(const Function& onSubmit = {});
  Function onSubmit;  // called with the text when Return is pressed; losing the focus restores the old text
  bool isEditing = false;
  virtual void startEditing(const String& text);
  virtual void cancel();
  HIDDEN void keyInput(const openfl::events::KeyboardEvent& event) override;
  HIDDEN void focusInput(bool gained) override;

 private:
  String before_;
};

// List of the members of a class that a debug view should show.
class TrackerProfile : public Object {
 public:
  using Self = TrackerProfile;
  void construct(const Ref<Class>& objectClass = nullptr, const Array<String>& variables = nullptr,
                 const Array<Ref<Class>>& extensions = nullptr) {
    this->objectClass = objectClass;
    this->variables = variables ? variables : Array<String>::make();
    this->extensions = extensions;
  }
  Ref<Class> objectClass;
  Array<String> variables;
  Array<Ref<Class>> extensions;  // classes whose profiles are added to this profile
  String toString() override { return "TrackerProfile(" + Value(objectClass).toString() + ")"; }
};

// Name and source of a value in a debug view. The source is an object's member, a function, or the value itself.
class WatchEntry : public Object {
 public:
  using Self = WatchEntry;
  void construct(const String& displayName = "", const Value& data = {}, const String& field = nullptr);
  String displayName;
  Value data;
  String field;
  virtual Value getValue();
  virtual void setValue(const Value& value);  // does nothing unless the value is a member of an object
  String toString() override { return displayName + ": "_s + getValue().toString(); }
};

}  // namespace flixel::system::debug::watch
