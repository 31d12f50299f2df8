/*
 * Shows a song's metadata in a window and writes the edited values to the open chart. create()
 * fills the fields from the record passed to construct() and adds a row for each custom value.
 * saveMeta() collects the rows and fields into a copy of that record, puts the copy into the chart
 * and then lets the editor recompute everything that depends on the tempo.
 */
#include "jivo/editors/charter/CharterMetaDataScreen.h"

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/charter/MetaFields.h"
#include "jivo/editors/extra/PropertyButton.h"
#include "jivo/editors/ui/UIButtonList.h"

namespace jivo::editors::charter {

using backend::chart::ChartMetaData;
using extra::PropertyButton;

void CharterMetaDataScreen::construct(const ChartMetaData& metadata) {
  UISubstateWindow::construct();
  this->metadata = metadata;
}

void CharterMetaDataScreen::create() {
  winTitle = "Edit Metadata";
  winWidth = 1056, winHeight = 520;
  UISubstateWindow::create();
  pausePlayback();

  const double y = dialog::addHeading(this, "Song Data") + 36;
  addSongFields(this, this, metadata, y);
  songNameTextBox->selectable = false;  // can't be edited, because the song's folder has this name
  addMenuFields(this, this, metadata, dialog::addHeading(this, "Menus Data (Freeplay/Story)", y + 56) + 36);
  const auto list = customPropertiesButtonList =
      extra::addPropertyList(this, needsVoicesCheckbox->x + needsVoicesCheckbox->width + 105, y, 316);
  // The record may lack custom values; the list then starts empty.
  if (const Record values = metadata.get<Record>("customValues"_s))
    for (const String& name : values.fields()) list->add(make<PropertyButton>(name, values[name].toString(), list));

  std::tie(saveButton, closeButton) =
      dialog::addEnding(this, Function(this, &CharterMetaDataScreen::saveMeta), "Close", 20);
}

void CharterMetaDataScreen::updateIcon(const String& icon) { dialog::showIcon(this, iconSprite, iconTextBox, icon); }

void CharterMetaDataScreen::saveMeta() {
  auto values = Record::make();
  for (const Ref<flixel::FlxBasic>& member : customPropertiesButtonList->buttons->members)
    if (auto row = member.as<PropertyButton>()) {
      const String name = row->propertyText->label->text;
      // Refuses before anything is written, so the chart stays as it was.
      if (values.has(name)) return dialog::refuse(this, "Not saved!", "Two values have the name \""_s + name + "\"."_s);
      // Values are saved as text: a number 5 in the chart is shown as "5" and saved as the string
      // "5".
      values.set(name, row->valueText->label->text.get());
    }
  ChartMetaData meta = metadata.copy();  // keeps fields that aren't shown here
  readSongFields(this, meta);
  meta.set("customValues"_s, values);
  ChartData chart = Charter::currentChart();
  chart.set("meta"_s, meta);
  // Must follow the change of "meta", from which updateBPMEvents() builds the new tempo map. Notes
  // keep their steps, but their times change.
  if (Ref<Charter> editor = Charter::instance) editor->updateBPMEvents();
}

}  // namespace jivo::editors::charter
