#pragma once

#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

// Green option that creates a new item, for the lists of the editors.
class NewOption : public TextOption {
 public:
  using Self = NewOption;
  void construct(const String& text, const String& desc, const Function& callback = {});

  Ref<flixel::FlxSprite> iconSpr;
};

}  // namespace jivo::options::type
