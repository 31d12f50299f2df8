// Input fields for a song's metadata, shared by the dialogs SongCreationScreen and CharterMetaDataScreen. Include this
// file only in the .cpp files of these dialogs.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UITextBox.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using backend::chart::ChartMetaData;

// Creates the fields in one row at height y, fills them from meta and stores those that are read
// later in the owner. The owner must declare members with exactly these names, since the template
// reaches them directly.
template <class Owner, class Group>
void addSongFields(Owner* owner, const Group& group, const ChartMetaData& meta, double y) {
  using namespace ui;
  // Shares y and the group with the steppers below; only the column, value, decimal places and
  // width differ.
  auto number = [&](double x, double value, int precision, int width) {
    auto field = make<UINumericStepper>(x, y, value, 1, precision, 1.0, Null<double>(), width);
    group->add(field);
    return field;
  };
  owner->songNameTextBox = make<UITextBox>(20, y, meta.name());
  group->add(owner->songNameTextBox);
  owner->bpmStepper = number(366, meta.bpm(), 2, 90);
  owner->beatsPerMeasureStepper = number(452, meta.beatsPerMeasure(), 0, 54);
  group->add(make<UIText>(482, y + 3, 0, "/", 22));
  owner->stepsPerBeatStepper = number(506, meta.stepsPerBeat(), 0, 54);
  owner->needsVoicesCheckbox = make<UICheckbox>(616, y + 6, "Voices", meta.needsVoices());
  group->add(owner->needsVoicesCheckbox);
  dialog::caption(owner->songNameTextBox, "Song Name");
  dialog::caption(owner->bpmStepper, "BPM");
  dialog::caption(owner->beatsPerMeasureStepper, "Time Signature");
  // The checkbox sits 6 pixels lower than the other fields, so caption() alone would put this
  // label at y - 18. Moving it to y - 24 lines it up with the rest.
  dialog::caption(owner->needsVoicesCheckbox, "Needs Voices")->setPosition(612, y - 24);
}

// Lays out the remaining fields in three rows: for y = 100 they start at 100, 168 and 232. The
// owner also needs an updateIcon method that takes the icon's name.
template <class Owner, class Group>
void addMenuFields(Owner* owner, const Group& group, const ChartMetaData& meta, double y) {
  using namespace ui;
  owner->displayNameTextBox = make<UITextBox>(20, y, meta.displayName());
  owner->iconTextBox = make<UITextBox>(366, y, meta.icon(), 150);
  owner->iconTextBox->onChange = Function(owner, &Owner::updateIcon);
  const double lower = y + 68;
  owner->opponentModeCheckbox = make<UICheckbox>(24, lower + 6, "Opponent Mode", meta.opponentModeAllowed());
  owner->coopAllowedCheckbox = make<UICheckbox>(200, lower + 6, "Co-op Mode", meta.coopAllowed());
  owner->colorWheel = make<UIColorwheel>(366, lower, meta.parsedColor());
  owner->difficulitesTextBox = make<UITextBox>(20, lower + 64, meta.difficulties().join(", "));
  // Plain pointers are enough for this list, because the owner's fields already hold the widgets.
  for (UISprite* field : std::initializer_list<UISprite*>{
           owner->displayNameTextBox.get(), owner->iconTextBox.get(), owner->opponentModeCheckbox.get(),
           owner->coopAllowedCheckbox.get(), owner->colorWheel.get(), owner->difficulitesTextBox.get()})
    group->add(field);
  dialog::caption(owner->displayNameTextBox, "Display Name");
  dialog::caption(owner->iconTextBox, "Icon");
  dialog::caption(owner->opponentModeCheckbox, "Modes Allowed")->setPosition(20, lower - 24);
  dialog::caption(owner->colorWheel, "Color");
  dialog::caption(owner->difficulitesTextBox, "Difficulties");
  // Shows the starting icon through the same method that handles typing. It comes last, when all
  // the fields exist.
  owner->updateIcon(meta.icon());
}

// Reads back what addSongFields() and addMenuFields() created, so both must have run for this
// owner. The result leaves only through the set calls on meta.
template <class Owner>
void readSongFields(Owner* owner, ChartMetaData meta) {
  auto text = [](const Ref<ui::UITextBox>& box) { return box->label->text.get(); };
  auto difficulties = Array<String>::make();
  // Undoes the join in addMenuFields(): "easy, hard" is split at the comma, and trimming removes
  // the space before "hard".
  for (const String& name : text(owner->difficulitesTextBox).split(",")) difficulties.push(StringTools::trim(name));
  meta.set("name"_s, text(owner->songNameTextBox));
  meta.set("bpm"_s, dialog::commitInput(owner->bpmStepper));
  // Both parts of the time signature are stored as whole numbers; the cast drops any fraction.
  meta.set("beatsPerMeasure"_s, static_cast<int>(dialog::commitInput(owner->beatsPerMeasureStepper)));
  meta.set("stepsPerBeat"_s, static_cast<int>(dialog::commitInput(owner->stepsPerBeatStepper)));
  meta.set("needsVoices"_s, owner->needsVoicesCheckbox->checked);
  meta.set("displayName"_s, text(owner->displayNameTextBox));
  meta.set("icon"_s, text(owner->iconTextBox));
  // The colour is stored twice, as text and as a number, and both must come from the same wheel
  // state.
  meta.set("color"_s, owner->colorWheel->curColorString);
  meta.set("parsedColor"_s, owner->colorWheel->curColor);
  meta.set("opponentModeAllowed"_s, owner->opponentModeCheckbox->checked);
  meta.set("coopAllowed"_s, owner->coopAllowedCheckbox->checked);
  meta.set("difficulties"_s, difficulties);
}

}  // namespace jivo::editors::charter
