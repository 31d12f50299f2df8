#pragma once

#include "jivo/editors/ui/UIState.h"

namespace jivo::editors {

// Test screen for the editors' widgets.
class UIDebugState : public ui::UIState {
 public:
  using Self = UIDebugState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  void update(double elapsed) override;
  void create() override;

 private:
  void warn(const Array<String>& more);
};

}  // namespace jivo::editors
