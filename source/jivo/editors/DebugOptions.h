#pragma once

#include "jivo/options/TreeMenu.h"

namespace jivo::editors {

// Menu of the editors' settings.
class DebugOptions : public options::TreeMenu {
 public:
  using Self = DebugOptions;
  void create() override;
};

}  // namespace jivo::editors
