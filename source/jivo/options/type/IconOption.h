#pragma once

#include "jivo/options/type/TextOption.h"

namespace jivo::game {
class HealthIcon;
}

namespace jivo::options::type {

// Option with a character's icon before the text.
class IconOption : public TextOption {
 public:
  using Self = IconOption;
  void construct(const String& text, const String& desc, const String& icon, const Function& callback = {});

  Ref<game::HealthIcon> iconSpr;
};

}  // namespace jivo::options::type
