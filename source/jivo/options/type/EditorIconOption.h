#pragma once

#include "jivo/options/type/IconOption.h"

namespace jivo::options::type {

class EditorIconOption : public IconOption {
 public:
  using Self = EditorIconOption;
  void construct(const String& name, const String& desc, const String& icon, const Function& callback = {},
                 int flashColor = 0) {
    IconOption::construct(name, desc, icon, callback);
    this->flashColor = flashColor;
  }

  int flashColor = 0;  // the menu's background flashes in this colour when the option opens a screen
};

}  // namespace jivo::options::type
