// The wizard for a new difficulty: its name, its stage, and a card for each strum line.
#pragma once

#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIAutoCompleteTextBox;
class UIButton;
class UIButtonList;
class UINumericStepper;
class UITextBox;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class StrumLineButton;

class ChartCreationScreen : public ui::UISubstateWindow {
 public:
  using Self = ChartCreationScreen;
  void construct(const Function& onSave = {});

  Function onSave;  // called with (name, chart)
  Array<String> charFileList = Array<String>::make();
  Ref<ui::UITextBox> difficultyNameTextBox;
  Ref<ui::UINumericStepper> scrollSpeedTextBox;
  Ref<ui::UIAutoCompleteTextBox> stageTextBox;
  Ref<ui::UIButtonList> strumLineList;  // contains StrumLineButton rows
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;

  void update(double elapsed) override;
  void create() override;
  virtual void createChart();

 private:
  void addFields(double y);
  void addStrumLines(double y);
  void changeSpeed(const String& text);
  template <class Do>
  void eachLine(Do action);
};

}  // namespace jivo::editors::charter
