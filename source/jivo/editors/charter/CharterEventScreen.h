// Dialog for the events of one step: a row for each event, and the parameters of the selected event.
//
// The dialog edits copies of the events. Saving puts these copies into the chart.
#pragma once

#include "jivo/backend/chart/EventsData.h"
#include "jivo/editors/charter/CharterEvent.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace flixel::group {
class FlxTypedGroup;
}
namespace jivo::editors::ui {
class UIButton;
class UIButtonList;
class UIText;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterEventScreen : public ui::UISubstateWindow {
 public:
  using Self = CharterEventScreen;
  // If chartEvent is null, saving creates a new marker.
  void construct(double step, const Ref<CharterEvent>& chartEvent = {});

  Ref<CharterEvent> chartEvent;
  double step = 0;
  Array<backend::chart::ChartEvent> events = Array<backend::chart::ChartEvent>::make();
  Ref<ui::UIButtonList> eventsList;  // contains EventButton rows
  Ref<ui::UIText> eventName;
  Ref<flixel::group::FlxTypedGroup> paramsPanel;
  Array<Ref<ui::UISprite>> paramsFields = Array<Ref<ui::UISprite>>::make();  // one per parameter; null if invalid
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> closeButton;
  int curEvent = -1;

  void update(double elapsed) override;
  void create() override;
  virtual void changeTab(int id, bool save = true);
  virtual void saveCurTab();
  HIDDEN bool rowClicked = false;  // the player has clicked a row: all rows except the selected one are dimmed
  HIDDEN void removeEvent(const backend::chart::ChartEvent& event);

 private:
  void addEvent(const String& name);
  void addRow(const backend::chart::ChartEvent& event);
  Ref<ui::UISprite> makeField(const backend::chart::EventParamInfo& param, const Value& value, double y);
  Array<Value> readFields();
  void saveEvents();
  bool creating_ = false;
  Array<Value> shown_;  // values of the fields before the player changes them
};

}  // namespace jivo::editors::charter
