// An option that calls a function when it is accepted, usually to open a screen.
#pragma once

#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/type/OptionType.h"

namespace jivo::options::type {

class TextOption : public OptionType {
 public:
  using Self = TextOption;
  void construct(const String& name, const String& desc, const Function& selectCallback = {});

  Function selectCallback;
  Ref<menus::ui::Alphabet> __text;
  PROPERTY_ACCESSORS(String, text);

  void onSelect() override;
  virtual String get_text() { return __text->text; }
  virtual String set_text(const String& value) { return __text->text = value; }
};

}  // namespace jivo::options::type
