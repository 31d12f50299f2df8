// An option with a number as its value, which changes in steps. Like a Checkbox, it writes the value to a field that is
// given by name.
#pragma once

#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/type/OptionType.h"

namespace jivo::options::type {

class NumOption : public OptionType {
 public:
  using Self = NumOption;
  void construct(const String& text, const String& desc, double min, double max, double changeVal,
                 const String& optionName, const Function& selectCallback = {}, const Value& parent = {});

  Function selectCallback;  // called with each new value
  Ref<menus::ui::Alphabet> __text;
  Ref<menus::ui::Alphabet> __number;
  double min = 0;  // NaN: no lower bound
  double max = 0;  // NaN: no upper bound
  double currentSelection = 0;
  double changeVal = 0;
  String optionName;
  Value parent;
  PROPERTY_ACCESSORS(String, text);

  void onSelect() override { changeByClick(__number); }
  void onChangeSelection(double change) override;
  virtual String get_text() { return __text->text; }
  virtual String set_text(const String& value) { return __text->text = value; }
};

}  // namespace jivo::options::type
