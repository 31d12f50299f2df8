// Dialog to create or edit a strum line. The dialog passes a new record to onSave, and doesn't change the old record.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIButton;
class UIButtonList;
class UICheckbox;
class UIDropDown;
class UINumericStepper;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterStrumlineScreen : public ui::UISubstateWindow {
 public:
  using Self = CharterStrumlineScreen;
  // If "strumLine" is null, the dialog creates a new strum line.
  void construct(int strumLineID, const backend::chart::ChartStrumLine& strumLine = nullptr,
                 const Function& onSave = {});

  int strumLineID = -1;
  backend::chart::ChartStrumLine strumLine;
  Ref<ui::UIButtonList> charactersList;  // contains CharacterButton rows
  Ref<ui::UIDropDown> typeDropdown;
  Ref<ui::UIDropDown> vocalsSuffixDropDown;
  Ref<ui::UIDropDown> stagePositionDropdown;
  Ref<ui::UINumericStepper> hudScaleStepper;
  Ref<ui::UINumericStepper> hudXStepper;
  Ref<ui::UINumericStepper> hudYStepper;
  Ref<ui::UICheckbox> visibleCheckbox;
  Ref<ui::UINumericStepper> scrollSpeedStepper;
  Ref<ui::UICheckbox> usesChartscrollSpeed;
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  Function onSave;  // called with the new record, or with null if creation was cancelled

  void create() override;
  virtual void saveStrumline();

 private:
  void addCharacters(double y);
  void addVocals(double x, double y);
  bool creating_ = false;
};

}  // namespace jivo::editors::charter
