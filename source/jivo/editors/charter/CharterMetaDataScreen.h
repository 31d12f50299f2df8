// Dialog for the song's metadata, which all difficulties share. Saving replaces the chart's "meta" with a new record.
#pragma once

#include "flixel/FlxSprite.h"
#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
// Declared without their headers, since the fields below hold these types through Ref. Code that
// uses a widget's members must include that widget's header itself.
class UIButton;
class UIButtonList;
class UICheckbox;
class UIColorwheel;
class UINumericStepper;
class UITextBox;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterMetaDataScreen : public ui::UISubstateWindow {
 public:
  using Self = CharterMetaDataScreen;
  void construct(const backend::chart::ChartMetaData& metadata);

  backend::chart::ChartMetaData metadata;
  // This and the other Ref fields are null until something is assigned to them, and no initializer
  // here does that.
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  Ref<ui::UITextBox> songNameTextBox;
  Ref<ui::UINumericStepper> bpmStepper;
  Ref<ui::UINumericStepper> beatsPerMeasureStepper;
  Ref<ui::UINumericStepper> stepsPerBeatStepper;
  Ref<ui::UICheckbox> needsVoicesCheckbox;
  Ref<ui::UIButtonList> customPropertiesButtonList;  // contains PropertyButton rows
  Ref<ui::UITextBox> displayNameTextBox;
  Ref<ui::UITextBox> iconTextBox;
  Ref<flixel::FlxSprite> iconSprite;
  Ref<ui::UICheckbox> opponentModeCheckbox;
  Ref<ui::UICheckbox> coopAllowedCheckbox;
  Ref<ui::UIColorwheel> colorWheel;
  Ref<ui::UITextBox> difficulitesTextBox;

  void create() override;
  // Takes the icon's name as an argument, so a caller can pass a name other than the text in
  // iconTextBox.
  virtual void updateIcon(const String& icon);
  virtual void saveMeta();
};

}  // namespace jivo::editors::charter
