// Card with all settings of a strum line: a row of ChartCreationScreen. It doesn't change the strum line's record.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UIButton.h"

namespace jivo::backend::shaders {
class CustomShader;
}
namespace jivo::editors::ui {
class UIButtonList;
class UICheckbox;
class UIDropDown;
class UINumericStepper;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class StrumLineButton : public ui::UIButton {
 public:
  using Self = StrumLineButton;
  // Can be created only while ChartCreationScreen is open, because that screen provides the list of characters and the
  // scroll speed.
  void construct(int id, const backend::chart::ChartStrumLine& strumLine, const Ref<ui::UIButtonList>& parent);

  Ref<ui::UIText> idText;
  Ref<ui::UIButtonList> charactersList;  // contains CompactCharacterButton rows
  Ref<ui::UIDropDown> typeDropdown;
  Ref<ui::UIDropDown> stagePositionDropdown;
  Ref<ui::UINumericStepper> hudScaleStepper;
  Ref<ui::UINumericStepper> hudXStepper;
  Ref<ui::UINumericStepper> hudYStepper;
  Ref<ui::UICheckbox> visibleCheckbox;
  Ref<ui::UINumericStepper> scrollSpeedStepper;
  Ref<ui::UICheckbox> usesChartscrollSpeed;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;
  Map<Ref<ui::UISprite>, Ref<ui::UIText>> labels = Map<Ref<ui::UISprite>, Ref<ui::UIText>>::make();
  Ref<ui::UIText> XYComma;
  // The list of characters is drawn by its own camera, which isn't clipped to the list of cards. This shader hides the
  // rows that have scrolled out of the list of cards.
  Ref<backend::shaders::CustomShader> cameraClipShader;

  void update(double elapsed) override;

 private:
  Ref<ui::UIText> attachLabel(const Ref<ui::UISprite>& widget, const String& text);
  void addCharacters(const backend::chart::ChartStrumLine& strumLine);
  void arrange();
  void clip();
};

}  // namespace jivo::editors::charter
