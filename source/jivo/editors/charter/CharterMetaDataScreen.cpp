#include "jivo/editors/charter/CharterMetaDataScreen.h"

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/MetaFields.h"
#include "jivo/editors/extra/PropertyButton.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/game/PlayState.h"

namespace jivo::editors::charter {

using backend::chart::ChartMetaData;
using extra::PropertyButton;
using flixel::math::FlxPoint;
using game::PlayState;

void CharterMetaDataScreen::construct(const ChartMetaData& metadata) {
  UISubstateWindow::construct();
  this->metadata = metadata;
}

void CharterMetaDataScreen::create() {
  winTitle = "Edit Metadata";
  winWidth = 1056, winHeight = 520;
  UISubstateWindow::create();
  dialog::pausePlayback();

  auto heading = dialog::addHeading(this, "Song Data");
  const double y = heading->y + heading->height + 36;
  dialog::addSongFields(this, this, metadata, y);
  songNameTextBox->selectable = false;  // it is the folder's; players see the display name
  auto menus = make<ui::UIText>(20, y + 56, 0, "Menus Data (Freeplay/Story)", 28);
  add(menus);
  dialog::addMenuFields(this, this, metadata, menus->y + menus->height + 36);
  addCustomValues(needsVoicesCheckbox->x + needsVoicesCheckbox->width + 105, y);

  auto [save, close] = dialog::addEnding(this, Function(this, &CharterMetaDataScreen::saveMeta), "Close", 20);
  saveButton = save;
  closeButton = close;
}

void CharterMetaDataScreen::addCustomValues(double x, double y) {
  customPropertiesButtonList = make<ui::UIButtonList>(x, y, 290, 316, "", FlxPoint::get(280, 35), nullptr, 5);
  dialog::frame(customPropertiesButtonList);
  auto addRow = [this](const String& name, const String& value) {
    customPropertiesButtonList->add(make<PropertyButton>(name, value, customPropertiesButtonList));
  };
  customPropertiesButtonList->addButton->callback =
      flixel::util::whileAlive(this, [addRow] { addRow("newProperty", "valueHere"); });
  if (const Record values = metadata.get<Record>("customValues"_s))
    for (const String& name : values.fields()) addRow(name, values[name].toString());
  dialog::caption(customPropertiesButtonList, "Custom Values (Advanced)");
  add(customPropertiesButtonList);
}

void CharterMetaDataScreen::updateIcon(const String& icon) { dialog::showIcon(this, this, icon); }

void CharterMetaDataScreen::saveMeta() {
  auto values = Record::make();
  for (const Ref<flixel::FlxBasic>& member : customPropertiesButtonList->buttons->members)
    if (auto row = member.as<PropertyButton>())
      values.set(row->propertyText->label->text, row->valueText->label->text.get());
  ChartMetaData meta = metadata.copy();  // which may hold more than is shown here
  dialog::readFields(this, meta);
  meta.set("customValues"_s, values);
  ChartData chart = PlayState::SONG;
  chart.set("meta"_s, meta);
  if (Ref<Charter> editor = Charter::instance) editor->updateBPMEvents();
}

}  // namespace jivo::editors::charter
