// An option with several values, each with a text to display. Like a Checkbox, it writes the chosen value to a field
// that is given by name.
#pragma once

#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/type/OptionType.h"

namespace jivo::options::type {

class ArrayOption : public OptionType {
 public:
  using Self = ArrayOption;
  void construct(const String& text, const String& desc, const Array<Value>& options,
                 const Array<String>& displayOptions, const String& optionName, const Function& selectCallback = {},
                 const Value& parent = {});

  Function selectCallback;  // called with each new value
  Ref<menus::ui::Alphabet> __text;
  Ref<menus::ui::Alphabet> __selectiontext;
  Array<Value> options;
  Array<String> displayOptions;
  int currentSelection = 0;
  String optionName;
  Value parent;
  PROPERTY_ACCESSORS(String, text);

  void onSelect() override { changeByClick(__selectiontext); }
  void onChangeSelection(double change) override;
  virtual String get_text() { return __text->text; }
  virtual String set_text(const String& value) { return __text->text = value; }
  virtual String formatTextOption();  // the chosen text, with an arrow on each side that has more values
};

}  // namespace jivo::options::type
