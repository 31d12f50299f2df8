// Dialog for the chart's stage and scroll speed.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIAutoCompleteTextBox;
class UIButton;
class UINumericStepper;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class ChartDataScreen : public ui::UISubstateWindow {
 public:
  using Self = ChartDataScreen;
  void construct(const backend::chart::ChartData& data);

  // Source of the inputs' initial values, so it must be set before create() runs.
  backend::chart::ChartData data;
  // The buttons and inputs are made in create().
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  Ref<ui::UINumericStepper> scrollSpeedStepper;
  Ref<ui::UIAutoCompleteTextBox> stageTextBox;

  void create() override;
  // Reads both inputs, so it can't run before create().
  virtual void saveInfo();
};

}  // namespace jivo::editors::charter
