#pragma once

#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

// In green, for what the editors' pickers let one create.
class NewOption : public TextOption {
 public:
  using Self = NewOption;
  void construct(const String& text, const String& desc, const Function& callback = {});

  Ref<flixel::FlxSprite> iconSpr;
};

}  // namespace jivo::options::type
