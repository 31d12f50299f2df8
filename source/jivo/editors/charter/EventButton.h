#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::ui {
class UIButtonList;
}

namespace jivo::editors::charter {

class CharterEventScreen;

// A row in the dialog for chart events: a click shows the event, the small button removes it.
class EventButton : public ui::UIButton {
 public:
  using Self = EventButton;
  void construct(const backend::chart::ChartEvent& event, const Ref<flixel::FlxSprite>& icon, int id,
                 CharterEventScreen* substate, const Ref<ui::UIButtonList>& parent);

  Ref<flixel::FlxSprite> icon;
  backend::chart::ChartEvent event;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;

  void update(double elapsed) override;
};

}  // namespace jivo::editors::charter
